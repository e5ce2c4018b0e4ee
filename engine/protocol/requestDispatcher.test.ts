/*
 * Checks that requests dispatched together are all answered in a single turn.
 */
import { setImmediate } from "node:timers/promises";
import { expect, test } from "vitest";
import { createRequestDispatcher } from "./requestDispatcher";

test("requests that came together wait for a busy engine only once", async () => {
  const done: string[] = [];
  const { dispatch } = createRequestDispatcher({
    scenario: { current: () => ({}), logRequest() {} },
    call: async ({ id }) => done.push(id),
    reply() {},
    report: expect.fail,
  });
  for (const id of ["a", "b", "c"]) dispatch(JSON.stringify({ type: "rpc", id, method: "account" }));
  await setImmediate();
  // Stands for work that waits behind the turn. Were each request to take its own turn, this would
  // land between them.
  done.push("other work");
  await setImmediate();
  expect(done).toEqual(["a", "b", "c", "other work"]);
});
