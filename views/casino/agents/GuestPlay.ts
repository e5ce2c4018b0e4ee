/*
 * Decides, frame by frame, what each idle agent does next: walk to a seat, play a round, move on
 * or fetch new chips. Moving is done by giving the avatar a new home and waiting until it is
 * there. The rounds themselves are played by GuestGames, which shares this class's list of guests
 * and its stacks. A result that is due is settled before the guest's next decision, so that
 * decision sees the new stack.
 */
import type { SeatRecord } from "#model/agents/seats/seatRecord";
import { randomBetween, randomPick } from "../../kit/random";
import type { CrewWorker } from "../crew/CrewWorker";
import type { AgentStack } from "../games/CashierDesk";
import { STARTING_CHIPS } from "../games/casinoSave";
import { compactCount } from "../hud/chipTexts";
import { AGENT_PLAY_NODES, type AgentPlayNode, CAGE_AGENT_NODES } from "../plan/floorGraph";
import { AgentStacks } from "./AgentStacks";
import type { Guest, GuestPlayHost } from "./Guest";
import { GuestGames } from "./GuestGames";

const BROKE_BELOW = 10;
const MIN_ROUNDS_AT_SEAT = 6;
const SETTLE_IN_SEC = 1;
const RETRY_SEC = 2;

/** Between tool calls each agent's avatar goes from game to game, on its own stack of play chips. */
export class GuestPlay {
  /** In order of arrival. */
  readonly #guests: Guest[] = [];
  readonly #stacks: AgentStacks;
  readonly #games: GuestGames;
  readonly #host: GuestPlayHost;

  constructor(host: GuestPlayHost) {
    this.#host = host;
    this.#stacks = new AgentStacks(host);
    // Both hold the same array, so guests must be added and removed in place; a replaced array
    // would leave the games with the old list.
    this.#games = new GuestGames(host, this.#stacks, this.#guests);
  }

  add(avatar: CrewWorker, who: SeatRecord): void {
    if (this.#guest(who.id)) return;
    this.#stacks.open(who.id);
    this.#guests.push({
      who,
      avatar,
      seat: null,
      isFetchingChips: false,
      rounds: 0,
      nextRoundAt: 0,
      pending: null,
    });
  }

  /** The guest plays on as someone else, with the same chips unless that one has a stack already. */
  rekey(oldId: string, who: SeatRecord): void {
    const guest = this.#guest(oldId);
    if (!guest || this.#guest(who.id)) return;
    // Must come before the new identity is set, while the old id still names the guest's stack.
    // That old stack stays in the save.
    this.#stacks.open(who.id, this.chips(oldId));
    guest.who = who;
  }

  /** Its chips stay in the save. */
  remove(id: string): void {
    const guest = this.#guest(id);
    if (guest) this.#guests.splice(this.#guests.indexOf(guest), 1);
  }

  chips(id: string): number {
    return this.#stacks.chips(id);
  }

  stacks(): AgentStack[] {
    return this.#guests.map(({ who }) => ({ name: who.name, color: who.color, chips: this.chips(who.id) }));
  }

  tagFor(id: string, label: string): string {
    return this.#guest(id) ? `${label} · ${compactCount(this.chips(id))}` : label;
  }

  /** The user has spun the wheel. */
  joinSpin(number: number, seconds: number): void {
    this.#games.joinSpin(number, seconds);
  }

  update(dt: number): void {
    this.#games.clearFelts();
    for (const guest of this.#guests) {
      const { pending } = guest;
      if (pending && pending.at <= this.#host.time()) {
        // Cleared before settling, so the result can't be paid again on the next frame.
        guest.pending = null;
        pending.settle();
      }
      if (!guest.pending && !guest.avatar.busy) this.#decide(guest);
    }
    // Last, so that chips won or lost in this frame can be part of this frame's save.
    this.#stacks.update(dt);
  }

  #guest(id: string): Guest | undefined {
    return this.#guests.find(({ who }) => who.id === id);
  }

  #decide(guest: Guest): void {
    const { avatar, seat } = guest;
    // Comes first because the stack is still low on the way to the cage; the next check would
    // otherwise send the guest there again every frame.
    if (guest.isFetchingChips) {
      if (avatar.atHome) this.#takeChips(guest);
    } else if (this.chips(guest.who.id) < BROKE_BELOW) {
      this.#goToCage(guest);
    } else if (
      !seat ||
      guest.rounds >= MIN_ROUNDS_AT_SEAT + (avatar.id % 5) ||
      this.#games.isTakenByUser(seat)
    ) {
      this.#changeSeat(guest);
    } else if (avatar.atHome && this.#host.time() >= guest.nextRoundAt) {
      this.#playRound(guest, seat);
    }
  }

  #goToCage(guest: Guest): void {
    const { avatar } = guest;
    // Gives the seat up at once, so that others can take it during the walk.
    guest.seat = null;
    guest.isFetchingChips = true;
    avatar.home = CAGE_AGENT_NODES[avatar.id % 2 === 0 ? 0 : 1];
    this.#host.say(avatar, "out of chips — to the cage", "loss", { life: 2.6 });
  }

  #takeChips(guest: Guest): void {
    guest.isFetchingChips = false;
    this.#stacks.refill(guest.who.id);
    this.#host.say(guest.avatar, `chips from the cage: ${compactCount(STARTING_CHIPS)}`, "gold", {
      life: 2.8,
    });
    this.#changeSeat(guest);
  }

  /** The game is drawn before the seat, or nearly everyone would end up at the many slot machines. */
  #changeSeat(guest: Guest): void {
    const { rng } = this.#host;
    const free = AGENT_PLAY_NODES.filter(
      (node) => !this.#games.isTakenByUser(node) && this.#guests.every(({ seat }) => seat !== node),
    );
    const ofOtherGames = free.filter(({ kind }) => kind !== guest.seat?.kind);
    const choices = ofOtherGames.length > 0 ? ofOtherGames : free;
    // With nowhere to go the guest keeps the seat it has, if any, and tries again at the next
    // update.
    if (choices.length === 0) return;
    // With one blackjack seat and nine slot seats free, each game has a chance of 1 in 2; a draw
    // among the seats would give blackjack 1 in 10.
    const game = randomPick([...new Set(choices.map(({ kind }) => kind))], rng);
    const seats = choices.filter(({ kind }) => kind === game);
    guest.seat = randomPick(seats, rng);
    guest.avatar.home = guest.seat.node;
    guest.rounds = 0;
    guest.nextRoundAt = this.#host.time() + SETTLE_IN_SEC;
  }

  #playRound(guest: Guest, seat: AgentPlayNode): void {
    const now = this.#host.time();
    if (!this.#games.canPlay(seat)) {
      // A refused try doesn't count as a round, so waiting for the wheel doesn't use up the
      // guest's stay.
      guest.nextRoundAt = now + RETRY_SEC;
      return;
    }
    guest.rounds += 1;
    // Set before the round is played, because a roulette bet may push this time back; set
    // afterwards, it would undo that.
    guest.nextRoundAt = now + randomBetween(6, 11, this.#host.rng);
    this.#games.play(guest, seat);
  }
}
