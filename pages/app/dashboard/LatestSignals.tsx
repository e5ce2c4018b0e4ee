/*
 * Lists the first seven signals of the store's list, one row each, inside the shared ListCard. No
 * sorting happens here, so the store's order decides which signals count as the latest.
 */
import type { SignalRecord } from "#model/engine/ledger";
import { formatCentsExact } from "#ui/kit/formatters";
import { MarketName } from "#ui/kit/market/MarketName";
import { Pill } from "#ui/kit/Pill";
import { useApp } from "#ui/shell/store/useApp";
import { formatEdge, sourceTone } from "../ledger/ledgerColumns";
import { ListCard } from "./ListCard";
import { Ticker } from "./Ticker";

const SHOWN_SIGNALS = 7;

export function LatestSignals({ onShowAll }: { onShowAll: () => void }) {
  // The row keys join source and id, so two sources may use the same id without their rows being
  // mixed up.
  const signals = useApp(({ signals }) => signals);
  return (
    <ListCard
      title="Latest signals"
      onShowAll={onShowAll}
      list="signals"
      emptyTitle="No signals yet"
      emptyText="The scanners need a few minutes after launch."
    >
      {signals.slice(0, SHOWN_SIGNALS).map((signal) => (
        <SignalRow key={`${signal.source}-${signal.id}`} signal={signal} />
      ))}
    </ListCard>
  );
}

/**
 * A missing title leaves the tooltip out and the name empty. Any direction but "yes" gets the loss
 * color, so here the color tells the side and not a result. A "yes" at 61 cents reads "YES 61¢",
 * and an edge of 7.44 reads "+7.4".
 */
function SignalRow({ signal }: { signal: SignalRecord }) {
  const { source, ticker, title, direction, priceCents, edgePts, traded } = signal;
  return (
    <li>
      <span className="tavrek-signal-source">
        <Pill tone={sourceTone(source)}>{source}</Pill>
      </span>
      <Ticker text={ticker} />
      <span className="is-grow" title={title ?? undefined}>
        <MarketName name={title ?? ""} />
      </span>
      <span className={`tavrek-num ${direction === "yes" ? "tavrek-win" : "tavrek-loss"}`}>
        {direction.toUpperCase()} {formatCentsExact(priceCents)}
      </span>
      <span className="tavrek-num tavrek-edge">{formatEdge(edgePts)}</span>
      <span className="tavrek-traded">{traded && <Pill>traded</Pill>}</span>
    </li>
  );
}
