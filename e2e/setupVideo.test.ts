/*
 * Opens the setup video from the onboarding wizard and then from the Guide page, and puts it
 * through the same trial both times. watchAndClose needs the dialog to be open already and leaves
 * it closed, so the next step can use the page.
 */
import type { Page } from "playwright-core";
import { expect } from "vitest";
import { passOnboarding } from "./harness/passOnboarding";
import { test } from "./harness/test";

test("the setup video lasts as long as its card says, and plays and seeks from wizard and Guide", async ({
  start,
  open,
}) => {
  const page = await open(await start({ scenario: { pastDays: 0, rhythm: false } }));

  await page.getByRole("button", { name: "Watch the 2:09 setup video" }).click();
  await watchAndClose(page);

  await passOnboarding(page);
  await page.getByRole("navigation").getByRole("button", { name: "Guide" }).click();
  await page.getByRole("button", { name: "Setup video", exact: true }).click();
  await watchAndClose(page);
});

async function watchAndClose(page: Page): Promise<void> {
  const video = page.getByRole("dialog", { name: "Setup video guide" }).locator("video");
  const readTime = () => video.evaluate((player: HTMLVideoElement) => player.currentTime);

  // Nobody presses play, so a growing time shows that the video starts by itself. It also means
  // that the length and size read next are known.
  await expect.poll(readTime).toBeGreaterThan(0);
  // The 2:09 on the button is 2 * 60 + 9 = 129 seconds, and the file has to match exactly.
  expect(
    await video.evaluate(({ duration, videoWidth, videoHeight }: HTMLVideoElement) => ({
      duration,
      shape: videoWidth / videoHeight,
    })),
  ).toEqual({ duration: 2 * 60 + 9, shape: 16 / 9 });

  // Seeks forward first and then back.
  for (const seconds of [100, 30]) {
    const landedAt = await video.evaluate(async (player: HTMLVideoElement, seconds) => {
      player.currentTime = seconds;
      await new Promise((resolve) => player.addEventListener("seeked", resolve, { once: true }));
      return player.currentTime;
    }, seconds);
    // A seek may land up to five seconds off. Playback is then measured from where it landed:
    // after 98.5 the time has to pass 98.7.
    expect(Math.abs(landedAt - seconds)).toBeLessThan(5);
    await expect.poll(readTime).toBeGreaterThan(landedAt + 0.2);
  }

  await page.keyboard.press("Escape");
  await video.waitFor({ state: "detached" });
}
