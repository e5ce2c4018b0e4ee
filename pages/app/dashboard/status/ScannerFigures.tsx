/*
 * Draws six small figures from the app store's scanner statistics. A missing figure is passed on
 * as undefined, which leaves the look of a gap to the component that shows it.
 */
import { MiniStat } from "#ui/kit/figures/MiniStat";
import { ValueCell } from "#ui/kit/figures/ValueCell";
import { formatAgo } from "#ui/kit/formatters";
import { useApp } from "#ui/shell/store/useApp";

/** What the scanners have seen, and how often they were right. */
export function ScannerFigures() {
  // Statistics count only while the backend runs; otherwise old numbers would stay on screen as if
  // they were current.
  const stats = useApp(({ backend, scannerStats }) => (backend.status === "running" ? scannerStats : null));
  const { whales, momentum, marketsTracked, lastTradeScanAt } = stats ?? {};
  return (
    <div className="tavrek-ministats">
      <MiniStat label="Whales seen" value={<ValueCell v={whales?.total} />} />
      <MiniStat label="Whales hit" value={<ValueCell v={whales?.winRate} fmt={formatRate} />} />
      <MiniStat label="Momentum seen" value={<ValueCell v={momentum?.total} />} />
      <MiniStat label="Momentum hit" value={<ValueCell v={momentum?.winRate} fmt={formatRate} />} />
      <MiniStat label="Markets" value={<ValueCell v={marketsTracked} />} />
      <MiniStat label="Last scan" value={formatAgo(lastTradeScanAt)} />
    </div>
  );
}

/**
 * Takes a percentage, not a fraction: 62.54 gives "62.5%", while 0.6254 would give "0.6%".
 */
function formatRate(percent: number): string {
  return `${percent.toFixed(1)}%`;
}
