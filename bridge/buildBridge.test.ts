/*
 * Runs the bridge against an emitter that records what it is sent and can emit pushes, so no
 * Electron is needed. One test compares the bridge's groups and functions with the member table,
 * one pins down the exact message that a call produces, and the last follows two subscriptions to
 * the same push while one of them ends.
 */
import { EventEmitter } from "node:events";
import { expect, test, vi } from "vitest";
import { bridgeMembers } from "#model/bridge/bridgeMembers";
import { buildBridge, type HostChannel } from "./buildBridge";

function connect() {
  const sent: unknown[][] = [];
  const host = Object.assign(new EventEmitter(), {
    invoke: async (...message: unknown[]) => void sent.push(message),
    send: (...message: unknown[]) => void sent.push(message),
  });
  return { host, sent, tavrek: buildBridge(host as unknown as HostChannel) };
}

/**
 * Lets the table below name members by string and pass them arguments of any type.
 */
type Loose = Record<string, Record<string, (...args: unknown[]) => Promise<void>>>;

test("the bridge has every member of every group", () => {
  const membersOf = (bridge: object) =>
    Object.entries(bridge).map(([group, members]) => [group, Object.keys(members)]);
  expect(membersOf(connect().tavrek)).toEqual(membersOf(bridgeMembers));
});

// What a message has no place for is dropped, such as the click event given to `start`. Flags are
// narrowed as well: `{ deep: true }` and "yes" turn into false, while `true` stays true.
test.each([
  ["backend", "start", [{ type: "click" }], ["backend:start"]],
  [
    "profiles",
    "save",
    ["Calm", undefined, "engine", "extra"],
    ["profiles:save", "Calm", undefined, "engine"],
  ],
  ["data", "botRuns", [], ["data:botRuns", null, undefined]],
  ["terminal", "market", [], ["terminal:market", { conditionId: undefined }]],
  ["health", "check", [{ deep: true }], ["health:check", { deep: false }]],
  ["health", "check", [true], ["health:check", { deep: true }]],
  ["mcp", "decide", [7, "yes"], ["mcp:decide", { id: 7, approve: false }]],
  ["mcp", "decide", [7, true], ["mcp:decide", { id: 7, approve: true }]],
  ["app", "markOnboardingSeen", [], ["state:markOnboardingSeen"]],
  ["app", "isVisible", [], ["window:isVisible"]],
  ["window", "close", ["now"], ["window:close"]],
])("%s.%s(%j) sends %j", (group, member, args, message) => {
  const { tavrek, sent } = connect();
  (tavrek as unknown as Loose)[group]?.[member]?.(...args);
  // Strict equality tells `{ conditionId: undefined }` from `{}`. Nothing is awaited, because the
  // host records the message before the call returns.
  expect(sent).toStrictEqual([message]);
});

test("each subscription receives the payload alone until it is ended", () => {
  const { host, tavrek } = connect();
  const [first, second] = [vi.fn(), vi.fn()];
  const endFirst = tavrek.app.onVisibility(first);
  tavrek.window.onVisibility(second);
  host.emit("window:visibility", { sender: "host" }, true);
  endFirst();
  // Ending a subscription twice must leave the other one to this push alone.
  endFirst();
  host.emit("window:visibility", { sender: "host" }, false);
  expect(first.mock.calls).toEqual([[true]]);
  expect(second.mock.calls).toEqual([[true], [false]]);
});
