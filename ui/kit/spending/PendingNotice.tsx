import { NoticeBox } from "../NoticeBox";

/** Names a request that has been sent and not yet answered. */
export function PendingNotice({ summary }: { summary: string | null }) {
  return summary !== null && <NoticeBox>On its way: {summary}</NoticeBox>;
}
