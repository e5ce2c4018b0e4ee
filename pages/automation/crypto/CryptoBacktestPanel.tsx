/*
 * Replays the crypto settings over recorded windows on request and shows the figures. Together
 * with a result it keeps a snapshot of the settings that were in force, and comparing the two
 * tells whether the result is outdated. A run that fails or finds no engine sets an error above
 * the old result and leaves result and snapshot as they were. A result without windows is shown as
 * an explanation instead of figures.
 */
import { FlaskConical } from "lucide-react";
import { memo, useMemo, useState } from "react";
import type { CryptoBacktestResult } from "#model/engine/backtests";
import { scopeConfigSlice } from "#model/profiles/scopeConfigSlice";
import { tavrek } from "#ui/bridge";
import { GlassButton } from "#ui/glass/GlassButton";
import { Card } from "#ui/kit/Card";
import { EmptyState } from "#ui/kit/EmptyState";
import { formatNumber } from "#ui/kit/formatters";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { friendlyError } from "#ui/kit/toasts/friendlyError";
import { useAction } from "#ui/kit/useAction";
import { useConfig } from "#ui/shell/store/useConfig";
import { AssetTallies, Caveats, DrawdownStat, TradeStats } from "../backtest/BacktestFigures";
import { engineNotRunningText, noDataHeadline } from "../backtest/noDataTexts";
import { BacktestStatGrid } from "../widgets/stats";

const REPLAYED_DAYS = 60;

/** Replays the settings in force. A result stays until the next one replaces it. */
export const CryptoBacktestPanel = memo(function CryptoBacktestPanel() {
  const [result, setResult] = useState<CryptoBacktestResult | null>(null);
  // Belongs to result and is set together with it. The empty start value raises no notice, because
  // the notice also requires a result.
  const [replayedSettings, setReplayedSettings] = useState("");
  const config = useConfig();
  // Text makes the comparison one of content: an edit outside the crypto settings changes nothing,
  // and undoing a crypto edit removes the notice again. The memo spares the work on renders with
  // the same config.
  const settings = useMemo(() => JSON.stringify(scopeConfigSlice(config, "crypto")), [config]);
  const [error, setError] = useState<string | null>(null);
  const { isBusy, run } = useAction();

  const replay = async () => {
    // Clears the message of the last run first, so an old error does not stand beside a new
    // result.
    setError(null);
    try {
      const reply = await tavrek.crypto15m.backtest({ sinceDays: REPLAYED_DAYS });
      // No reply means the engine is not running. Returning here keeps the previous result and its
      // snapshot as a pair.
      if (!reply) return setError(engineNotRunningText);
      setResult(reply);
      // These are the settings from the render in which the button was clicked. An edit made
      // during the replay therefore marks the new result as outdated as soon as it appears.
      setReplayedSettings(settings);
    } catch (failure) {
      setError(friendlyError(failure));
    }
  };

  return (
    <Card
      header={
        <>
          <h3>Test this strategy on my data</h3>
          <GlassButton
            isSmall
            variant="primary"
            icon={FlaskConical}
            isBusy={isBusy}
            disabled={isBusy}
            onClick={() => run(replay)}
          >
            {isBusy ? "Replaying…" : "Run backtest"}
          </GlassButton>
        </>
      }
    >
      <div className="tavrek-card-body tavrek-stack">
        <p className="tavrek-muted">
          Replays your current crypto settings (direction mode, thresholds, custom rules) through the{" "}
          <b className="tavrek-soft">live entry gates</b> over every window this app has recorded and seen
          settle — taker fills at the recorded ask, Polymarket fees included, held to settlement.
        </p>
        <NoticeBox tone="bad">{error}</NoticeBox>
        {result && settings !== replayedSettings && (
          <NoticeBox tone="warn">Your crypto settings have changed since this run.</NoticeBox>
        )}
        {result && <BacktestResult result={result} />}
      </div>
    </Card>
  );
});

function BacktestResult({ result }: { result: CryptoBacktestResult }) {
  // Tests the windows and not the trades: 90 windows with 0 trades is a valid result and gets the
  // full figures, while 0 windows leaves nothing to measure.
  if (result.windowsScanned === 0) {
    return <EmptyState title={noDataHeadline(result.noData)} description={result.caveats[0]} />;
  }
  return (
    <>
      <BacktestStatGrid>
        <TradeStats result={result} totalLabel={`Total @ ${formatNumber(result.contracts)} lots`} />
        <DrawdownStat usd={result.maxDrawdownUsd} />
      </BacktestStatGrid>
      <AssetTallies byAsset={result.byAsset} />
      <Caveats caveats={result.caveats} />
    </>
  );
}
