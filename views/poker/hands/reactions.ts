import type { BotPosition } from "#model/engine/ledger";
import { clamp } from "#model/values/clamp";
import { shortMarketLabel } from "../../kit/shortMarketLabel";
import { POKER_PERSONAS, type Votes } from "../cast/personas";
import { type MemberId, TABLE_MEMBERS } from "../cast/tableMembers";
import type { TableActors } from "./TableActors";

export const PAYDAY_S = 5.5;
const PAYDAY_CHIPS = 160;
const PAYDAY_HOPS = 6;
const PAYDAY_CHORUS = ["fomo", "panic", "doubt", "quant", "risk"] as const;

/** Whoever was right about a settled trade says so. `votes` are those of the members' own rules. */
export function reactToSettlement(actors: TableActors, position: BotPosition, votes: Votes): void {
  const { host } = actors;
  const pnlUsd = position.pnlUsd ?? 0;
  const amount = `$${Math.abs(pnlUsd).toFixed(2)}`;
  const market = shortMarketLabel(position.ticker, position.title);
  if (position.outcomeCorrect === 1) {
    gloat(actors, votes, amount);
    host.coins(clamp(Math.round(pnlUsd / 2), 3, 18));
    host.showdown(true, `+${amount}`, market);
    host.log(`💰 settled +${amount} · ${market}`, "win");
  } else {
    lament(actors, votes, amount);
    host.showdown(false, `−${amount}`, market);
    host.log(`🚨 settled −${amount} · ${market}`, "loss");
  }
}

export function personasPayday(actors: TableActors): void {
  const { host, clock } = actors;
  host.members.greed.climbTable(PAYDAY_S);
  for (const id of TABLE_MEMBERS) actors.pose(id, id === "panic" ? "cower" : "wild", PAYDAY_S);
  actors.speakOneOf("greed", POKER_PERSONAS.greed.payday, 2.4, true);
  for (const [turn, id] of PAYDAY_CHORUS.entries()) {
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

function gloat(actors: TableActors, votes: Votes, amount: string): void {
  const gloater = (["greed", "fomo", ...TABLE_MEMBERS] as const).find((id) => votes[id]) ?? "quant";
  actors.speakOneOf(gloater, POKER_PERSONAS[gloater].win(amount), 1.6, true);
  actors.pose(gloater, "gloat", 1.6);
  const loser = TABLE_MEMBERS.find((id) => !votes[id] && id !== gloater);
  if (!loser || actors.random() >= 0.5) return;
  actors.clock.later(0.7, () => actors.speakOneOf(loser, POKER_PERSONAS[loser].sore, 1.2));
}

function lament(actors: TableActors, votes: Votes, amount: string): void {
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
