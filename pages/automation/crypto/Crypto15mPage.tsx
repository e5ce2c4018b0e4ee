import { RefreshCw } from "lucide-react";
import { GlassButton } from "#ui/glass/GlassButton";
import { SegmentedControl } from "#ui/glass/SegmentedControl";
import { type ConfigChange, changeConfig } from "#ui/kit/config/changeConfig";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { PageFrame } from "#ui/kit/PageFrame";
import { useAction } from "#ui/kit/useAction";
import { EngineDownBanner } from "#ui/shell/services/EngineDownBanner";
import { useApp } from "#ui/shell/store/useApp";
import { useEngineRunning } from "#ui/shell/store/useEngineRunning";
import { useStoredChoice } from "#ui/state/pageStorage";
import { CryptoBacktestPanel } from "./CryptoBacktestPanel";
import { CryptoEngineNotices, CryptoEngineSwitch } from "./CryptoEngineSwitch";
import { CryptoPositions } from "./markets/CryptoPositions";
import { SeriesGrid } from "./markets/SeriesGrid";
import { WindowAndCoinBar } from "./markets/WindowAndCoinBar";
import { CryptoRuleTemplates } from "./settings/CryptoRuleTemplates";
import { CryptoStrategySettings } from "./settings/CryptoStrategySettings";
import { useCryptoFeed } from "./useCryptoFeed";
import "./crypto.css";

/** The page's own, apart from the application's simple and advanced mode. */
const pageModes = [
  { value: "simple", label: "Simple", title: "Presets and the essential money knobs only" },
  { value: "advanced", label: "Advanced", title: "Every setting the engine has" },
] as const;

/** Configures and watches the engine that trades the short crypto up/down markets. */
export function Crypto15mPage() {
  const config = useApp((app) => app.config);
  const isEngineRunning = useEngineRunning();
  const [pageMode, setPageMode] = useStoredChoice("c15UiMode", ["simple", "advanced"]);
  const { data, error, loading, reload, invalidate } = useCryptoFeed();
  const { isBusy, run } = useAction();

  const { snapshot, status } = data ?? {};
  const isAdvanced = pageMode === "advanced";
  const patch = (change: ConfigChange) => run(() => changeConfig(change), { onSuccess: invalidate });

  return (
    <PageFrame
      title="15m Crypto"
      subtitle="Polymarket 15-minute crypto markets. A configurable momentum strategy — tune the entry window, favorite threshold, delta filter, and stop-loss below."
      problem={data && error}
      actions={
        <>
          <SegmentedControl options={pageModes} value={pageMode} onChange={setPageMode} />
          <GlassButton icon={RefreshCw} onClick={reload}>
            Refresh
          </GlassButton>
        </>
      }
    >
      {config && (
        <>
          <CryptoEngineSwitch
            isEnabled={config.crypto15mEnabled}
            status={status}
            isBusy={isBusy}
            onSwitch={(isOn) => patch({ crypto15mEnabled: isOn })}
          />
          <div className="tavrek-stack crypto-page-body">
            <EngineDownBanner />
            <NoticeBox tone="bad">{!data && error}</NoticeBox>
            {status && <CryptoEngineNotices isEnabled={config.crypto15mEnabled} status={status} />}
            <CryptoStrategySettings
              config={config}
              isAdvanced={isAdvanced}
              liveSignalCount={snapshot?.assets.filter(({ signal }) => signal).length ?? 0}
              spotSource={snapshot?.spotSource ?? "cryptocompare"}
              spotOk={snapshot?.spotOk ?? true}
              hoursOk={snapshot?.hoursOk ?? true}
              // The host's stand-in for a stopped engine would warn of a one-contract bet.
              sizing={isEngineRunning ? status?.sizing : null}
            />
            {isAdvanced && <CryptoRuleTemplates config={config} />}
            {isAdvanced && <CryptoBacktestPanel />}
            <WindowAndCoinBar config={config} isBusy={isBusy} onPatch={patch} />
            <SeriesGrid series={snapshot?.assets} isLoading={loading} />
            {status && <CryptoPositions status={status} />}
          </div>
        </>
      )}
    </PageFrame>
  );
}
