import { BusyIcon } from "./BusyIcon";

/** A placeholder for content that is loading. */
export function LoadingNote({ text = "Loading…" }: { text?: string }) {
  return (
    <p className="tavrek-loading">
      <BusyIcon />
      {text}
    </p>
  );
}
