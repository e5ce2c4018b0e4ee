/*
 * Turns an aimed revolver and a fired shot into reactions of the crew, the pit boss and the club.
 * Aiming is meant to be called again and again and limits itself by the clock; it makes the first
 * visible crew member on the line of fire freeze and now and then plead. A shot first settles who
 * was nearly hit, then alarms club, crew and pit boss by their distance from the shooter. Lines
 * and durations are drawn from one random source, which can be passed in through the options.
 */
import { defaultRng, type Rng, randomBetween, randomPick } from "../../kit/random";
import type { Figure, Say } from "../FloorBubbles";
import { CASINO_WALK_SPACE } from "../plan/casinoWalkSpace";
import { CLUB_DOOR, insideClub } from "../plan/clubLayout";
import { type FloorPoint, floorDistance } from "../plan/floorPoint";
import { rayPointHit, segmentCrossesWalls } from "../plan/sightLines";
import {
  BOUNCER_GUN_LINES,
  GUNFIRE_PANIC_LINES,
  HELD_UP_LINES,
  NEAR_MISS_LINES,
  PIT_BOSS_GUN_LINES,
  PIT_BOSS_SHOT_AT_LINE,
} from "../talk/reactionLines";

interface Point3 extends FloorPoint {
  y: number;
}

/** From the walker's eyes. */
export interface Aim {
  origin: Point3;
  direction: Point3;
}

export interface Bystander extends Figure, FloorPoint {
  spook(facing: FloorPoint, seconds: number, jump?: boolean): void;
}

interface Crowd {
  readonly crew: readonly Bystander[];
  readonly pitBoss: { readonly group: { readonly position: Point3 }; spook(seconds: number): void };
  readonly hall: { pelkoHop: number };
  readonly club: { readonly rats: readonly (Figure & { role: string })[]; spook(seconds: number): void };
}

export interface GunReactionsOptions {
  crowd: Crowd;
  clock: { readonly time: number };
  doors: { readonly seesClub: boolean };
  sound: { recordScratch(): void };
  say: Say;
  rng?: Rng;
}

/**
 * `everyS` is the pause between two checks and `seconds` the length of one fright. As the second
 * is far longer, the paws stay up for as long as the revolver keeps pointing.
 */
const HOLD_UP = { everyS: 0.12, reach: 7, width: 0.45, seconds: 0.9 };
const NEAR_MISS_WIDTH = 0.38;
const BODY_HEIGHT = 1.75;
/** How far a shot is heard. The club's wall counts as so many metres more. */
const EARSHOT = { crew: 11, startles: 4.5, pitBoss: 15, clubDoor: 3, clubWall: 6 };
const PIT_BOSS_PAUSE_S = 6;
const SHOUT = { force: true, big: true };

/** How the floor takes a drawn revolver and a shot. Nobody is ever hurt. */
export class GunReactions {
  readonly #options: GunReactionsOptions;
  readonly #rng: Rng;
  /**
   * When a member may plead next. Held weakly, so that an entry doesn't keep a departed member in
   * memory.
   */
  readonly #pleadsAt = new WeakMap<Bystander, number>();
  #nextAimAt = 0;
  #pitBossLineAt = 0;

  constructor(options: GunReactionsOptions) {
    this.#options = options;
    this.#rng = options.rng ?? defaultRng;
  }

  /** Whoever the revolver points at puts up their paws. */
  aim(aim: Aim): void {
    const { clock, crowd, say } = this.#options;
    if (clock.time < this.#nextAimAt) return;
    this.#nextAimAt = clock.time + HOLD_UP.everyS;
    const from = aim.origin;
    // Members behind a wall are dropped before the search; otherwise one of them could be picked
    // as the nearest and shield someone in plain view.
    const inSight = crowd.crew.filter(
      ({ x, z }) => !segmentCrossesWalls(from.x, from.z, x, z, CASINO_WALK_SPACE.walls),
    );
    const member = firstOnRay(inSight, aim, HOLD_UP.reach, HOLD_UP.width)?.member;
    if (!member) return;
    member.spook(from, HOLD_UP.seconds);
    // The fright is renewed at each check, but the same member speaks again only after 7 to 11
    // seconds.
    if (clock.time < (this.#pleadsAt.get(member) ?? 0)) return;
    this.#pleadsAt.set(member, clock.time + randomBetween(7, 11, this.#rng));
    say(member, randomPick(HELD_UP_LINES, this.#rng), "neutral", { force: true, life: 2.6 });
  }

  /** `range` is how far the bullet flew. */
  shot(aim: Aim, range: number): void {
    const { crowd } = this.#options;
    const crewHit = firstOnRay(crowd.crew, aim, range, NEAR_MISS_WIDTH);
    const { x, y, z } = crowd.pitBoss.group.position;
    // The search for the pit boss ends at the crew member found, so he counts as hit just when he
    // is nearer to the shooter. His test also gets the height of his head, taken from his current
    // y.
    const bossHit = rayPointHit(aim.origin, aim.direction, x, z, crewHit?.t ?? range, y + BODY_HEIGHT);
    const isBossHit = bossHit !== null && bossHit.off <= NEAR_MISS_WIDTH;
    this.#alarmClub(aim.origin);
    // The bullet has one target: if it is the pit boss, the crew member further along merely hears
    // the shot.
    this.#alarmCrew(aim.origin, isBossHit ? undefined : crewHit?.member);
    this.#alarmPitBoss(aim.origin, isBossHit);
  }

  #alarmClub(shooter: FloorPoint): void {
    const { crowd, doors, sound, say } = this.#options;
    // From the hall the club notices a shot only if its door gives a view inside and the shooter
    // is within 3 of it.
    const isAtOpenDoor = doors.seesClub && floorDistance(shooter, CLUB_DOOR) <= EARSHOT.clubDoor;
    if (!insideClub(shooter) && !isAtOpenDoor) return;
    crowd.club.spook(3.2);
    sound.recordScratch();
    const bouncer = crowd.club.rats.find(({ role }) => role === "bouncer");
    if (bouncer) say(bouncer, randomPick(BOUNCER_GUN_LINES, this.#rng), "loss", SHOUT);
  }

  #alarmCrew(shooter: FloorPoint, hit: Bystander | undefined): void {
    const { crowd, say } = this.#options;
    const rng = this.#rng;
    let witness: Bystander | undefined;
    for (const member of crowd.crew) {
      // A shot inside the club counts as 6 further away, so out in the hall it is heard up to a
      // real distance of 5. It then never falls below the 4.5 that makes a member jump.
      const distance = floorDistance(shooter, member) + (insideClub(shooter) ? EARSHOT.clubWall : 0);
      const isHit = member === hit;
      if (!isHit && distance > EARSHOT.crew) continue;
      member.spook(
        shooter,
        randomBetween(2.2, 3.6, rng) + (isHit ? 1.6 : 0),
        isHit || distance < EARSHOT.startles,
      );
      // The first to hear it is the witness, and each later one takes over with a chance of 0.35.
      // Among three the chances are about 0.42, 0.23 and 0.35, so it isn't always the first in the
      // list.
      if (!isHit && (!witness || rng() < 0.35)) witness = member;
    }
    if (hit) say(hit, randomPick(NEAR_MISS_LINES, rng), "loss", SHOUT);
    if (witness && rng() < 0.8)
      say(witness, randomPick(GUNFIRE_PANIC_LINES, rng), "neutral", { force: true });
  }

  #alarmPitBoss(shooter: FloorPoint, isHit: boolean): void {
    const { crowd, clock, say } = this.#options;
    const hears =
      !insideClub(shooter) && floorDistance(shooter, crowd.pitBoss.group.position) <= EARSHOT.pitBoss;
    // A near miss reaches the pit boss wherever it was fired; a mere bang has to come from outside
    // the club and within 15.
    if (!isHit && !hears) return;
    crowd.pitBoss.spook(isHit ? 4 : 2.5);
    // Taking the larger value keeps a distant shot from cutting short a stronger hop still under
    // way.
    crowd.hall.pelkoHop = Math.max(crowd.hall.pelkoHop, isHit ? 1 : 0.5);
    // The pause silences only shots that miss him. Being shot at always gets its line, and that
    // line starts the pause anew.
    if (!isHit && clock.time < this.#pitBossLineAt) return;
    this.#pitBossLineAt = clock.time + PIT_BOSS_PAUSE_S;
    say("captain", isHit ? PIT_BOSS_SHOT_AT_LINE : randomPick(PIT_BOSS_GUN_LINES, this.#rng), "gold", SHOUT);
  }
}

/**
 * Finds the nearest member within `width` of the ray. Each hit shortens the reach for the rest, so
 * after one at 5 a member at 3 still replaces it, while one at 6 is out of range. Returns
 * undefined when nobody is close enough.
 */
function firstOnRay(crew: readonly Bystander[], { origin, direction }: Aim, reach: number, width: number) {
  let first: { member: Bystander; t: number } | undefined;
  for (const member of crew) {
    const hit = rayPointHit(origin, direction, member.x, member.z, first?.t ?? reach);
    if (hit && hit.off <= width) first = { member, t: hit.t };
  }
  return first;
}
