/*
 * Checks how activity records are kept, delivered and replayed. The bus numbers and stores what is
 * published and tells its listeners, publishActivity feeds it, and the replay schedule turns
 * stored records into timed steps.
 */
import { expect, it, vi } from "vitest";
import { ActivityBus } from "./activityBus";
import type { ActivityRecord, AgentCallEvent, AgentMessageEvent } from "./activityEvents";
import { activityReplaySchedule } from "./activityReplaySchedule";
import { publishActivity } from "./publishActivity";

const call = { kind: "agentCall" } as AgentCallEvent;
const message = { kind: "agent" } as AgentMessageEvent;

it("keeps messages however many tool calls come, all in the order in which they happened", () => {
  const bus = new ActivityBus();
  bus.publish(call, 0);
  bus.publish(message, 0);
  for (let count = 0; count < 120; count++) bus.publish(call, 0);
  // Of 122 records only the first call is dropped: 120 calls and the message remain, numbered 2 to
  // 122.
  expect(bus.size).toBe(121);
  expect(bus.recent(1000, 0).map(({ seq }) => seq)).toEqual(Array.from({ length: 121 }, (_, i) => i + 2));

  bus.clear();
  expect(bus.size).toBe(0);
  // Clearing empties the store but doesn't restart the numbering.
  expect(bus.publish(call).seq).toBe(123);
});

it("tells only of what lies within the window", () => {
  const bus = new ActivityBus();
  // With a window of 100 ending at 200, both edges count: 99 is too old and 201 lies after the
  // end.
  for (const at of [99, 100, 200, 201]) bus.publish(message, at);
  expect(bus.recent(100, 200).map(({ at }) => at)).toEqual([100, 200]);
});

it("reaches every listener, even after one fails, and new ones only from the next record on", () => {
  const bus = new ActivityBus();
  const late = vi.fn();
  const leave = bus.subscribe(() => {
    leave();
    bus.subscribe(late);
    throw new Error("broken view");
  });
  const other = vi.fn();
  bus.subscribe(other);
  publishActivity(message, bus);
  publishActivity(() => message, bus);
  publishActivity(null, bus);
  publishActivity(() => {
    throw new Error("malformed");
  }, bus);
  // The late listener misses the record during which it joined. Null and a builder that throws
  // publish nothing.
  expect([late.mock.calls.length, other.mock.calls.length]).toEqual([1, 2]);
});

it("replays the newest twelve at an even beat", () => {
  // Newest first, with a jump in time before the last two, which must not disturb the beat.
  const records = Array.from(
    { length: 20 },
    (_, i) => ({ seq: 20 - i, at: i < 2 ? 50 : 1 }) as ActivityRecord,
  );
  const schedule = activityReplaySchedule(records);
  expect(schedule).toHaveLength(12);
  expect(schedule.slice(0, 2).map(({ rec, delayMs }) => [rec.seq, delayMs])).toEqual([
    [9, 600],
    [10, 2000],
  ]);
  expect(schedule.slice(-2).map(({ rec }) => rec.seq)).toEqual([19, 20]);
  // Twelve steps, 1400 apart from 600 on: 600 + 11 × 1400 = 16,000.
  expect(schedule.at(-1)?.delayMs).toBe(16_000);
});
