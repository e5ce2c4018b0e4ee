import { BusyIcon } from "./BusyIcon";

/** Stands where the content will appear. */
export function LoadingNote({ text = "Loading…" }: { text?: string }) {
  return (
    <p className="tavrek-loading">
      <BusyIcon />
      {text}
    </p>
  );
}
