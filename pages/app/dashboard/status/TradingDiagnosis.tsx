import type { CryptoTradingStatus, TradingCondition, TradingStatus } from "#model/engine/tradingStatus";
import { joinClasses } from "#ui/glass/joinClasses";
import { formatNumber } from "#ui/kit/formatters";
import { formatCount } from "#ui/kit/shortFormatters";

const dotClasses: Record<TradingCondition["state"], string> = { ok: "is-win", off: "", blocked: "is-loss" };

const SHOWN_REASONS = 3;

/** Each condition of the automatic engines, with the one that blocks marked. */
export function TradingDiagnosis({ status }: { status: TradingStatus }) {
  const lastScan = describeLastScan(status);
  // Then the host answers, which knows nothing of the crypto engine; and nobody manages its positions.
  const isBackendDown = status.main.some(({ id, state }) => id === "backend" && state === "blocked");
  return (
    <div className="tavrek-why">
      <h4>Why isn't it trading?</h4>
      <span className="tavrek-label">Main engine</span>
      <ul className="tavrek-checks">
        {status.main.map((condition) => (
          <ConditionRow key={condition.id} condition={condition} />
        ))}
      </ul>
      {lastScan && <p className="tavrek-hint">{lastScan}</p>}
      {!isBackendDown && (
        <>
          <span className="tavrek-label">15-minute crypto</span>
          <CryptoNote {...status.c15} />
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

function CryptoNote({ enabled, live, authed, blockReasons }: CryptoTradingStatus) {
  if (!enabled) return <p className="tavrek-hint">Feature is off (open positions are still managed).</p>;
  const blocked = Object.entries(blockReasons);
  const missing = authed ? "the app is in Paper" : "wallet not connected";
  return (
    <>
      <p className="tavrek-hint">{live ? "LIVE — entries armed." : `Monitor-only: ${missing}.`}</p>
      {blocked.map(([asset, reason]) => (
        <p key={asset} className="tavrek-hint">
          <span className="tavrek-num tavrek-ink">{asset}</span> — {reason}
        </p>
      ))}
      {live && blocked.length === 0 && (
        <p className="tavrek-hint">No blocked assets this tick — waiting for a signal to qualify.</p>
      )}
    </>
  );
}

/** Why the last scan passed candidates over; null when it had no reason to. */
function describeLastScan(status: TradingStatus): string | null {
  const { mainFilterCounts, mainCandidates, mainPlaced } = status;
  const reasons = Object.entries(mainFilterCounts)
    .sort(([, count], [, other]) => other - count)
    .slice(0, SHOWN_REASONS)
    .map(([reason, count]) => `${reason} (×${count})`);
  if (reasons.length === 0) return null;
  return `Last scan: ${formatCount(mainCandidates, "candidate")}, ${formatNumber(mainPlaced)} placed. Top skip reasons: ${reasons.join(" · ")}`;
}
