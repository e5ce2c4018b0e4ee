/*
 * Presents the spread figures of one report next to a fixed explanation of where they come from.
 * It holds no state and requests nothing, so a null report leaves the card standing, with
 * undefined handed to its figure rows.
 */
import type { MicrostructureReport } from "#model/engine/terminalMarkets";
import { Card } from "#ui/kit/Card";
import { formatCents1, isPositive } from "#ui/kit/formatters";
import { OurFeedBadge } from "#ui/kit/market/OurFeedBadge";
import { TicketRow } from "#ui/kit/market/TicketRow";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { formatCount } from "#ui/kit/shortFormatters";
import "./marketPanels.css";

export interface MicrostructurePanelProps {
  report: MicrostructureReport | null;
}

/** The spread as this machine saw it. */
export function MicrostructurePanel({ report }: MicrostructurePanelProps) {
  // A count that is missing or zero is left out, rather than shown as "0 samples".
  const header = (
    <>
      <h3>Microstructure</h3>
      <OurFeedBadge />
      {isPositive(report?.sampleCount) && (
        <span className="tavrek-hint">{formatCount(report.sampleCount, "sample")}</span>
      )}
    </>
  );
  // "Latest" is the last element of the points, so they must run from oldest to newest. An empty
  // list gives undefined, as a missing report does.
  return (
    <Card header={header}>
      <div className="tavrek-card-body tavrek-panel">
        <p className="tavrek-hint">
          The real spread over time, from quotes this machine received directly and stamped on arrival,
          without an indexer’s lag. Recording starts when you open the market and stops when you leave it.
        </p>
        <div className="tavrek-noted-figures">
          <dl className="tavrek-figures">
            <TicketRow label="Median spread" value={report?.medianSpreadCents} fmt={formatCents1} />
            <TicketRow label="Latest" value={report?.points.at(-1)?.spread} fmt={formatCents1} />
          </dl>
          <NoticeBox>{report?.note}</NoticeBox>
        </div>
      </div>
    </Card>
  );
}
