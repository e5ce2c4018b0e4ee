/*
 * Lists figures that have no value together with the reasons, either as a notice or as a bare
 * count with the reasons in its tooltip. Null, undefined and an empty list all render nothing.
 */
import { Info } from "lucide-react";
import type { UnknownField } from "#model/engine/terminalMarkets";
import { missingMark } from "../formatters";
import { NoticeBox } from "../NoticeBox";
import "./unknownFieldsNote.css";

export interface UnknownFieldsNoteProps {
  unknowns?: UnknownField[] | null;
  /** Only the count; the reasons are its tooltip. */
  compact?: boolean;
}

/** The figures that no provider could produce, and why. */
export function UnknownFieldsNote({ unknowns, compact }: UnknownFieldsNoteProps) {
  if (!unknowns?.length) return null;
  if (compact) {
    // A tooltip is plain text, so a blank line separates the entries, and a missing reason shows
    // as the missing mark.
    const reasons = unknowns.map(({ field, reason }) => `${field}: ${reason ?? missingMark}`).join("\n\n");
    return (
      <span className="tavrek-unknown-count" title={reasons}>
        <Info className="tavrek-icon" aria-hidden />
        {unknowns.length} unknown
      </span>
    );
  }
  // The field's name is the key of its row, so it has to be unique within the list.
  return (
    <NoticeBox>
      <b>What we could not show</b>
      <ul>
        {unknowns.map(({ field, reason }) => (
          <li key={field}>
            <span className="tavrek-num">{field}</span> — {reason}
          </li>
        ))}
      </ul>
    </NoticeBox>
  );
}
