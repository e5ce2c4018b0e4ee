// @vitest-environment happy-dom
import { EventEmitter } from "node:events";
import { expect, test } from "vitest";
import { askEarly } from "./askEarly";
import { buildBridge, type HostChannel } from "./buildBridge";

/** A host that answers with the number of times it was asked that question. */
function connect() {
  const asked: string[] = [];
  const host = Object.assign(new EventEmitter(), {
    async invoke(channel: string) {
      asked.push(channel);
      if (channel === "app:version") throw new Error("refused");
      // Counts by channel alone, so the same question with other arguments still raises the
      // number.
      return asked.filter((other) => other === channel).length;
    },
    send() {},
  });
  const channel = host as unknown as HostChannel;
  return { host, tavrek: buildBridge(channel, askEarly(channel)) };
}

// The early request for the account is the first that the host counts, so 1 can only be the early
// answer. It is handed out once, and the second call makes 2. Where the event discards it, both
// calls reach the host and get 2 and 3.
test.each([
  ["at once", () => {}, [1, 2]],
  ["after the window was shown", (host: EventEmitter) => host.emit("window:visibility"), [1, 2]],
  ["after a push", (host: EventEmitter) => host.emit("data:account"), [2, 3]],
  ["once the pages run", () => dispatchEvent(new Event("DOMContentLoaded")), [2, 3]],
])("a page that asks %s gets the right one of the answers", async (_when, happen, answers) => {
  const { host, tavrek } = connect();
  happen(host);
  expect([await tavrek.data.account(), await tavrek.data.account()]).toEqual(answers);
});

test("only the same question has an early answer, and a refusal reaches who asks", async () => {
  const { tavrek } = connect();
  // An early request on this channel has already counted as 1. Its arguments differ, so this call
  // goes to the host and gets 2.
  expect(await tavrek.data.positions({ limit: 1 })).toBe(2);
  await expect(tavrek.app.version()).rejects.toThrow("refused");
});
