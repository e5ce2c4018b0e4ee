import { RadioTower } from "lucide-react";

export interface OurFeedBadgeProps {
  note?: string | null;
}

/** Marks figures built from quotes that this machine received itself. */
export function OurFeedBadge({ note }: OurFeedBadgeProps) {
  return (
    <span
      className="tavrek-pill is-win is-caps"
      title={note || "Built from quotes this machine received directly, timestamped on arrival."}
    >
      <RadioTower className="tavrek-icon tavrek-icon-sm" aria-hidden />
      our feed
    </span>
  );
}
