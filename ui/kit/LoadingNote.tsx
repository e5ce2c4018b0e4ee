import { TriangleAlert } from "lucide-react";
import { BusyIcon } from "./BusyIcon";

export interface LoadingNoteProps {
  text?: string;
  /** Why the last request failed; it takes the spinner's place. */
  problem?: string | null;
}

/** A placeholder for content that has not been read yet. */
export function LoadingNote({ text = "Loading…", problem }: LoadingNoteProps) {
  return (
    <p className="tavrek-loading">
      {problem ? <TriangleAlert className="tavrek-icon tavrek-warn" aria-hidden /> : <BusyIcon />}
      {problem ? `Not loaded: ${problem}` : text}
    </p>
  );
}
