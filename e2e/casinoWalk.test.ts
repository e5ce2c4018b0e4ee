/*
 * Plays visits to the casino with real clicks and key presses, and judges them by the camera's
 * pose, by the texts the driver returns and by the page's own buttons. In each test an application
 * is started from the same scenario, a page is opened in it, and the casino is opened in that
 * page. Steps build on one another: where the visitor stands, which slot is chosen and how many
 * chips are left carry over from line to line, so a step can't be moved or dropped alone.
 */
import { expect } from "vitest";
import { CASINO_WALK_SPACE } from "#views/casino/plan/casinoWalkSpace";
import { CLUB_BOUNCER, CLUB_STAGE } from "#views/casino/plan/clubLayout";
import { floorDistance } from "#views/casino/plan/floorPoint";
import { HALL_ANCHORS } from "#views/casino/plan/furniture";
import { ROOM_BY_ID } from "#views/casino/plan/rooms";
import { CLUB_PERSONAS } from "#views/casino/talk/clubPersonas";
import {
  BOUNCER_GUN_LINES,
  BOUNCER_STAGE_LINES,
  PIT_BOSS_SHOT_AT_LINE,
} from "#views/casino/talk/reactionLines";
import { openCasino } from "./harness/casino";
import { button, isPressed } from "./harness/controls";
import { test } from "./harness/liveViewTest";

/** Without a past, whose figures may be the same as what the hotbar shows. */
const scenario = { seed: 7, rhythm: false, pastDays: 0 };
/**
 * Looked up in lists of texts, where a match must be a whole entry. The same goes for HOTBAR, so a
 * text such as "16" or "6 chips" doesn't pass for the slot's number.
 */
const TALK_MENU = "1-9 OR CLICK · ESC OR MOVE TO LEAVE";
/** The number on its last slot. */
const HOTBAR = "6";

/**
 * For places where one of several lines may be spoken: a single line that stands as a whole entry
 * in the texts is enough.
 */
const hasAny = (texts: string[], lines: readonly string[]) => lines.some((line) => texts.includes(line));

test("the casino opens first; its camera follows a clicked room and tours, until a walk takes over", async ({
  start,
  open,
}) => {
  const page = await open(await start({ scenario }));
  const casino = await openCasino(page);
  const following = button(page, /^Back · following /);
  await casino.advance(0.5);
  // Taken before the click, as the point from which the camera's later move is measured.
  const overview = await casino.pose();

  const { cx, cz } = ROOM_BY_ID.backtest;
  await casino.clickAt({ x: cx, y: 0, z: cz });
  // The button belongs to the page and not to the drawn scene, so its text is polled until it has
  // caught up.
  await expect.poll(() => following.textContent()).toContain("following slots");
  await casino.advance(2);
  expect(floorDistance(await casino.pose(), overview)).toBeGreaterThan(8);
  await casino.press("Escape", 2);
  await following.waitFor({ state: "detached" });

  await button(page, "Tour").click();
  await casino.advance(4);
  // A tour shows the same Back button as a clicked room. Walking in must therefore clear both that
  // button and the pressed state of Tour.
  await following.waitFor();
  await casino.walkIn();
  await following.waitFor({ state: "detached" });
  expect(await isPressed(page, "Tour")).toBe(false);

  // The other direction: a tour started during a walk ends the walk, and the hotbar goes with it.
  await button(page, "Tour").click();
  await expect.poll(() => isPressed(page, "Walk")).toBe(false);
  expect(await casino.advance()).not.toContain(HOTBAR);
});

test("a visitor talks to the bouncer, is ordered off the stage, drinks at the bar and walks out", async ({
  start,
  open,
}) => {
  const page = await open(await start({ scenario }));
  const casino = await openCasino(page);
  await casino.walkIn();

  await casino.walkTo({ x: 0.5, z: 11.6 });
  const inClub = await casino.face(CLUB_BOUNCER);
  expect(inClub).toContain("Talk to Knuckles Malone");
  // Inside the club, the signs of the hall's tables must not be among the texts.
  expect(inClub.filter((text) => /ROULETTE|BLACKJACK/.test(text))).toEqual([]);
  const question = CLUB_PERSONAS.bouncer.topics[0]?.ask ?? "";
  // The first press opens the talk, which hides the hotbar, and the menu of questions is expected
  // only after the second one.
  expect(await casino.press("e", 3)).not.toContain(HOTBAR);
  expect(await casino.press("e")).toContain(TALK_MENU);
  await casino.clickText(question);
  expect(await casino.advance()).toContain("E SKIP");
  // Esc ends the talk and not yet the walk; a move key ends it and walks in one press.
  expect(await casino.press("Escape")).toContain(HOTBAR);
  expect(await casino.press("e")).toContain("KNUCKLES MALONE");
  // The pose within the talk. Were the move key only to close the talk, the distance from here
  // would stay near 0 and not exceed 0.8.
  const talking = await casino.pose();
  expect(await casino.press("s", 0.5)).toContain(HOTBAR);
  expect(floorDistance(await casino.pose(), talking)).toBeGreaterThan(0.8);

  await casino.walkTo({ x: CLUB_STAGE.x, z: 16.2 });
  await casino.face(CLUB_STAGE);
  // Space comes directly before the forward key, as the two together have to bring the visitor
  // onto the stage. The bouncer's line below is the proof that they did.
  await page.keyboard.press("Space");
  await casino.press("w", 0.9);
  expect(hasAny(await casino.face(CLUB_BOUNCER), BOUNCER_STAGE_LINES)).toBe(true);
  await casino.press("5", 0.5);
  expect(hasAny(await casino.press("f", 0.3), BOUNCER_GUN_LINES)).toBe(true);
  await casino.press("w", 0.9);

  await casino.takeSeat("bar0");
  await casino.press("6");
  await casino.press("Enter", 2.5);
  // The other walk still shows 1,000 chips in the same scenario, so the order at the bar has cost
  // 45.
  expect(await casino.press("Escape", 0.5)).toEqual(expect.arrayContaining(["955 chips", "THE VELVET TAIL"]));
  await casino.walkTo({ x: -12.6, z: 0 });
  expect(await casino.press("f", 9)).toContain("BUZZED");

  await casino.face({ x: -15, z: 0 });
  // Walking on in this direction leaves the casino: the chips vanish from the texts, and Walk is
  // no longer pressed.
  expect(await casino.press("w", 1.5)).not.toContain("955 chips");
  await expect.poll(() => isPressed(page, "Walk")).toBe(false);
  await casino.walkIn();
  const again = await casino.advance();
  // What was spent stays spent: a new walk begins with 955 chips and not with 1,000.
  expect(again).toEqual(expect.arrayContaining(["955 chips", "PAWS"]));
  expect(again).not.toContain("BUZZ");
});

test("smoking, shooting at the pit boss and drinking to a blackout cost nothing, and compile no shader", async ({
  start,
  open,
}) => {
  const page = await open(await start({ scenario }));
  const casino = await openCasino(page, { countsWork: true });
  const countShaders = () => page.evaluate(() => window.stageProbe.counts.linkedPrograms);
  await casino.walkIn();
  // Counted after walking in, so that only shader programs linked during the visit itself can
  // change the number.
  const shaders = await countShaders();
  // A probe that counts nothing would give 0 here and 0 at the end, and the last check would pass
  // without meaning.
  expect(shaders).toBeGreaterThan(0);

  expect(await casino.press("q", 0.5)).toContain("CIGARETTE");
  await casino.press("f", 1.5);
  const { podium } = HALL_ANCHORS;
  await casino.walkTo({ x: podium.x - 1.8, z: podium.z });
  await casino.press("5", 0.5);
  await casino.face(podium, -0.1);
  expect(await casino.press("f", 0.3)).toContain(PIT_BOSS_SHOT_AT_LINE);

  await casino.press("3", 0.5);
  expect(await casino.press("f", 6)).toContain("TIPSY");
  await casino.press("4", 0.5);
  // Held down by hand, because the key has to stay pressed while the time runs on to the blackout.
  // It is released only after that.
  await page.keyboard.down("f");
  const awake = await casino.advanceUntil("You blacked out", 0.5);
  await page.keyboard.up("f");
  // These are the texts that came with the blackout. The full 1,000 chips show that the drinks
  // were free.
  expect(awake).toEqual(expect.arrayContaining(["1,000 chips", "PAWS"]));
  await casino.advance(2);
  // The blackout puts the visitor back at the start of the walk. The forward key then has to work
  // again, which rules out a visitor who is stuck there.
  expect(floorDistance(await casino.pose(), CASINO_WALK_SPACE.start)).toBeLessThan(0.1);
  await casino.press("w", 0.5);
  expect(floorDistance(await casino.pose(), CASINO_WALK_SPACE.start)).toBeGreaterThan(0.5);
  // An equal count means that neither smoke, shot nor drunkenness needed a new program in the
  // middle of the walk.
  expect(await countShaders()).toBe(shaders);
});
