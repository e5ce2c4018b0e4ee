/*
 * Shows the crypto engine's switch with its key figures, and below it the notices that explain why
 * it may not trade. What describes the present, such as a halt or a lost connection, is read from
 * the current status, while figures worth keeping are read from the last one. When the engine
 * stops answering, the warnings vanish and the figures stay. Turning the engine on or off is a
 * config change, made apart from the page's other edits.
 */
import type { Crypto15mStatus, CryptoStrategyResult } from "#model/engine/crypto";
import { engineReports } from "#model/engine/engineState";
import { Banner } from "#ui/kit/Banner";
import { useConfigChange } from "#ui/kit/config/useConfigChange";
import { pnlToneClass } from "#ui/kit/figures/figureTones";
import { formatNumber, isMissing, isPositive, missingMark } from "#ui/kit/formatters";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { formatShare } from "#ui/kit/shortFormatters";
import { useIsPaper } from "#ui/shell/store/useConfig";
import type { EngineData } from "#ui/shell/store/useEngineData";
import { EngineSwitch, type EngineSwitchTexts } from "../widgets/EngineSwitch";
import { Stakes } from "../widgets/Stakes";
import { InlineStat } from "../widgets/stats";
import { formatProbPercent } from "./markets/cryptoFormatters";

export interface CryptoEngineSwitchProps {
  isEnabled: boolean;
  status: EngineData<Crypto15mStatus>;
  isBusy: boolean;
}

/**
 * The question belongs to switching on; switching off happens at once. Its note shows the stakes,
 * so the user sees them before confirming real orders.
 */
const texts: EngineSwitchTexts = {
  label: "Enable 15-minute crypto executor",
  live: { title: "LIVE — placing real orders on your Polymarket account." },
  notConnected: { title: "Enabled — will trade once your wallet is connected." },
  off: { title: "Off — monitor only." },
  enableQuestion: {
    title: "Enable the 15-minute crypto executor?",
    body: "It will place REAL orders with your Polymarket balance whenever your wallet is connected. This runs independently of the main bot.",
    note: <Stakes engine="crypto" />,
    confirmLabel: "Enable",
    danger: true,
  },
};

export function CryptoEngineSwitch({ isEnabled, status, isBusy }: CryptoEngineSwitchProps) {
  // A change path of its own, separate from the action behind isBusy. The engine can thus be
  // turned off while an edit of the coins is still waiting.
  const change = useConfigChange();
  return (
    <EngineSwitch
      texts={texts}
      isEnabled={isEnabled}
      reading={status}
      readReport={engineReports.crypto}
      isBusy={isBusy}
      onSwitch={(crypto15mEnabled) => change({ crypto15mEnabled })}
    >
      <EngineFigures status={status.last} />
    </EngineSwitch>
  );
}

function EngineFigures({ status }: { status: Crypto15mStatus | null }) {
  // Without a status both names are undefined and the figures show as missing. A zero here would
  // read as a real count.
  const { maxConcurrent, stats } = status ?? {};
  return (
    <span className="crypto-engine-figures">
      <InlineStat label="Size" value={status ? formatBetSize(status) : missingMark} />
      <InlineStat label="Max open" value={formatNumber(maxConcurrent)} />
      <InlineStat label="Open" value={formatNumber(stats?.openCount)} />
      <InlineStat
        label="W / L"
        value={stats ? `${formatNumber(stats.wins)} / ${formatNumber(stats.losses)}` : missingMark}
      />
    </span>
  );
}

/**
 * A share of 0.02 gives 2.0% of balance, with one decimal. Any other mode, or a status without
 * sizing, falls through to the contracts, where 5 gives 5c.
 */
function formatBetSize({ orderSize, sizing }: Crypto15mStatus): string {
  // The contracts that are set have no say in bets that take a share of the balance.
  if (sizing?.mode === "balance_pct") return `${formatShare(sizing.balancePct, 1)} of balance`;
  return isMissing(orderSize) ? missingMark : `${orderSize}c`;
}

/** What keeps the engine from trading, and how its strategies have done. */
export function CryptoEngineNotices({ isEnabled, status }: Omit<CryptoEngineSwitchProps, "isBusy">) {
  // A notice from an old status could claim a halt that is over, so those read current. The
  // results by strategy are history and remain true, so they read last.
  const { current, last } = status;
  // Only an explicit false raises the notice below. A status that carries no calibration says
  // nothing about the model and stays silent.
  const calibration = current?.modelCalibration;
  const byStrategy = last?.byStrategy ?? [];
  // Paper trading needs no connected wallet, so the connection notice is held back there. It also
  // waits for a current status, because without one nobody knows whether the wallet is connected.
  const isPaper = useIsPaper();
  return (
    <>
      {isEnabled && !isPaper && current && !current.authed && (
        <NoticeBox tone="warn">
          Enabled, but Polymarket isn't connected — connect your wallet on the <b>Wallet</b> page to start
          trading.
        </NoticeBox>
      )}
      {isEnabled && calibration?.ok === false && (
        <NoticeBox tone="bad">
          ⛔ Model calibration degraded — high-confidence calls hit {formatProbPercent(calibration.rate)} over
          the last {formatNumber(calibration.n)} windows, and the statistical floor on that record (
          {formatProbPercent(calibration.lb)}) is below the bar the sniper needs to stay armed. Model entries
          are auto-paused and resume as newer windows restore calibration.
        </NoticeBox>
      )}
      {isEnabled && byStrategy.length > 0 && (
        <ul className="tavrek-chips" aria-label="Results by strategy">
          {byStrategy.map((result) => (
            <StrategyChip key={result.strategy} {...result} />
          ))}
        </ul>
      )}
      {current?.haltReason && <Banner title={`Engine paused by circuit-breaker: ${current.haltReason}`} />}
    </>
  );
}

/**
 * Gains and zero get a plus sign, losses carry their own minus: 12.5 becomes +$12.50, 0 becomes
 * +$0.00 and -12.5 becomes $-12.50. The tooltip is left out unless the fees are positive, so a
 * strategy without fees shows none.
 */
function StrategyChip({ strategy, wins, n, pnl_usd: pnlUsd, fees_usd: feesUsd }: CryptoStrategyResult) {
  return (
    <li
      className="tavrek-box crypto-strategy-chip"
      title={isPositive(feesUsd) ? `fees $${feesUsd.toFixed(2)}` : undefined}
    >
      {strategy}{" "}
      <span className="tavrek-num tavrek-muted">
        {formatNumber(wins)}/{formatNumber(n)}
      </span>{" "}
      <span className={`tavrek-num ${pnlToneClass(pnlUsd)}`}>
        {isMissing(pnlUsd) ? missingMark : `${pnlUsd >= 0 ? "+" : ""}$${pnlUsd.toFixed(2)}`}
      </span>
    </li>
  );
}
