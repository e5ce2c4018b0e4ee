import { type ConfigChange, changeConfig } from "#ui/kit/config/changeConfig";
import { useAction } from "#ui/kit/useAction";
import { useApp } from "#ui/shell/store/useApp";
import { useEngineAnswer } from "#ui/shell/store/useEngineAnswer";
import { useStoredChoice } from "#ui/state/pageStorage";
import { EnginePageFrame } from "../widgets/EnginePageFrame";
import { CryptoBacktestPanel } from "./CryptoBacktestPanel";
import { CryptoEngineNotices, CryptoEngineSwitch } from "./CryptoEngineSwitch";
import { CryptoPositions } from "./markets/CryptoPositions";
import { SeriesGrid } from "./markets/SeriesGrid";
import { WindowAndCoinBar } from "./markets/WindowAndCoinBar";
import { CryptoRuleTemplates } from "./settings/CryptoRuleTemplates";
import { CryptoStrategySettings } from "./settings/CryptoStrategySettings";
import { useCryptoFeed } from "./useCryptoFeed";
import "./crypto.css";

/** Configures and watches the engine that trades the short crypto up/down markets. */
export function Crypto15mPage() {
  const config = useApp((app) => app.config);
  const [pageMode, setPageMode] = useStoredChoice("c15UiMode", ["simple", "advanced"]);
  const feed = useCryptoFeed();
  const { isBusy, run } = useAction();

  const snapshot = feed.data?.snapshot;
  const status = useEngineAnswer(feed.data?.status);
  const isEnabled = config?.crypto15mEnabled === true;
  const isAdvanced = pageMode === "advanced";
  const patch = (change: ConfigChange) => run(() => changeConfig(change), { onSuccess: feed.invalidate });

  return (
    <EnginePageFrame
      title="15m Crypto"
      subtitle="Polymarket 15-minute crypto markets. A configurable momentum strategy — tune the entry window, favorite threshold, delta filter, and stop-loss below."
      pageMode={pageMode}
      onPageModeChange={setPageMode}
      feed={feed}
      engineSwitch={<CryptoEngineSwitch isEnabled={isEnabled} status={status} feed={feed} isBusy={isBusy} />}
    >
      {status && <CryptoEngineNotices isEnabled={isEnabled} status={status} />}
      {config && (
        <>
          <CryptoStrategySettings
            config={config}
            isAdvanced={isAdvanced}
            liveSignalCount={snapshot?.assets.filter(({ signal }) => signal).length ?? 0}
            spotSource={snapshot?.spotSource ?? "cryptocompare"}
            spotOk={snapshot?.spotOk ?? true}
            hoursOk={snapshot?.hoursOk ?? true}
            sizing={status?.sizing}
          />
          {isAdvanced && <CryptoRuleTemplates config={config} />}
          {isAdvanced && <CryptoBacktestPanel />}
          <WindowAndCoinBar config={config} isBusy={isBusy} onPatch={patch} />
        </>
      )}
      <SeriesGrid series={snapshot?.assets} isLoading={feed.loading} />
      {status && <CryptoPositions status={status} />}
    </EnginePageFrame>
  );
}
