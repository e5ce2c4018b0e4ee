import type { ActivityEvent, ActivityRecord } from "./activityEvents";
import { RingBuffer } from "./ringBuffer";

const GENERAL_CAPACITY = 200;
const AGENT_CALL_CAPACITY = 120;

type Subscriber = (record: ActivityRecord) => void;

/** Publishes what agents do, and keeps the newest records for late subscribers. */
export class ActivityBus {
  readonly #general: RingBuffer<ActivityRecord>;
  /** A buffer of its own, so that a burst of tool calls never pushes messages out, nor the reverse. */
  readonly #agentCalls: RingBuffer<ActivityRecord>;
  readonly #subscribers = new Set<Subscriber>();
  #lastSeq = 0;

  constructor(generalCapacity = GENERAL_CAPACITY, agentCallCapacity = AGENT_CALL_CAPACITY) {
    this.#general = new RingBuffer(generalCapacity);
    this.#agentCalls = new RingBuffer(agentCallCapacity);
  }

  get size(): number {
    return this.#general.count + this.#agentCalls.count;
  }

  publish(ev: ActivityEvent, at = Date.now()): ActivityRecord {
    this.#lastSeq += 1;
    const record = { seq: this.#lastSeq, at, ev };
    const ring = ev.kind === "agentCall" ? this.#agentCalls : this.#general;
    ring.push(record);
    for (const subscriber of [...this.#subscribers]) {
      try {
        subscriber(record);
      } catch {
        // One listener's fault must not cost the others the record.
      }
    }
    return record;
  }

  subscribe(subscriber: Subscriber): () => void {
    this.#subscribers.add(subscriber);
    return () => void this.#subscribers.delete(subscriber);
  }

  /** What happened in the last `windowMs` before `now`, in the order in which it was published. */
  recent(windowMs: number, now = Date.now()): ActivityRecord[] {
    const records: ActivityRecord[] = [];
    const take = (record: ActivityRecord) => {
      if (record.at <= now && now - record.at <= windowMs) records.push(record);
    };
    this.#general.each(take);
    this.#agentCalls.each(take);
    return records.sort((a, b) => a.seq - b.seq);
  }

  clear(): void {
    this.#general.clear();
    this.#agentCalls.clear();
  }
}

/** The page's only one; a reload starts it empty. */
export const activityBus = new ActivityBus();
