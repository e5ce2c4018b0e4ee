import { setTimeout as delay } from "node:timers/promises";
import type { CDPSession, Page } from "playwright-core";
import { showPage } from "#e2e/harness/walkPages";
import { createWhaleSignal, watchCanvases } from "#e2e/harness/watchHud";
import type { Scenario } from "#engine/protocol/scenario";
import type { BenchResult } from "./benchResult";
import { openWindow } from "./openWindow";

/** Of a display with 60 Hz. */
const FRAME_MS = 1000 / 60;
const SAMPLE_FRAMES = 300;
const AFTER_LEAVING_MS = 3000;

/** Sixteen signals a second for a minute, which keeps the field full of particles. */
const signalStorm: Scenario["events"] = Array.from({ length: 120 }, (_, batch) => ({
  afterMs: batch * 500,
  name: "signal:batch",
  data: { signals: Array.from({ length: 8 }, (_, index) => createWhaleSignal(batch * 8 + index)) },
}));

/** What the Cockpit HUD's script costs in a storm of signals, and that it draws nothing once the page is left. */
export async function benchCockpit(): Promise<BenchResult[]> {
  const { app, page, close } = await openWindow("dashboard");
  try {
    await page.evaluate(() => window.tavrek.state.setUiMode("advanced"));
    await showPage(page, "Cockpit HUD");
    app.setScenario({ rhythm: false, events: signalStorm });
    await page
      .getByText(/^FRESH-\d{2}/)
      .first()
      .waitFor();

    const devTools = await page.context().newCDPSession(page);
    // Processor time, which other programs on the machine don't add to.
    await devTools.send("Performance.enable", { timeDomain: "threadTicks" });
    const scriptMsBefore = await readScriptMs(devTools);
    await waitForFrames(page, SAMPLE_FRAMES);
    const scriptMs = (await readScriptMs(devTools)) - scriptMsBefore;

    const takeTouches = await watchCanvases(page);
    await showPage(page, "Dashboard");
    await page.getByRole("heading", { level: 1, name: "Dashboard" }).waitFor();
    await takeTouches();
    await delay(AFTER_LEAVING_MS);

    return [
      {
        name: "Cockpit HUD: script",
        value: (scriptMs / SAMPLE_FRAMES / FRAME_MS) * 100,
        limit: 25,
        mustBe: "below",
        unit: "% of a frame",
      },
      {
        name: "Cockpit HUD: drawings after it is left",
        value: await takeTouches(),
        limit: 0,
        mustBe: "below",
      },
    ];
  } finally {
    await close();
  }
}

async function readScriptMs(devTools: CDPSession): Promise<number> {
  const { metrics } = await devTools.send("Performance.getMetrics");
  return (metrics.find(({ name }) => name === "ScriptDuration")?.value ?? Number.NaN) * 1000;
}

function waitForFrames(page: Page, count: number): Promise<void> {
  return page.evaluate(async (count) => {
    for (let frame = 0; frame < count; frame++) await new Promise(requestAnimationFrame);
  }, count);
}
