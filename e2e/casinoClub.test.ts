/*
 * Listens in on the music of the casino by catching its media players, and compares their state
 * with the credit line shown in the picture. The hall and the club have a player each, and the two
 * credit patterns share no title, so a line tells which room is heard.
 */
import type { Page } from "playwright-core";
import { expect } from "vitest";
import { CLUB_DOOR, CLUB_STAGE } from "#views/casino/plan/clubLayout";
import { openCasino } from "./harness/casino";
import { test } from "./harness/liveViewTest";

declare global {
  interface Window {
    /** The hall's, then the club's. */
    musicPlayers: HTMLMediaElement[];
  }
}

const HALL_CREDIT = /^“(Lobby Time|Bossa Antigua|Backbay Lounge)” .* · CC BY 4\.0$/;
const CLUB_CREDIT = /^“(Smooth Lovin|Bass Walker)” .* · CC BY 4\.0$/;

/** The players are not in the document, so they are caught as they join the audio graph. */
async function enterCasino(page: Page) {
  // An init script runs on each load before the page's own scripts, so the patch is in place in
  // time and the list starts empty again.
  await page.addInitScript(() => {
    const { createMediaElementSource } = AudioContext.prototype;
    window.musicPlayers = [];
    AudioContext.prototype.createMediaElementSource = function (player) {
      window.musicPlayers.push(player);
      // The original method needs its audio context as this, and its node must be returned for the
      // sound to be connected.
      return createMediaElementSource.call(this, player);
    };
  });
  return openCasino(page);
}

function playerStates(page: Page): Promise<string[]> {
  return page.evaluate(() =>
    window.musicPlayers.map(({ error, paused, currentTime }) => {
      if (error) return "failed";
      // A player that was told to play but hasn't moved yet still counts as silent.
      return paused || currentTime === 0 ? "silent" : "playing";
    }),
  );
}

test("the music follows the user into the club, and stays off once it is switched off", async ({ page }) => {
  const casino = await enterCasino(page);
  await casino.advanceUntil(HALL_CREDIT);
  await expect.poll(() => playerStates(page)).toEqual(["playing", "silent"]);

  await casino.walkIn();
  await casino.walkTo({ x: CLUB_DOOR.x, z: CLUB_DOOR.z + 3 });
  await casino.face(CLUB_STAGE);
  await casino.advanceUntil(CLUB_CREDIT);
  // The hall's player goes on running in the club, so the credit is what shows the change of room.
  await expect.poll(() => playerStates(page)).toEqual(["playing", "playing"]);

  await casino.press("m");
  expect(await casino.advance()).not.toContainEqual(expect.stringMatching(CLUB_CREDIT));
  expect(await playerStates(page)).toEqual(["silent", "silent"]);

  await (await openCasino(page)).advance(1);
  // Nothing was caught after the new load: with the music off, no player even joins the audio
  // graph.
  expect(await playerStates(page)).toEqual([]);
});

test("missing music is silence and nothing else", async ({ page }) => {
  // Must be set before the casino opens, or the files could load first.
  await page.route("**/*.ogg", (route) => route.fulfill({ status: 404 }));
  const casino = await enterCasino(page);
  await expect.poll(() => playerStates(page)).toEqual(["failed", "failed"]);
  const texts = await casino.advance(1);
  expect(texts).toContain("SESSION P&L");
  expect(texts).not.toContainEqual(expect.stringMatching(HALL_CREDIT));
});
