import type { ReactNode } from "react";
import { NoticeBox } from "#ui/kit/NoticeBox";

export interface ResultNoticeProps {
  isOk: boolean;
  isPaper: boolean;
  onOpenTrack: () => void;
  children: ReactNode;
}

/** The outcome of the last order, with a link to Track after a success. */
export function ResultNotice({ isOk, isPaper, onOpenTrack, children }: ResultNoticeProps) {
  return (
    <NoticeBox tone={isOk ? "info" : "warn"}>
      {children}{" "}
      {isOk && (
        <button type="button" className="tavrek-link" onClick={onOpenTrack}>
          {isPaper ? "See it on Track → Paper" : "See it on Track"}
        </button>
      )}
    </NoticeBox>
  );
}
