import { NoticeBox } from "../NoticeBox";

export interface BlockerNoticesProps {
  warnings?: string[];
  blockers: string[];
}

/** What the engine says against an order: warnings first, then what forbids it. */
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
