import type { ReactNode } from "react";
import { PRACTICE_TEXT } from "#model/texts/practiceText";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { SharePrefixContext } from "#ui/kit/share/ShareButton";
import { useApp } from "../store/useApp";

/** Says that nothing is real while the practice engine runs. `children` add what follows from that here. */
export function PracticeNote({ children }: { children?: ReactNode }) {
  if (!useIsPractice()) return null;
  return (
    <NoticeBox tone="warn">
      {PRACTICE_TEXT}
      {children && <b> {children}</b>}
    </NoticeBox>
  );
}

/** Keeps a post about the practice engine's results from passing for real ones. */
export function MarkPracticeShares({ children }: { children: ReactNode }) {
  return <SharePrefixContext value={useIsPractice() ? "(Simulated) " : ""}>{children}</SharePrefixContext>;
}

export function useIsPractice(): boolean {
  return useApp(({ backend }) => backend.practice === true);
}
