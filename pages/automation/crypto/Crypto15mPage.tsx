/*
 * Composes the page of the 15-minute crypto engine from the config and two polled readings, one of
 * the markets and one of the engine's status. Both readings go to the frame and to the parts that
 * show them, while edits to the window and the coins pass through a single action here. Rule
 * templates and the backtest are mounted in advanced mode only, so a return to simple mode
 * discards their local state, such as a backtest result.
 */
import { type ConfigChange, changeConfig } from "#ui/kit/config/changeConfig";
import { useAction } from "#ui/kit/useAction";
import { useConfig } from "#ui/shell/store/useConfig";
import { useStoredChoice } from "#ui/state/pageStorage";
import { EnginePageFrame } from "../widgets/EnginePageFrame";
import { CryptoBacktestPanel } from "./CryptoBacktestPanel";
import { CryptoEngineNotices, CryptoEngineSwitch } from "./CryptoEngineSwitch";
import { useCryptoMarkets, useCryptoStatus } from "./cryptoReadings";
import { CryptoPositions } from "./markets/CryptoPositions";
import { SeriesGrid } from "./markets/SeriesGrid";
import { WindowAndCoinBar } from "./markets/WindowAndCoinBar";
import { CryptoRuleTemplates } from "./settings/CryptoRuleTemplates";
import { CryptoStrategySettings } from "./settings/CryptoStrategySettings";
import "./crypto.css";

/** Configures and watches the engine that trades the short crypto up/down markets. */
export function Crypto15mPage() {
  const config = useConfig();
  const [pageMode, setPageMode] = useStoredChoice("c15UiMode", ["simple", "advanced"]);
  // Both readings go on while the window is hidden, since the engine can trade without anyone
  // watching. The first test of the poll relies on this.
  const markets = useCryptoMarkets({ whileHidden: true });
  const status = useCryptoStatus({ whileHidden: true });
  // Covers the edits made through patch. The engine's switch stores its change by its own path, so
  // it can still turn trading off while one of these waits.
  const { isBusy, run } = useAction();

  const isEnabled = config.crypto15mEnabled;
  const isAdvanced = pageMode === "advanced";
  // The markets on show depend on the chosen window and coins, so their reading is invalidated
  // after a successful write instead of waiting for the next poll. A failed write leaves it alone.
  const patch = (change: ConfigChange) => run(() => changeConfig(change), { onSuccess: markets.invalidate });

  return (
    <EnginePageFrame
      title="15m Crypto"
      subtitle="Polymarket 15-minute crypto markets. A configurable momentum strategy — tune the entry window, favorite threshold, delta filter, and stop-loss below."
      pageMode={pageMode}
      onPageModeChange={setPageMode}
      readings={[markets, status]}
      engineSwitch={<CryptoEngineSwitch isEnabled={isEnabled} status={status} isBusy={isBusy} />}
    >
      <CryptoEngineNotices isEnabled={isEnabled} status={status} />
      <CryptoStrategySettings
        config={config}
        isAdvanced={isAdvanced}
        markets={markets.current ?? markets.standIn}
        sizing={status.isOutlived ? null : status.last?.sizing}
      />
      {isAdvanced && <CryptoRuleTemplates config={config} />}
      {isAdvanced && <CryptoBacktestPanel />}
      <WindowAndCoinBar config={config} isBusy={isBusy} onPatch={patch} />
      <SeriesGrid markets={markets} />
      {status.last && <CryptoPositions {...status.last} />}
    </EnginePageFrame>
  );
}
