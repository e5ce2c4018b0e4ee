/*
 * Plays a visitor who talks, shoots, smokes and drinks in the hall, steered by keys and watched
 * through the texts of the picture. The number given to press is the time that passes, in seconds.
 * Poses are compared by floor distance to tell standing still from walking.
 */
import type { Page } from "playwright-core";
import { expect } from "vitest";
import { floorDistance } from "#views/casino/plan/floorPoint";
import { HALL_ANCHORS } from "#views/casino/plan/furniture";
import { PIT_BOSS_SHOT_AT_LINE } from "#views/casino/talk/reactionLines";
import { type CasinoDriver, openCasino } from "./harness/casino";
import { test } from "./harness/liveViewTest";

const { podium } = HALL_ANCHORS;
const TALK_PROMPT = "Talk to Pit Boss Pelko";

async function talkToPitBoss(casino: CasinoDriver, page: Page): Promise<void> {
  await casino.walkTo({ x: podium.x - 2, z: podium.z });
  // Two units from the podium is near enough for the prompt, which appears once the visitor looks
  // at it.
  expect(await casino.face(podium)).toContain(TALK_PROMPT);
  await casino.press("e", 2);
  await casino.press("Space");
  await casino.clickText("Does the house always win?");
  await casino.advanceUntil(/None of these strategies has a proven edge/);
  await page.keyboard.press("Escape");
  // The prompt returning is the sign that the conversation has closed.
  expect(await casino.advance()).toContain(TALK_PROMPT);

  await casino.press("e", 2);
  // The second talk goes by keys alone, with no click on a line.
  for (const key of ["Enter", "4", "e"]) await casino.press(key);
  expect(await casino.press("e")).toContain(TALK_PROMPT);
}

test("a visitor talks to the pit boss, shoots at him, smokes, drinks too much and wakes by the door", async ({
  start,
  open,
}) => {
  const page = await open(await start({ scenario: { seed: 7, rhythm: false } }));
  const casino = await openCasino(page);
  await casino.walkIn();
  // Remembered as the place where the visitor has to wake up later.
  const door = await casino.pose();
  await talkToPitBoss(casino, page);

  expect(await casino.press("5", 0.5)).toContain("REVOLVER");
  expect(await casino.press("f", 0.3)).toContain(PIT_BOSS_SHOT_AT_LINE);
  expect(await casino.press("2", 0.5)).toContain("CIGARETTE");
  await casino.press("f", 1);
  expect(await casino.press("q", 0.5)).toContain("BEER");
  expect(await casino.press("f", 5)).toContain("TIPSY");

  await casino.press("4", 0.5);
  await casino.press("f", 11.5);
  const before = await casino.pose();
  await casino.press("s", 0.3);
  // Pressing a walking key has no effect any more; 0.05 leaves room for small drift, while the
  // real steps at the end must exceed 0.5.
  expect(floorDistance(await casino.pose(), before)).toBeLessThan(0.05);
  expect(await casino.advanceUntil("You blacked out")).toEqual(
    expect.arrayContaining(["PAWS", "1,000 chips"]),
  );
  await casino.advance(2);
  expect(floorDistance(await casino.pose(), door)).toBeLessThan(0.05);
  await casino.press("w", 0.5);
  expect(floorDistance(await casino.pose(), door)).toBeGreaterThan(0.5);
});
