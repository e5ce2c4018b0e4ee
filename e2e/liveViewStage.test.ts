/*
 * Follows the 3D picture through the loss and return of its WebGL 2 context, and then away from
 * its page. A wrapped getContext catches the context that the app creates, and the lit share of
 * the picture tells whether anything is drawn.
 */
import { expect } from "vitest";
import { litShare } from "./harness/litShare";
import { passOnboarding } from "./harness/passOnboarding";
import { test } from "./harness/test";

const SLOW = { timeout: 120_000, interval: 250 };

/** Without the room that its metal and walls mirror, the casino stays at 0.15. */
const LIT_SHARE = 0.18;

// Without the probe: these frames are really rendered, and copied only once they are done.
test("the picture shows, is wiped while its 3D context is lost, returns with it, and is released on leaving", async ({
  start,
  open,
}) => {
  const page = await open(await start({ scenario: { seed: 7, rhythm: false } }));
  await passOnboarding(page);
  const driver = await page.evaluateHandle(() => {
    const driver: { gl?: WebGL2RenderingContext; loss?: WEBGL_lose_context | null } = {};
    const { getContext } = HTMLCanvasElement.prototype;
    // Has to be in place before the Agent Hub opens, or the context would be created unseen.
    Reflect.set(HTMLCanvasElement.prototype, "getContext", function (this: unknown, ...args: unknown[]) {
      const context: unknown = Reflect.apply(getContext, this, args);
      if (context instanceof WebGL2RenderingContext) {
        driver.gl = context;
        // Fetched while the context is alive, because a lost one returns null for its extensions.
        driver.loss = context.getExtension("WEBGL_lose_context");
      }
      return context;
    });
    return driver;
  });
  await page.getByRole("button", { name: "Agent Hub", exact: true }).click();
  await expect.poll(() => litShare(page), SLOW).toBeGreaterThan(LIT_SHARE);

  await driver.evaluate(({ loss }) => loss?.loseContext());
  await expect.poll(() => litShare(page), SLOW).toBeLessThan(0.1);

  await driver.evaluate(({ loss }) => loss?.restoreContext());
  await expect.poll(() => litShare(page), SLOW).toBeGreaterThan(LIT_SHARE);

  await page.getByRole("button", { name: "Dashboard", exact: true }).click();
  // The driver still holds the context after the page is left. Had none been caught, this would be
  // undefined and fail.
  await expect.poll(() => driver.evaluate(({ gl }) => gl?.isContextLost()), SLOW).toBe(true);
});
