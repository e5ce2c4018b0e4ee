/*
 * Drives an Office with a fixed clock and a real ActivityBus, and checks which calls get booked on
 * the desk "a0", which are acted out through onCall, and which messages stay as approvals. Until
 * configure() hands in a config with that agent, there is no desk to book on. Tests that book a
 * call therefore run it first or check what was held back.
 */
import { expect, test, vi } from "vitest";
import { ActivityBus } from "#ui/shell/activity/activityBus";
import type { AgentMessageEvent } from "#ui/shell/activity/activityEvents";
import { makeSnapshot } from "../../kit/testing/fixtures";
import { makeAgent, makeCall, makeCallEvent, makeConfig, NOW } from "../testing/fixtures";
import { Office } from "./Office";

const HOUR_MS = 3_600_000;

function openOffice() {
  const [bus, onCall] = [new ActivityBus(), vi.fn()];
  const office = new Office({ bus, now: () => NOW, onChange: () => {}, onCall });
  const configure = () => office.ingest(makeSnapshot({ config: makeConfig([makeAgent("a0")]) }));
  return { office, bus, onCall, configure };
}

test("the first configuration books the last six hours and what has waited, and acts out none of it", () => {
  const { office, bus, onCall, configure } = openOffice();
  // Seven hours is past the six-hour window, so this call must never reach the book.
  bus.publish(makeCallEvent(), NOW - 7 * HOUR_MS);
  const seeded = bus.publish(makeCallEvent(), NOW - 5 * HOUR_MS);
  office.ingest(makeSnapshot());
  office.activity({ ...makeCall(), seq: 99 }, false);
  expect(office.book.list()).toEqual([]);

  configure();
  office.activity(seeded, false);
  // The two are the five-hour-old call and the one with seq 99 that waited; handing in the seeded
  // record again must not make it three.
  expect(office.book.get("a0")?.ok).toBe(2);
  expect(onCall).not.toHaveBeenCalled();
});

// The age limit holds for replays alone and is exclusive: 19,999 ms still counts as news, 20,000
// ms doesn't.
test.each([
  [false, 60_000, 1],
  [true, 19_999, 1],
  [true, 20_000, 0],
])("a call (replayed: %s) of %i ms ago is booked, and acted out %i times", (isReplayed, age, times) => {
  const { office, onCall, configure } = openOffice();
  configure();
  office.activity(makeCall({}, NOW - age), isReplayed);
  expect(office.book.get("a0")?.ok).toBe(1);
  expect(onCall).toHaveBeenCalledTimes(times);
});

test("of the agents' messages, the newest twelve about approvals are kept", () => {
  const { office } = openOffice();
  const send = (message: string, fields: Partial<AgentMessageEvent>) =>
    office.activity(
      {
        seq: 1,
        at: NOW,
        ev: { kind: "agent", mode: "live", message, approvalId: null, decision: null, ...fields },
      },
      false,
    );
  for (let approvalId = 0; approvalId < 12; approvalId++) send("waits", { approvalId });
  send("decided", { decision: "rejected" });
  send("filled", {});
  // The decision pushes out the oldest of twelve questions, and "filled", with neither an id nor a
  // decision, is never kept.
  expect(office.approvals.map(({ text }) => text)).toEqual(["decided", ...Array(11).fill("waits")]);
});
