import type { CryptoTradingStatus, TradingCondition, TradingStatus } from "#model/engine/tradingStatus";
import { joinClasses } from "#ui/glass/joinClasses";
import { describeLastScan } from "./describeLastScan";

const dotClasses: Record<TradingCondition["state"], string> = { ok: "is-win", off: "", blocked: "is-loss" };

/** Spares the user the logs: each condition of the automatic engines, with the one that blocks marked. */
export function TradingDiagnosis({ status }: { status: TradingStatus }) {
  const lastScan = describeLastScan(status);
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
      <span className="tavrek-label">15-minute crypto</span>
      <CryptoNote {...status.c15} />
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
