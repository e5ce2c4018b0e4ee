import { LoaderCircle } from "lucide-react";
import { joinClasses } from "#ui/glass/joinClasses";

/** Turns while something is under way. */
export function BusyIcon({ isSmall }: { isSmall?: boolean }) {
  return (
    <LoaderCircle className={joinClasses("tavrek-icon is-busy", isSmall && "tavrek-icon-sm")} aria-hidden />
  );
}
