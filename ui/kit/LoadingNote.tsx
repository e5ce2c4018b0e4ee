import { LoaderCircle } from "lucide-react";

/** Stands where the content will appear. */
export function LoadingNote({ text = "Loading…" }: { text?: string }) {
  return (
    <p className="tavrek-loading">
      <LoaderCircle className="tavrek-icon is-busy" aria-hidden />
      {text}
    </p>
  );
}
