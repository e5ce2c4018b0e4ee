/*
 * Decides when people around the walker speak unprompted, and hands the line to the given say
 * function. overhear can be polled: it compares the clock with two kinds of deadline, one per
 * speaker and one shared, and moves both on when a line is accepted. The stage warning keeps a
 * deadline of its own, and the cheer depends on chance alone.
 */
import { defaultRng, type Rng, randomBetween, randomPick } from "../../kit/random";
import type { Figure, Say } from "../FloorBubbles";
import { CLUB_STAGE, insideClub } from "../plan/clubLayout";
import { type FloorPoint, isWithin } from "../plan/floorPoint";
import { PERSONA_BY_ID } from "./crewPersonas";
import { pickBark } from "./DialoguePersona";
import { BOUNCER_STAGE_LINES, DRUNK_LINES } from "./reactionLines";

interface Barker extends Figure, FloorPoint {
  readonly role: string;
}

export interface Barkers {
  readonly crew: readonly Barker[];
  readonly club: { readonly rats: readonly Barker[]; barkLines(rat: Barker): readonly string[] };
}

/** Metres and seconds; the pauses are those of the one who spoke, and of everybody. */
const MANNERS = {
  hall: { earshot: 4.2, life: 3.4, ownPause: [30, 55], pause: [7, 13] },
  club: { earshot: 3.6, life: 3, ownPause: [25, 45], pause: [6, 11] },
} as const;
const NOTICED_BUZZ = 0.5;

/** What people say unprompted around the walker. */
export class Barks {
  readonly #ownTurnAt = new WeakMap<Barker, number>();
  #nextAt = 0;
  #stageWarningAt = 0;
  readonly #people: Barkers;
  readonly #clock: { readonly time: number };
  readonly #say: Say;
  readonly #rng: Rng;

  constructor(people: Barkers, clock: { readonly time: number }, say: Say, rng: Rng = defaultRng) {
    this.#people = people;
    this.#clock = clock;
    this.#say = say;
    this.#rng = rng;
  }

  /** While the walker is neither seated nor talking. */
  overhear(walker: FloorPoint, buzz: number): void {
    const [people, rng] = [this.#people, this.#rng];
    const { time } = this.#clock;
    if (time < this.#nextAt) return;
    const inClub = insideClub(walker);
    const { earshot, life, ownPause, pause } = inClub ? MANNERS.club : MANNERS.hall;
    // The first in list order who is near and rested speaks, not the nearest; the speaker's longer
    // own pause then gives the others their turn.
    for (const who of inClub ? people.club.rats : people.crew) {
      if (!isWithin(earshot, walker, who) || time < (this.#ownTurnAt.get(who) ?? 0)) continue;
      const lines = inClub ? people.club.barkLines(who) : this.#crewLines(who, buzz);
      // A refused line starts no pause: the next person is tried at once, and the refused one
      // stays eligible for the next call.
      if (!lines || !this.#say(who, pickBark(lines, rng()), "neutral", { life })) continue;
      this.#ownTurnAt.set(who, time + randomBetween(ownPause[0], ownPause[1], rng));
      this.#nextAt = time + randomBetween(pause[0], pause[1], rng);
      return;
    }
  }

  /** `hop` is the height of the walker's feet. */
  guardStage(walker: FloorPoint & { hop: number; airborne: boolean }): void {
    const { time } = this.#clock;
    const isOnStage = insideClub(walker) && !walker.airborne && walker.hop >= CLUB_STAGE.h - 0.05;
    if (!isOnStage || time < this.#stageWarningAt) return;
    // The deadline moves even when no bouncer is found. It is separate from the shared one, so a
    // warning neither waits for the barks nor delays them.
    this.#stageWarningAt = time + randomBetween(6, 9, this.#rng);
    const bouncer = this.#people.club.rats.find(({ role }) => role === "bouncer");
    if (bouncer)
      this.#say(bouncer, randomPick(BOUNCER_STAGE_LINES, this.#rng), "loss", { force: true, big: true });
  }

  /** At the club's applause. */
  cheer(): void {
    const { club } = this.#people;
    if (this.#rng() >= 0.6) return;
    const patron = randomPick(
      club.rats.filter(({ role }) => role === "patron"),
      this.#rng,
    );
    this.#say(patron, pickBark(club.barkLines(patron), this.#rng()), "neutral", { life: 2.4 });
  }

  #crewLines({ role, name }: Barker, buzz: number): readonly string[] | undefined {
    const own = role === "agent" ? undefined : PERSONA_BY_ID.get(name)?.barks;
    // Agents and people without barks give undefined, which overhear skips. Above a buzz of 0.5,
    // about 60% of the tries use the drunk lines instead of the person's own.
    return own && buzz > NOTICED_BUZZ && this.#rng() < 0.6 ? DRUNK_LINES : own;
  }
}
