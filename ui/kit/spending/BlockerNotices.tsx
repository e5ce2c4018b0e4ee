/*
 * Gives each message its own box in the warning tone; the text doubles as React key, so it should
 * occur once per list.
 */
import { NoticeBox } from "../NoticeBox";

export interface BlockerNoticesProps {
  warnings?: string[];
  blockers: string[];
}

/** A preview's warnings, then its blockers. */
export function BlockerNotices({ warnings = [], blockers }: BlockerNoticesProps) {
  return (
    <>
      {warnings.map((warning) => (
        <NoticeBox key={warning} tone="warn">
          {warning}
        </NoticeBox>
      ))}
      {blockers.map((blocker) => (
        <NoticeBox key={blocker} tone="warn">
          <b>Blocked:</b> {blocker}
        </NoticeBox>
      ))}
    </>
  );
}
