/*
 * Calls each key of allMethods with empty parameters and accepts an answer or a worded error, but
 * no TypeError. World time moves on by MINUTE_MS before the first call, and all calls share one
 * world, so state left by earlier methods reaches later ones.
 */
import { expect, test } from "vitest";
import type { EngineMethod } from "#model/engine/protocol";
import { startTestWorld } from "../testing/startTestWorld";
import { MINUTE_MS } from "../world/time";
import { allMethods } from "./allMethods";

test("a request without parameters is answered or refused in words, never by accident", async () => {
  const { call, advance } = startTestWorld({ config: { enableTrading: true }, pastDays: 3 });
  advance(MINUTE_MS);
  for (const method of Object.keys(allMethods) as EngineMethod[]) {
    const answer = await Promise.resolve(call(method, {} as never)).catch((error: unknown) => error);
    // A refusal counts as a pass, so the search for bad figures is skipped.
    if (answer instanceof Error) {
      expect(answer, `${method}: ${answer.stack}`).not.toBeInstanceOf(TypeError);
      continue;
    }
    expect(findBadNumber(answer), `${method} answers a figure that is no number`).toBeNull();
  }
});

/** JSON turns these into null, and pages then show "unknown" without a reason. */
function findBadNumber(value: unknown, path = "reply"): string | null {
  // NaN at reply.a.b gives "reply.a.b"; the first find ends the search.
  if (typeof value === "number") return Number.isFinite(value) ? null : path;
  if (typeof value !== "object" || value === null) return null;
  for (const [key, item] of Object.entries(value)) {
    const found = findBadNumber(item, `${path}.${key}`);
    if (found) return found;
  }
  return null;
}
