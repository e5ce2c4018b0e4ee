/*
 * Shows events to a RaceDirector and checks two results: which of them cue the camera, and what
 * the feed says about money. The effects and the feed are real, so fireworks last their true time
 * and lines are worded as on the screen.
 */
import { expect, test, vi } from "vitest";
import type { BotPosition } from "#model/engine/ledger";
import { SessionHud } from "../kit/hud/SessionHud";
import { SceneClock } from "../kit/SceneClock";
import { makePosition } from "../kit/testing/fixtures";
import { RaceEffects } from "./effects/RaceEffects";
import { RaceDirector } from "./RaceDirector";
import { positionEntry, Racer } from "./rules/Racer";

function startDirector() {
  const course = { flash: 0, pulseWins: () => {} };
  const effects = new RaceEffects(course);
  const cue = vi.fn();
  const hud = new SessionHud({ paydayEmoji: "🏆" });
  const overlays = { floats: { add: vi.fn() } };
  const parts = { clock: new SceneClock(), world: { course, effects }, camera: { cue }, hud, overlays };
  // The parts hold just what these events touch, and the cast hides the rest. A leave event, which
  // reads camera.modes, would throw here.
  const director = new RaceDirector(parts as unknown as ConstructorParameters<typeof RaceDirector>[0]);
  return { director, effects, cue, hud };
}

test("no finale takes the tour from a payday while its fireworks last", () => {
  const { director, effects, cue } = startDirector();
  const sprint = { kind: "sprint", racer: new Racer(positionEntry(makePosition(1)), 0), seconds: 2 } as const;

  director.payday({ kind: "settlement", amountUsd: 60, label: "Lakers win" });
  // The count stays at 1, which is the payday's own cue.
  director.show(sprint);
  expect(cue).toHaveBeenCalledTimes(1);
  // Three seconds outlast the fireworks, so the same sprint now gets its cue.
  effects.update(3);
  director.show(sprint);
  expect(cue).toHaveBeenCalledTimes(2);
});

test.each<["photoFinish" | "pullUp", Partial<BotPosition>, string]>([
  ["photoFinish", { outcomeCorrect: 1, pnlUsd: 9 }, "win: 🏁 first past the wire +$9.00 · Market 1"],
  ["photoFinish", { outcomeCorrect: 1, pnlUsd: -0.2 }, "loss: 🏁 first past the wire −$0.20 · Market 1"],
  ["photoFinish", { outcomeCorrect: 1, pnlUsd: null }, "win: 🏁 first past the wire WIN · Market 1"],
  ["pullUp", { outcomeCorrect: 0, pnlUsd: -18 }, "loss: 🐴 pulled up −$18.00 · Market 1"],
  ["pullUp", { outcomeCorrect: 0, pnlUsd: 3 }, "win: 🐴 pulled up +$3.00 · Market 1"],
  ["pullUp", { status: "dry_run", pnlUsd: -18 }, "loss: 🐴 pulled up −$18.00 (paper) · Market 1"],
])("a %s of %o shows what was really made or lost", (kind, fields, line) => {
  const { director, hud } = startDirector();
  const position = makePosition(1, { resolved: true, outcomeCorrect: 0, ...fields });
  const racer = new Racer(positionEntry(position), 0);
  // Without a settled result the director returns early and the feed stays empty.
  racer.settle(position, 0);
  director.show({ kind, racer });
  // The whole feed is compared, so a second line would fail too.
  expect(hud.feed.map(({ text, tone }) => `${tone}: ${text}`)).toEqual([line]);
});
