/*
 * Draws a loader icon hidden from screen readers, so text beside it must say what is busy.
 */
import { LoaderCircle } from "lucide-react";
import { joinClasses } from "#ui/glass/joinClasses";

/** A spinner. */
export function BusyIcon({ isSmall }: { isSmall?: boolean }) {
  return (
    <LoaderCircle className={joinClasses("tavrek-icon is-busy", isSmall && "tavrek-icon-sm")} aria-hidden />
  );
}
