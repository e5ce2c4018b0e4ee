/*
 * Plays the table's response to money: a settled trade or a payday. These moments belong to no
 * hand, so delayed lines run on the clock of `TableActors`. A settlement picks its speakers by
 * their votes, then shows and logs the result whoever spoke; the paydays ignore votes.
 */
import type { BotPosition } from "#model/engine/ledger";
import { clamp } from "#model/values/clamp";
import { madeMoney, pnlSizeText, pnlText } from "../../kit/session/settledMoney";
import { shortMarketLabel } from "../../kit/shortMarketLabel";
import { POKER_PERSONAS, type Votes } from "../cast/personas";
import { type MemberId, TABLE_MEMBERS } from "../cast/tableMembers";
import type { TableActors } from "./TableActors";

/**
 * Long enough to hold the poses through the whole chorus: its last line is due at 0.45 + 4 × 0.52
 * = 2.53, and the dealer's at 3.1.
 */
export const PAYDAY_S = 5.5;
const PAYDAY_CHIPS = 160;
const PAYDAY_HOPS = 6;
const PAYDAY_CHORUS = ["fomo", "panic", "doubt", "quant", "risk"] as const;

/** Whoever was right about a settled trade says so. `votes` are those of the members' own rules. */
export function reactToSettlement(actors: TableActors, position: BotPosition, votes: Votes): void {
  const { host } = actors;
  const amount = pnlText(position);
  const spokenAmount = pnlSizeText(position);
  const market = shortMarketLabel(position.ticker, position.title);
  const hasWon = madeMoney(position);
  if (hasWon) {
    gloat(actors, votes, spokenAmount);
    // Half a chip per dollar, within bounds: $1 still pays 3, $10 pays 5 and $100 stops at 18.
    host.coins(clamp(Math.round((position.pnlUsd ?? 0) / 2), 3, 18));
  } else {
    lament(actors, votes, spokenAmount);
  }
  host.showdown(hasWon, amount, market);
  host.log(`${hasWon ? "💰" : "🚨"} settled ${amount} · ${market}`, hasWon ? "win" : "loss");
}

export function personasPayday(actors: TableActors): void {
  const { host, clock } = actors;
  host.members.greed.climbTable(PAYDAY_S);
  for (const id of TABLE_MEMBERS) actors.pose(id, id === "panic" ? "cower" : "wild", PAYDAY_S);
  actors.speakOneOf("greed", POKER_PERSONAS.greed.payday, 2.4, true);
  for (const [turn, id] of PAYDAY_CHORUS.entries()) {
    // Not forced, unlike greed's and the dealer's lines, so the host may turn one down; the mood
    // then stays as it was.
    clock.later(0.45 + turn * 0.52, () => actors.speakOneOf(id, POKER_PERSONAS[id].payday, 2));
  }
  clock.later(3.1, () => actors.speakOneOf("dealer", POKER_PERSONAS.dealer.payday, 2, true));
  host.room.dealerTap(PAYDAY_HOPS);
  host.room.tableShake = 1.5;
  host.coins(PAYDAY_CHIPS);
}

export function forecastersPayday(actors: TableActors, seated: readonly MemberId[]): void {
  for (const id of seated) actors.pose(id, "cheer", 4);
  actors.speakOneOf("dealer", POKER_PERSONAS.dealer.payday, 2, true);
  actors.host.room.dealerTap(PAYDAY_HOPS);
  actors.host.coins(PAYDAY_CHIPS);
}

function gloat(actors: TableActors, votes: Votes, amount: string | null): void {
  // If nobody voted yes, the quant speaks for the table.
  const gloater = (["greed", "fomo", ...TABLE_MEMBERS] as const).find((id) => votes[id]) ?? "quant";
  actors.speakOneOf(gloater, POKER_PERSONAS[gloater].win(amount), 1.6, true);
  actors.pose(gloater, "gloat", 1.6);
  // The gloater must be excluded: a quant that stepped in has itself voted no, and could be sore
  // at its own win.
  const loser = TABLE_MEMBERS.find((id) => !votes[id] && id !== gloater);
  if (!loser || actors.random() >= 0.5) return;
  actors.clock.later(0.7, () => actors.speakOneOf(loser, POKER_PERSONAS[loser].sore, 1.2));
}

/**
 * Those who voted no get to say so, panic at once and doubt 0.65 s later. Risk speaks only when
 * both had voted yes, so a loss never passes without a line being tried.
 */
function lament(actors: TableActors, votes: Votes, amount: string | null): void {
  const { panic, doubt, risk } = POKER_PERSONAS;
  if (!votes.panic) {
    actors.speakOneOf("panic", panic.loss(amount), 1.6, true);
    actors.pose("panic", "cower", 1.8);
  }
  if (!votes.doubt) {
    actors.clock.later(0.65, () => {
      actors.speakOneOf("doubt", doubt.loss(amount), 1.2);
      actors.pose("doubt", "nod", 1.4);
    });
  }
  if (votes.panic && votes.doubt) actors.speakOneOf("risk", risk.loss(amount), 1.4, true);
}
