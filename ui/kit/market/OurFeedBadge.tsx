import { RadioTower } from "lucide-react";
import { Pill } from "../Pill";

export interface OurFeedBadgeProps {
  note?: string | null;
}

/** Marks figures built from quotes that this machine received itself. */
export function OurFeedBadge({ note }: OurFeedBadgeProps) {
  return (
    <Pill
      tone="win"
      caps
      title={note || "Built from quotes this machine received directly, timestamped on arrival."}
    >
      <RadioTower className="tavrek-icon tavrek-icon-sm" aria-hidden />
      our feed
    </Pill>
  );
}
