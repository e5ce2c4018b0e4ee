/*
 * Lists the sibling markets of an event as clickable rows and, for a group with one winner, judges
 * whether the prices add up. The panel takes the sum from the reply and hands it to judgeLegSum,
 * which picks tone and text. Rows report clicks through onOpen, and nothing is kept in state here.
 */
import { Network } from "lucide-react";
import type { RelatedMarket, RelatedMarkets } from "#model/engine/terminalMarkets";
import { Card } from "#ui/kit/Card";
import { ValueCell } from "#ui/kit/figures/ValueCell";
import { formatCents1, formatUsdCompact, isMissing } from "#ui/kit/formatters";
import { PriceBar } from "#ui/kit/market/PriceBar";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { Pill } from "#ui/kit/Pill";
import "./marketPanels.css";

export interface RelatedMarketsPanelProps {
  related: RelatedMarkets | null;
  /** Gets the condition id of the market that was clicked. */
  onOpen: (conditionId: string) => void;
}

/** Off by more than this, a sum needs an explanation. */
const COHERENT_CENTS = 4;
/** Off by more than this, something is wrong. */
const SUSPICIOUS_CENTS = 12;

/** The other markets of the same event. */
export function RelatedMarketsPanel({ related, onOpen }: RelatedMarketsPanelProps) {
  // Without rows the panel is worth showing only for its note. Past this line, an empty list
  // therefore implies a note that the box below can display.
  if (!related || (related.rows.length === 0 && !related.note)) return null;
  const { rows, note, negRisk, sumProbability } = related;
  // The rows hold only the siblings, so the market itself is added to the count: one row makes two
  // legs. The sum is used as delivered, not added up from the rows. Outside a group with one
  // winner the outcomes need not total 100¢, so no verdict is given.
  const sum =
    negRisk && !isMissing(sumProbability) && rows.length > 0
      ? judgeLegSum(rows.length + 1, sumProbability)
      : null;
  const header = (
    <>
      <Network className="tavrek-icon" aria-hidden />
      <h3>Related markets</h3>
      {negRisk && (
        <Pill title="Exactly one outcome in this group can win, so the legs are supposed to be priced differently.">
          mutually exclusive
        </Pill>
      )}
    </>
  );
  return (
    <Card header={header}>
      {(sum || rows.length === 0) && (
        <div className="tavrek-card-body">
          {sum ? <NoticeBox tone={sum.tone}>{sum.text}</NoticeBox> : <NoticeBox>{note}</NoticeBox>}
        </div>
      )}
      {rows.map((row) => (
        <RelatedRow key={row.conditionId} market={row} onOpen={onOpen} />
      ))}
    </Card>
  );
}

interface RelatedRowProps extends Pick<RelatedMarketsPanelProps, "onOpen"> {
  market: RelatedMarket;
}

function RelatedRow({ market, onOpen }: RelatedRowProps) {
  // A missing gap hides the remark about the near-identical question altogether. The warning
  // colour follows the contradicts flag of the reply, not the size of the gap.
  const { conditionId, title, volume24hUsd, gapCents, contradicts, probability } = market;
  return (
    <button type="button" className="tavrek-related" title={title} onClick={() => onOpen(conditionId)}>
      <span className="is-title">{title}</span>
      <span className="tavrek-hint">
        <span>
          24h <ValueCell v={volume24hUsd} fmt={formatUsdCompact} className="tavrek-num" />
        </span>
        {!isMissing(gapCents) && (
          <span
            className={contradicts ? "tavrek-warn" : undefined}
            title="This sibling asks a near-identical question, so a large gap means one of the two is wrong."
          >
            {formatCents1(gapCents)} away on a near-identical question
          </span>
        )}
      </span>
      <PriceBar v={probability} />
      <ValueCell v={probability} fmt={formatCents1} className="tavrek-num" />
    </button>
  );
}

/** Compares what all outcomes of a group cost together with the 100¢ that the one winner pays. */
export function judgeLegSum(legs: number, sumCents: number): { tone: "info" | "warn"; text: string } {
  // Prices are no finer than a hundredth of a cent; the rest is floating-point noise.
  const offCents = Math.round(Math.abs(sumCents - 100) * 100) / 100;
  // A sum of 95.9 is 4.1¢ off and gets the explanation, while 104 is exactly 4¢ off and ends with
  // a full stop.
  const ending =
    offCents > COHERENT_CENTS
      ? ` — this one is ${offCents.toFixed(1)}¢ off, meaning it is either mispriced or some legs are unpriced.`
      : ".";
  // Between the two limits the text explains the gap but the tone stays calm: 110 is 10¢ off and
  // "info", 112.5 is 12.5¢ off and "warn".
  return {
    tone: offCents > SUSPICIOUS_CENTS ? "warn" : "info",
    text: `The ${legs} legs sum to ${sumCents.toFixed(1)}¢. Exactly one wins, so a coherent group sits near 100¢${ending}`,
  };
}
