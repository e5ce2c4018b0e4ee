/*
 * Turns the forecasters' calls on one market into a hand that plays by itself. Calls, votes and
 * card texts are settled on dealing; then cues are set on the `PokerHand` for the arguments, the
 * bets, the showing of the cards and the exit. The start of the vote has to be known first, since
 * the later cues and `doneAt` are counted from it.
 */
import { formatCents } from "#ui/kit/formatters";
import { shortMarketLabel } from "../../kit/shortMarketLabel";
import { mapMembers } from "../cast/tableMembers";
import { callFactsLine, seatCall, seatLean, type TableSeat } from "../seats/tableSeats";
import { PokerHand } from "./PokerHand";
import { HAND_TIMES } from "./personaHand";
import type { TableActors } from "./TableActors";
import { TABLE_COLORS } from "./tableHost";

/** A market that waits for the forecasters' hand. */
export interface AgendaItem {
  ticker: string;
  title: string | null;
}

const MAX_SPEAKERS = 5;
const SPEAKER_GAP_S = 1.05;
/** Seconds after the vote has begun. */
const AFTER_VOTE = { verdict: 2, out: 5, done: 5.8 };

/** The forecasters bet their fair values against the price. Null when none of them has called this market. */
export function dealAgentsHand(
  actors: TableActors,
  n: number,
  { ticker, title }: AgendaItem,
  seats: readonly TableSeat[],
): PokerHand | null {
  const calls = seats.flatMap((seat) => {
    const call = seatCall(seat, ticker);
    return call ? [{ ...call, seat }] : [];
  });
  // Must come before the texts are made: the lowest and highest of an empty list would be
  // infinite.
  if (calls.length === 0) return null;

  const market = shortMarketLabel(ticker, title);
  // A call without a mid drops out here, while a mid of 0 stays.
  const mids = calls.flatMap(({ mid }) => mid ?? []);
  const dirLine = `fair ${centsRange(calls.map(({ fair }) => fair))}`;
  // The latest calls speak first. Those beyond the fifth stay silent, yet still count on the card
  // and may bet.
  const speakers = calls.toSorted((a, b) => b.at - a.at).slice(0, MAX_SPEAKERS);
  // The talk must end before the bets. Four speakers would need 0.9 + 4.2 + 0.4 = 5.5, so the
  // usual 5.6 stands; five push the vote back to 6.55.
  const voteAt = Math.max(HAND_TIMES.vote, HAND_TIMES.argue + SPEAKER_GAP_S * speakers.length + 0.4);
  const seatOf = new Map(seats.map((seat) => [seat.member, seat]));
  const hand = new PokerHand({
    n,
    ticker,
    votes: mapMembers((id) => seatLean(seatOf.get(id), ticker)),
    doneAt: voteAt + AFTER_VOTE.done,
    texts: {
      kicker: `${market}  ·  ${calls.length} ${calls.length === 1 ? "FORECAST" : "FORECASTS"}`,
      title: market,
      dir: "YES",
      dirLine,
      facts: mids.length > 0 ? `mid was ${centsRange(mids)}` : "no two-sided quote",
    },
  });

  actors.present(hand, market);
  for (const [turn, { seat }] of speakers.entries()) {
    // Read on dealing, not on the speaker's turn, so a call revised in between doesn't change the
    // line.
    const line = callFactsLine(seat, ticker);
    hand.at(HAND_TIMES.argue + turn * SPEAKER_GAP_S, () => {
      hand.phase = "argue";
      if (line) actors.speak(seat.member, line);
      actors.pose(seat.member, "talk", 1.6);
    });
  }
  actors.cueBets(hand, voteAt);
  hand.at(voteAt + AFTER_VOTE.verdict, () => showCards(actors, hand, calls.length));
  actors.cueExit(hand, voteAt + AFTER_VOTE.out);
  return hand;
}

function showCards(actors: TableActors, hand: PokerHand, calls: number): void {
  const { host } = actors;
  const { title, dirLine } = hand.texts;
  const sub = `${calls} ${calls === 1 ? "call" : "calls"} · ${dirLine}`;
  hand.phase = "verdict";
  hand.stamp = { text: leanText(hand), sub, color: TABLE_COLORS.resting, t: 0 };
  host.room.dealerTap();
  host.room.feltPulse = 1;
  actors.speak("dealer", "CARDS ON THE TABLE.", 1.2, true);
  const tally = hand.yes + hand.no > 0 ? ` · ${hand.tallyText}` : "";
  host.log(`♠ #${hand.n} ${title} · ${dirLine}${tally}`, "gold");
}

function leanText({ yes, no }: PokerHand): string {
  // One vote on each side is enough for a split: 4 to 1 is one too.
  if (yes > 0) return no > 0 ? "SPLIT" : "YES CHEAP";
  return no > 0 ? "NO CHEAP" : "NO VOTE";
}

/** "58¢–64¢", or one figure where all read alike. */
function centsRange(values: readonly number[]): string {
  const [lowest, highest] = [formatCents(Math.min(...values)), formatCents(Math.max(...values))];
  return lowest === highest ? lowest : `${lowest}–${highest}`;
}
