/*
 * Toggles a market on the watchlist and shows whether it is there. The pressed state is read from
 * the list, not kept in the button.
 */
import { Star } from "lucide-react";
import { GlassButton } from "#ui/glass/GlassButton";
import { joinClasses } from "#ui/glass/joinClasses";
import { BusyIcon } from "#ui/kit/BusyIcon";
import { useAction } from "#ui/kit/useAction";
import { useWatchlist } from "../useWatchlist";

export interface WatchButtonProps {
  conditionId: string;
  /** The list keeps it; undefined until it is known. */
  title?: string;
}

export function WatchButton({ conditionId, title }: WatchButtonProps) {
  const { isWatched, toggle } = useWatchlist();
  const { isBusy, run } = useAction();
  const isOn = isWatched(conditionId);

  // The list stores the title with the id, so without one the button is disabled and this handler
  // does nothing. Going through run lets isBusy swap the star for the busy icon.
  const change = () => title && run(() => toggle({ conditionId, title }));
  return (
    <GlassButton wrapClassName="tavrek-watch" aria-pressed={isOn} disabled={!title} onClick={change}>
      {isBusy ? (
        <BusyIcon />
      ) : (
        <Star className={joinClasses("tavrek-icon", isOn && "tavrek-warn is-filled")} aria-hidden />
      )}
      {isOn ? "Watching" : "Watch"}
    </GlassButton>
  );
}
