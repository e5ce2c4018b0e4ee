import { NoticeBox } from "#ui/kit/NoticeBox";

interface ExcessNoticeProps {
  /** What the settings do that the page may not show, in words that follow "Your current settings". */
  excesses: string[];
  advice?: string;
}

/** For the question before an engine starts. */
export function ExcessNotice({ excesses, advice }: ExcessNoticeProps) {
  if (excesses.length === 0) return null;
  return (
    <NoticeBox tone="warn">
      Your current settings {new Intl.ListFormat("en").format(excesses)}. {advice}
    </NoticeBox>
  );
}
