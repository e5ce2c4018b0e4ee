import type { Object3D, Vector3Like } from "three";
import type { RoomBeat } from "../../kit/beats/roomBeat";
import type { CrewRole } from "../../kit/crew/crewStyles";
import { type Rng, randomBetween, randomPick } from "../../kit/random";
import { SceneClock } from "../../kit/SceneClock";
import type { CrewWorker } from "../crew/CrewWorker";
import { act, type CrewStep, go, work } from "../crew/crewSteps";
import type { DirectorHost } from "./DirectorHost";

export interface SparkBurst {
  color: string;
  count: number;
  speed: number;
  lift: number;
  /** Metres above the point that it is shown at. */
  raise?: number;
}

/** The most beats that wait for one room. */
export const MAX_QUEUED_BEATS = 4;

const BEAT_BUBBLE_SEC = 3.4;

/** What the rooms' tasks share: the host, the clocks, chance, and the moves that several of them make. */
export class Staging {
  /** Ends with the view, and so does all that waits on it. */
  readonly clock = new SceneClock();
  readonly #rack: Object3D[] = [];
  readonly #outbox: Object3D[] = [];

  constructor(
    readonly host: DirectorHost,
    /** The wall clock, in milliseconds. */
    readonly now: () => number,
    readonly random: Rng,
  ) {}

  between(min: number, max: number): number {
    return randomBetween(min, max, this.random);
  }

  members(role: CrewRole): CrewWorker[] {
    return this.host.crew.filter((member) => member.role === role);
  }

  /** Busy or not. */
  anyMember(role: CrewRole): CrewWorker | undefined {
    return randomPick(this.members(role), this.random);
  }

  worker(role: CrewRole, isPreferred?: (member: CrewWorker) => boolean): CrewWorker | undefined {
    const free = this.host.crew.filter((member) => member.role === role && member.free);
    if (free.length === 0) return undefined;
    return (isPreferred && free.find(isPreferred)) ?? randomPick(free, this.random);
  }

  /** Takes the oldest entry together with a worker for it. Without a free one the queue waits untouched. */
  dispatch<Entry>(
    queue: Entry[],
    role: CrewRole,
    stepsFor: (entry: Entry, worker: CrewWorker) => CrewStep[],
    isPreferred?: (member: CrewWorker) => boolean,
  ): void {
    const worker = queue.length > 0 && this.worker(role, isPreferred);
    if (worker) worker.assign(stepsFor(queue.shift() as Entry, worker));
  }

  /** The beat's bubble, its line in the feed, and full heat for its room. */
  announce(who: CrewWorker | "captain", { room, text, log, tone }: RoomBeat, life = BEAT_BUBBLE_SEC): void {
    this.host.say(who, text, tone, { force: true, life });
    this.host.log(log, tone);
    this.host.activity(room, 1);
  }

  burst({ x, y, z }: Vector3Like, { color, count, speed, lift, raise = 0 }: SparkBurst): void {
    this.host.sparks.burst(x, y + raise, z, color, count, speed, lift);
  }

  /** Takes what the worker carries to the rail of the high-limit room. */
  toRack(worker: CrewWorker): CrewStep[] {
    const putDown = () => {
      this.#shelve(worker.drop(), this.#rack, this.host.floor.railSlots);
      this.host.activity("desk", 0.6);
    };
    return [go("desk.rack"), work("grab", 0.3), act(putDown)];
  }

  toOutbox(worker: CrewWorker): CrewStep[] {
    const putDown = () => this.#shelve(worker.drop(), this.#outbox, this.host.floor.shelfSlots);
    return [go("forge.outbox"), work("grab", 0.3), act(putDown)];
  }

  /** Lays the items on the slots, the first on the first. */
  place(items: readonly Object3D[], slots: readonly Vector3Like[]): void {
    for (const [index, item] of items.entries()) {
      item.position.copy(slots[index] ?? item.position);
      item.rotation.set(0, this.between(-0.3, 0.3), 0);
      this.host.root.add(item);
    }
  }

  #shelve(item: Object3D | null, shelf: Object3D[], slots: readonly Vector3Like[]): void {
    if (item) shelf.push(item);
    if (shelf.length > slots.length) shelf.shift()?.removeFromParent();
    this.place(shelf, slots);
  }
}

/** A pause between two things of one kind, in scene time. */
export class Cooldown {
  #overAt: number;
  readonly #clock: SceneClock;

  constructor(clock: SceneClock, firstSeconds = 0) {
    this.#clock = clock;
    this.#overAt = clock.time + firstSeconds;
  }

  get isOver(): boolean {
    return this.#clock.time >= this.#overAt;
  }

  start(seconds: number): void {
    this.#overAt = this.#clock.time + seconds;
  }
}
