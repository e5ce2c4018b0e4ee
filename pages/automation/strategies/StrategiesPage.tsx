import { NoticeBox } from "#ui/kit/NoticeBox";
import { PageFrame } from "#ui/kit/PageFrame";
import { requestAnchor } from "#ui/shell/pages/pageAnchors";
import type { PageProps } from "#ui/shell/pages/pageEntry";
import { EngineDownBanner } from "#ui/shell/services/EngineDownBanner";
import { useConfig } from "#ui/shell/store/useConfig";
import { CryptoQuickStart } from "./CryptoQuickStart";
import { EdgePresets } from "./EdgePresets";
import "./strategies.css";

/** Starting points for the engines, each with what to expect of it. */
export function StrategiesPage({ title, onNav }: PageProps) {
  const config = useConfig();
  const review = (scriptId: string) => {
    requestAnchor("scripts", scriptId);
    onNav("scripts");
  };
  return (
    <PageFrame
      title={title}
      subtitle="One-click strategies with honest expectations. Every install starts in shadow mode — it trades on paper against the live market until you review its record and arm it yourself."
    >
      <div className="strategies">
        <EngineDownBanner />
        <NoticeBox>
          No strategy here is a money printer — each card says honestly what to expect, including how it
          loses. Start small, watch what it does, and form your own view before sizing up.
        </NoticeBox>
        <CryptoQuickStart config={config} />
        <EdgePresets startBankrollUsd={config.startBankrollUsd} onReview={review} />
      </div>
    </PageFrame>
  );
}
