/*
 * Records a trailer in the page and checks what it paints, what it saves and what it leaves
 * behind. The test replaces the page's clock and moves the film to chosen seconds, reading the
 * painted texts at each. The clock must be taken over before recording starts, because the
 * recorder is wrapped at the same time to count its bytes.
 */
import { readFileSync } from "node:fs";
import { join } from "node:path";
import type { Page } from "playwright-core";
import { expect } from "vitest";
import { prepareLiveView } from "./harness/liveView";
import { test } from "./harness/liveViewTest";

const SLOW = { timeout: 60_000 };

/** A second of the short film at which a view's card shows, and what only that view paints. */
const cards = [
  [3, "Your AI agents, at work", "AGENT HUB · CASINO"],
  [11, "Each one at its own desk", "PENTHOUSE · "],
  [21.5, "Scored against the market", "HIGH STAKES · "],
  [28.5, "Every trade, a race to settlement", "RACE TRACK · "],
] as const;

/** Stops the film's clock, since a busy machine would miss the cards. `showAt` answers with what a frame has painted. */
function takeOverFilm(page: Page) {
  return page.evaluateHandle(() => {
    const startMs = performance.now();
    let filmMs = 0;
    // Film time moves only through showAt: second 21.5 sets the clock 21,500 ms after the moment
    // of the takeover.
    performance.now = () => startMs + filmMs;
    window.stageProbe.isHeld = true;
    const film = {
      recordedBytes: 0,
      showAt(seconds: number) {
        filmMs = seconds * 1000;
        window.stageProbe.advance(0.05);
        return window.stageProbe.texts.map(({ text }) => text).join(" ");
      },
    };
    const { start } = MediaRecorder.prototype;
    // Adds a listener before the real start runs, so that the size of each recorded chunk is
    // counted from the first one on.
    MediaRecorder.prototype.start = function (chunkMs) {
      this.addEventListener("dataavailable", ({ data }) => {
        film.recordedBytes += data.size;
      });
      start.call(this, chunkMs);
    };
    return film;
  });
}

test("a trailer films every view, is saved, and leaves the chosen view as it was", async ({ app, page }) => {
  await prepareLiveView(page, { view: "poker" });
  await page.getByRole("button", { name: "Agent Hub", exact: true }).click();
  await page.getByRole("button", { name: "Trailer" }).click();
  const player = page.getByRole("dialog", { name: "Agent Hub trailer" });
  await player.getByRole("button", { name: "16:9" }).click();
  const film = await takeOverFilm(page);
  const showAt = (seconds: number) => film.evaluate((film, seconds) => film.showAt(seconds), seconds);
  await player.getByRole("button", { name: "Roll and record" }).click();

  await expect.poll(() => showAt(1), SLOW).toContain("(Simulated) AI agents that trade Polymarket");
  for (const [seconds, title, brand] of cards) {
    // Polling waits for text that only this view paints. The title is checked after that, when the
    // view is known to be up.
    await expect.poll(() => showAt(seconds), SLOW).toContain(brand);
    expect(await showAt(seconds)).toContain(title);
  }
  expect(await showAt(34)).toContain("Live on Polymarket");
  // Chunks arrive on their own time, so the same second is shown again until some data has come
  // in.
  await expect
    .poll(() => showAt(37).then(() => film.evaluate((film) => film.recordedBytes)), SLOW)
    .toBeGreaterThan(0);
  await showAt(39);

  const path = join(app.home, "take");
  const dialog = page.getByRole("dialog", { name: "Save the trailer" });
  expect(await dialog.getByLabel("File").inputValue(SLOW)).toMatch(/tavrek-wendrel-trailer-30s\.(mp4|webm)$/);
  await dialog.getByLabel("File").fill(path);
  await dialog.getByRole("button", { name: "OK" }).click();
  await player.getByText(`Saved ${path}`).waitFor();
  // An MP4 file names "ftyp" near its start and a WebM file "webm". Latin-1 turns each byte into
  // one character, so binary data can be searched as text.
  expect(readFileSync(path).subarray(0, 64).toString("latin1")).toMatch(/ftyp|webm/);

  await page.keyboard.press("Escape");
  await page.getByRole("tab", { name: "High Stakes", selected: true }).waitFor();
  // The film went through the other views too, but the stored choice must still be the one set at
  // the start.
  expect(await page.evaluate(() => localStorage.getItem("tavrek.agentHub.view"))).toBe("poker");
});
