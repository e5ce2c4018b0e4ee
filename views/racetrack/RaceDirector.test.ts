import { expect, test, vi } from "vitest";
import { SessionHud } from "../kit/hud/SessionHud";
import { SceneClock } from "../kit/SceneClock";
import { makePosition } from "../kit/testing/fixtures";
import { RaceEffects } from "./effects/RaceEffects";
import { RaceDirector } from "./RaceDirector";
import { positionEntry, Racer } from "./rules/Racer";

test("no finale takes the tour from a payday while its fireworks last", () => {
  const course = { flash: 0, pulseWins: () => {} };
  const effects = new RaceEffects(course);
  const cue = vi.fn();
  const hud = new SessionHud({ paydayEmoji: "🏆" });
  const parts = { clock: new SceneClock(), world: { course, effects }, camera: { cue }, hud };
  const director = new RaceDirector(parts as unknown as ConstructorParameters<typeof RaceDirector>[0]);
  const sprint = { kind: "sprint", racer: new Racer(positionEntry(makePosition(1)), 0), seconds: 2 } as const;

  director.payday({ kind: "settlement", amountUsd: 60, label: "Lakers win" });
  director.show(sprint);
  expect(cue).toHaveBeenCalledTimes(1);
  effects.update(3);
  director.show(sprint);
  expect(cue).toHaveBeenCalledTimes(2);
});
