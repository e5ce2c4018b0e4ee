import { Star } from "lucide-react";
import { joinClasses } from "../../../ui/glass/joinClasses";
import { useWatchlist } from "../useWatchlist";

export interface WatchButtonProps {
  conditionId: string;
  /** The list keeps it; undefined until it is known. */
  title?: string;
}

export function WatchButton({ conditionId, title }: WatchButtonProps) {
  const { isWatched, toggle } = useWatchlist();
  const isOn = isWatched(conditionId);
  return (
    <button
      type="button"
      className="tavrek-btn"
      aria-pressed={isOn}
      disabled={!title}
      onClick={() => title && toggle({ conditionId, title })}
    >
      <Star className={joinClasses("tavrek-icon", isOn && "tavrek-warn is-filled")} aria-hidden />
      {isOn ? "Watching" : "Watch"}
    </button>
  );
}
