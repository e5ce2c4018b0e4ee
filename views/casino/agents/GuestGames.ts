/*
 * Plays single rounds for the agents and moves their chips. A blackjack hand is played out and
 * paid in one call. Slots and roulette take the stake at once and leave a pending result on the
 * guest, which GuestPlay settles when the reels or the wheel have stopped. The list of guests is
 * GuestPlay's own live array, so a spin, whether an agent's or the user's, reaches whoever is at
 * the wheel at that moment.
 */
import type { Tone } from "../../kit/hud/tones";
import { randomBetween } from "../../kit/random";
import { work } from "../crew/crewSteps";
import { autoPlayHand } from "../games/blackjack/basicStrategy";
import { handTotal } from "../games/blackjack/cards";
import type { BlackjackRound } from "../games/blackjack/round";
import { randomRouletteBet, rouletteBetLabel, rouletteOdds, rouletteReturn } from "../games/roulette/bets";
import { rollRouletteNumber, rouletteColor } from "../games/roulette/wheel";
import { rollSlotReels, SLOT_SYMBOL_NAMES, type SlotSpin, TWO_CHERRY_PAY } from "../games/slots/reels";
import { signedCompact } from "../hud/chipTexts";
import type { AgentPlayNode } from "../plan/floorGraph";
import { HALL_ANCHORS, SLOT_MACHINES } from "../plan/furniture";
import type { AgentStacks } from "./AgentStacks";
import type { Guest, GuestPlayHost } from "./Guest";

const RESULT_BUBBLE = { life: 2.8 };
const CARDS_SHOWN_SEC = 3.5;
const WHEEL_SEC = 4.6;
const REELS_SEC = 2;
const SLOT_GRUMBLE_CHANCE = 0.35;

/** One round of each of the three games, as an agent plays it. */
export class GuestGames {
  /** When to take the agents' cards off each table. */
  readonly #clearAt = new Map<number, number>();
  readonly #host: GuestPlayHost;
  readonly #stacks: AgentStacks;
  readonly #guests: readonly Guest[];

  constructor(host: GuestPlayHost, stacks: AgentStacks, guests: readonly Guest[]) {
    this.#host = host;
    this.#stacks = stacks;
    this.#guests = guests;
  }

  /** The wheel shows one spin at a time, and the user's come first. */
  canPlay({ kind, table }: AgentPlayNode): boolean {
    // Refuses while the wheel is turning, and also while the user sits there between spins.
    return kind !== "roulette" || !(this.#host.floor.rouletteBusy || this.#isUserAt(kind, table));
  }

  /** A slot machine has room for one, and the user has it. */
  isTakenByUser({ kind, table }: AgentPlayNode): boolean {
    return kind === "slots" && this.#isUserAt(kind, table);
  }

  play(guest: Guest, { kind, table }: AgentPlayNode): void {
    if (kind === "blackjack") this.#playHand(guest, table);
    else if (kind === "slots") this.#pullLever(guest, table);
    else this.#spinWheel();
  }

  /** Everyone who stands ready at the wheel bets on it. */
  joinSpin(number: number, seconds: number): void {
    for (const guest of this.#guests) {
      // A guest with a pending result is passed over: a second bet would overwrite the first,
      // whose stake has already been taken.
      const isReady = guest.seat?.kind === "roulette" && guest.avatar.atHome && !guest.pending;
      if (isReady) this.#betOnSpin(guest, number, seconds);
    }
  }

  clearFelts(): void {
    if (this.#clearAt.size === 0) return;
    for (const [table, at] of this.#clearAt) {
      // Each new hand at a table sets its time afresh, so cards dealt in the meantime get their
      // full 3.5 seconds.
      if (at > this.#host.time()) continue;
      this.#clearAt.delete(table);
      // If the user has sat down since, the felt shows the user's game and is left alone; the
      // entry is dropped all the same.
      if (!this.#isUserAt("blackjack", table)) this.#host.floor.setBjCards(table, [], []);
    }
  }

  #isUserAt(kind: AgentPlayNode["kind"], table: number): boolean {
    const spot = this.#host.userSpot();
    return spot?.kind === kind && spot.table === table;
  }

  #playHand({ who, avatar }: Guest, table: number): void {
    const [host, stacks] = [this.#host, this.#stacks];
    const stake = stacks.stake(who.id);
    // The stake hasn't left the stack yet, so it is subtracted before the round may ask for more:
    // with 100 chips and a stake of 5, up to 95 extra is allowed.
    const round = autoPlayHand(host.shoe(table), stake, (extra) => stacks.chips(who.id) - stake >= extra);
    const net = round.returned - round.staked;
    // One booking covers the whole round: 40 staked and 80 returned adds 40.
    stacks.credit(who.id, net);
    host.dealerDeals(table);
    if (!this.#isUserAt("blackjack", table)) {
      const hands = round.hands.map(({ cards }) => cards);
      host.floor.setBjCards(table, round.dealer, hands);
      this.#clearAt.set(table, host.time() + CARDS_SHOWN_SEC);
    }
    host.say(avatar, `🃏 ${handText(round, net)}`, toneOf(net), RESULT_BUBBLE);
    avatar.assign([net > 0 ? work("cheer", 1) : work("look", 0.8)]);
  }

  #spinWheel(): void {
    const number = rollRouletteNumber(this.#host.rng);
    this.#host.floor.spinRoulette(number, WHEEL_SEC);
    this.#host.sfx("roulette", HALL_ANCHORS.wheel, WHEEL_SEC);
    this.joinSpin(number, WHEEL_SEC);
  }

  #betOnSpin(guest: Guest, number: number, seconds: number): void {
    const [host, stacks] = [this.#host, this.#stacks];
    const stake = stacks.stake(guest.who.id);
    // The user's spin comes here without GuestPlay's check for a low stack, so a guest with
    // nothing left can be standing at the wheel.
    if (stake === 0) return;
    const bet = randomRouletteBet(host.rng);
    const endsAt = host.time() + seconds;
    stacks.credit(guest.who.id, -stake);
    // Keeps the later of the two times, so that a guest drawn into someone else's spin doesn't
    // start a round before this one is over.
    guest.nextRoundAt = Math.max(guest.nextRoundAt, endsAt + randomBetween(3, 7, host.rng));
    // Reads the guest's id when it runs, so if the guest was rekeyed during the spin, the return
    // goes to the new identity's stack.
    const settle = () => {
      const returned = rouletteReturn([{ bet, stake }], number);
      const net = returned - stake;
      const backed = `${rouletteBetLabel(bet)}${net > 0 ? ` pays ${rouletteOdds(bet)}:1` : ""}`;
      const text = `🎡 ${number} ${rouletteColor(number)} · ${backed} · ${signedCompact(net)}`;
      // The stake went at the start of the spin, so the full return is credited: 80 back on a
      // stake of 40 adds 80 here, while the bubble shows the net 40.
      stacks.credit(guest.who.id, returned);
      host.say(guest.avatar, text, toneOf(net), RESULT_BUBBLE);
      guest.avatar.assign([net > 0 ? work("cheer", 1.1) : work("look", 0.7)]);
    };
    guest.pending = { at: endsAt + 0.15, settle };
  }

  #pullLever(guest: Guest, machine: number): void {
    const [host, stacks] = [this.#host, this.#stacks];
    const stake = stacks.stake(guest.who.id);
    const spin = rollSlotReels(host.rng);
    host.floor.pullLever(machine);
    host.floor.spinSlot(machine, spin.stops, REELS_SEC);
    host.sfx("slots", SLOT_MACHINES[machine] ?? guest.avatar, REELS_SEC);
    // Taken before the reels stop; the tag and the next save show the smaller stack until the
    // result is settled.
    stacks.credit(guest.who.id, -stake);
    guest.pending = {
      at: host.time() + REELS_SEC + 0.1,
      settle: () => this.#payReels(guest, machine, spin, stake),
    };
  }

  #payReels(
    { who, avatar }: Guest,
    machine: number,
    { pays, line: [symbol] }: SlotSpin,
    stake: number,
  ): void {
    const host = this.#host;
    // The multiplier includes the stake: at 3 times a stake of 40, 120 is credited and the bubble
    // shows a gain of 80. At 0 the net is the lost stake.
    const net = signedCompact((pays - 1) * stake);
    if (pays === 0) {
      if (host.rng() < SLOT_GRUMBLE_CHANCE) host.say(avatar, `🎰 nothing · ${net}`, "neutral", { life: 2.2 });
      return;
    }
    // Anything that pays more than two cherries is named as three of the line's first symbol;
    // otherwise this is falsy and the text falls back to the cherries.
    const triple = pays > TWO_CHERRY_PAY && symbol && `3 × ${SLOT_SYMBOL_NAMES[symbol]}`;
    this.#stacks.credit(who.id, pays * stake);
    host.floor.slotWin(machine);
    host.sfx("bell", SLOT_MACHINES[machine] ?? avatar, 0);
    host.say(avatar, `🎰 ${triple || "two cherries"} · ${net}`, "win", RESULT_BUBBLE);
    avatar.assign([work("cheer", triple ? 1.6 : 0.8)]);
  }
}

/**
 * Describes the first hand only, while the net is that of the whole round, so after a split the
 * two may not seem to match.
 */
function handText({ hands: [first], dealer }: BlackjackRound, net: number): string {
  const result = net === 0 ? "push" : signedCompact(net);
  const { total } = handTotal(first?.cards ?? []);
  if (first?.result === "blackjack") return `blackjack! ${result}`;
  if (first?.result === "bust") return `busted on ${total} · ${result}`;
  return `${total} vs ${handTotal(dealer).total} · ${result}`;
}

function toneOf(net: number): Tone {
  if (net === 0) return "neutral";
  return net > 0 ? "win" : "loss";
}
