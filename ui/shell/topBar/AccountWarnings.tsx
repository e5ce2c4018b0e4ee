/*
 * Turns the state of the account into warning pills above which nothing else is drawn, and renders
 * nothing when there are none. Two independent checks, one for the exchange and one for the
 * region, each give a warning or null, so at most two pills stand side by side, the exchange's
 * first.
 */
import type { AccountSnapshot } from "#model/engine/ledger";
import { Pill } from "#ui/kit/Pill";
import { useCurrentAccount } from "../store/useCurrentAccount";

export function AccountWarnings() {
  const warnings = listAccountWarnings(useCurrentAccount());
  if (warnings.length === 0) return null;
  return (
    <div className="tavrek-account-warnings">
      {warnings.map(({ label, title, tone }) => (
        <Pill key={label} tone={tone} title={title}>
          {label}
        </Pill>
      ))}
    </div>
  );
}

/**
 * `label` is also the React key of the pill, so warnings shown together need different ones.
 */
interface AccountWarning {
  label: string;
  title: string;
  tone: "warn" | "loss";
}

/** What keeps the exchange from taking orders. */
function listAccountWarnings(account: AccountSnapshot | null): AccountWarning[] {
  return [restrictionWarning(account), regionWarning(account)].filter((warning) => warning !== null);
}

/**
 * A restriction of any kind but "restarting" is labeled as post-only. The tooltip is the message
 * that came with it, or the label again if there is none.
 */
function restrictionWarning(account: AccountSnapshot | null): AccountWarning | null {
  const restriction = account?.tradingRestriction;
  if (!restriction) return null;
  const label = restriction.kind === "restarting" ? "Exchange restarting" : "Post-only mode";
  return { label, title: restriction.message ?? label, tone: "warn" };
}

/**
 * The close-only status is checked first and wins over the geoblock flag: with `close_only` and
 * `tradingGeoblocked` both set, the user reads that sells still work, not that orders are refused.
 */
function regionWarning(account: AccountSnapshot | null): AccountWarning | null {
  const status = account?.tradingRegion?.status;
  if (status === "close_only") {
    return {
      label: "Close-only region",
      title:
        "From the region this connection is in, Polymarket only lets you close existing positions: new buys are refused, sells of what you already hold still work.",
      tone: "warn",
    };
  }
  // Either sign is enough for the warning, the flag or the status "blocked". Without an account
  // both are absent, and there is no warning.
  if (!account?.tradingGeoblocked && status !== "blocked") return null;
  return {
    label: "Orders geoblocked",
    title:
      "Polymarket doesn't allow trading from the region this connection is in, so live orders are refused. Market data still works, so everything else looks normal.",
    tone: "loss",
  };
}
