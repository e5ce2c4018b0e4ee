/*
 * Explains, for the main engine and the crypto engine, what state each is in and what holds it
 * back. The status from the parent is combined with settings, configuration error and balance from
 * the stores, and describeEngine turns that into a title per engine. Below the titles come the
 * main engine's conditions, the last scan's skip reasons and the blocked coins. When the backend
 * itself is the blocking condition, the titles and the whole crypto part are left out and only the
 * main engine's rows and scan remain.
 */
import { isAccountLive } from "#model/config/accountMode";
import {
  describeEngine,
  type EngineReport,
  type EngineTexts,
  engineReports,
} from "#model/engine/engineState";
import type { TradingCondition, TradingStatus } from "#model/engine/tradingStatus";
import { joinClasses } from "#ui/glass/joinClasses";
import { formatNumber } from "#ui/kit/formatters";
import { formatCount } from "#ui/kit/shortFormatters";
import { useApp } from "#ui/shell/store/useApp";
import { useConfig } from "#ui/shell/store/useConfig";
import { useSteadyEquity } from "#ui/shell/store/useCurrentAccount";
import { mainEngineTexts } from "./tradingReport";

/**
 * The empty string for "off" is deliberate data: it isn't nullish, so the fallback to "is-loss" in
 * ConditionRow doesn't catch it and the dot stays plain.
 */
const dotClasses: Record<TradingCondition["state"], string> = { ok: "is-win", off: "", blocked: "is-loss" };

const SHOWN_REASONS = 3;

/** It has just reported. */
const answering = { isBackendRunning: true, problem: null };

const cryptoTexts: EngineTexts = {
  live: { title: "LIVE — entries armed." },
  off: { title: "Feature is off (open positions are still managed)." },
  notConnected: { title: "Monitor-only: wallet not connected." },
};

/** Each condition of the automatic engines, with the one that blocks marked. */
export function TradingDiagnosis({ status }: { status: TradingStatus }) {
  const config = useConfig();
  const configError = useApp(({ backend }) => backend.configError);
  const balanceUsd = useSteadyEquity();
  const { main, c15 } = status;
  const lastScan = describeLastScan(status);
  // Then the host answers, which knows nothing of the engines; and nobody manages their positions.
  const isBackendDown = main.some(({ id, state }) => id === "backend" && state === "blocked");
  // Both engines share everything but the switch, the report and the texts, so those three are the
  // parameters.
  const describe = (isEnabled: boolean, report: EngineReport, texts: EngineTexts) =>
    describeEngine({ ...answering, config, configError, balanceUsd, isEnabled, report }, texts);
  // The second argument is true when the account isn't live, so the report can take Paper into
  // account.
  const mainReport = engineReports.main(status, !isAccountLive(config));
  // The status calls the flag "live" while the report builder reads "trading", hence the extra
  // field.
  const cryptoReport = engineReports.crypto({ ...c15, trading: c15.live });
  // Kept in a variable because its title is shown and its mode decides whether an empty list of
  // blocked coins gets a sentence.
  const crypto = describe(config.crypto15mEnabled, cryptoReport, cryptoTexts);
  return (
    <div className="tavrek-why">
      <h4>Why isn't it trading?</h4>
      <span className="tavrek-label">Main engine</span>
      {!isBackendDown && (
        <p className="tavrek-hint">{describe(config.enableTrading, mainReport, mainEngineTexts).title}</p>
      )}
      <ul className="tavrek-checks">
        {main.map((condition) => (
          <ConditionRow key={condition.id} condition={condition} />
        ))}
      </ul>
      {lastScan && <p className="tavrek-hint">{lastScan}</p>}
      {!isBackendDown && (
        <>
          <span className="tavrek-label">15-minute crypto</span>
          <p className="tavrek-hint">{crypto.title}</p>
          {config.crypto15mEnabled && (
            <BlockedCoins reasons={c15.blockReasons} isLive={crypto.mode === "LIVE"} />
          )}
        </>
      )}
    </div>
  );
}

function ConditionRow({ condition: { label, state, reason } }: { condition: TradingCondition }) {
  return (
    <li className={joinClasses(state === "blocked" && "is-blocked", reason && "has-reason")}>
      <i className={joinClasses("tavrek-dot", dotClasses[state] ?? "is-loss")} />
      <span>
        {label}
        {reason && <span className="tavrek-loss"> — {reason}</span>}
      </span>
    </li>
  );
}

function BlockedCoins({ reasons, isLive }: { reasons: Record<string, string>; isLive: boolean }) {
  const blocked = Object.entries(reasons);
  // An empty list means "waiting for a signal" only while the engine is live. In other modes it
  // falls through to an empty array, which renders nothing, and the title alone explains the
  // state.
  if (isLive && blocked.length === 0) {
    return <p className="tavrek-hint">No blocked assets this tick — waiting for a signal to qualify.</p>;
  }
  // Asset names are the keys of a record and so can't repeat, which makes them usable as React
  // keys.
  return blocked.map(([asset, reason]) => (
    <p key={asset} className="tavrek-hint">
      <span className="tavrek-num tavrek-ink">{asset}</span> — {reason}
    </p>
  ));
}

/** Why the last scan passed candidates over; null when it had no reason to. */
function describeLastScan(status: TradingStatus): string | null {
  const { mainFilterCounts, mainCandidates, mainPlaced } = status;
  // Object.entries builds a new array, so sorting leaves the status untouched. The sort is stable:
  // from a 1, b 3, c 3, d 5 it makes d, b, c, a, and the cut at three drops a.
  const reasons = Object.entries(mainFilterCounts)
    .sort(([, count], [, other]) => other - count)
    .slice(0, SHOWN_REASONS)
    .map(([reason, count]) => `${reason} (×${count})`);
  // Without skip reasons there is no sentence at all, even if candidates were seen or orders
  // placed.
  if (reasons.length === 0) return null;
  return `Last scan: ${formatCount(mainCandidates, "candidate")}, ${formatNumber(mainPlaced)} placed. Top skip reasons: ${reasons.join(" · ")}`;
}
