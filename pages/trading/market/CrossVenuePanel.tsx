/*
 * Shows the card that looks up a market's question on Kalshi and compares the two venues. The
 * caller owns the result and the request; this code only picks what to draw, and onRun starts both
 * the first look and a re-check.
 */
import { Layers } from "lucide-react";
import type { CrossVenueMatch } from "#model/engine/terminalMarkets";
import { LoadingNote } from "#ui/kit/LoadingNote";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { OnDemandCard } from "./OnDemandCard";
import { VenueComparison } from "./VenueComparison";
import "./marketPanels.css";

export interface CrossVenuePanelProps {
  result: CrossVenueMatch | null;
  isBusy: boolean;
  /** Whether the two venues are being compared. */
  isOn: boolean;
  onRun: () => void;
}

/** The same question where the app never trades, as a second opinion. */
export function CrossVenuePanel({ result, isBusy, isOn, onRun }: CrossVenuePanelProps) {
  // The result is tested before isBusy, so an earlier comparison stays on screen during a
  // re-check. The loading note appears only when there is nothing to show yet.
  return (
    <OnDemandCard
      icon={Layers}
      title="Same question on Kalshi"
      action={isOn ? "Re-check" : "Look for a match"}
      isBusy={isBusy}
      onRun={onRun}
    >
      {result ? (
        <Answer result={result} />
      ) : isBusy ? (
        <LoadingNote text="Indexing Kalshi…" />
      ) : (
        <Introduction />
      )}
    </OnDemandCard>
  );
}

function Answer({ result }: { result: CrossVenueMatch }) {
  const { kalshi, match, note } = result;
  // A comparison needs both the quote and the match. If either is absent, the note explains why,
  // or a general sentence does when the note is missing or empty.
  if (!kalshi || !match) return <NoticeBox>{note || "No counterpart found."}</NoticeBox>;
  return <VenueComparison result={result} kalshi={kalshi} match={match} />;
}

function Introduction() {
  return (
    <>
      <p className="tavrek-hint">
        The two venues list overlapping questions. Seeing the same one priced on both is context: a second
        opinion from a different pool of traders, which you can check yourself in two clicks. It is reference
        data only: the app reads Kalshi and never trades there.
      </p>
      <p className="tavrek-hint">
        The first check builds an index of Kalshi’s ~11,800 market series, which takes a few seconds; after
        that it is nearly free. It never runs as part of a background poll.
      </p>
    </>
  );
}
