import type { Page } from "playwright-core";
import { type CasinoDriver, openCasino } from "#e2e/harness/casino";
import { makeAgents } from "#e2e/harness/makeAgents";
import type { FloorPoint } from "#views/casino/plan/floorPoint";
import { atMost, type BenchResult } from "./benchResult";
import { sampleAllocations } from "./framePhases";
import { openWindow } from "./openWindow";

/** In this order, so that each can be walked to from the one before. */
const places: { name: string; point: FloorPoint }[] = [
  { name: "hall", point: { x: 0, z: 0 } },
  { name: "club", point: { x: 0.5, z: 13 } },
];

const AGENTS = 6;
const FRAMES_PER_S = 20;
const SAMPLED_S = 10;
/** Until the browser has compiled what a walk's frames call, which allocates less from then on. */
const WARM_UP_S = 90;
const LOOKS_AROUND = 12;

/** What a frame costs the user who walks the casino. */
export async function benchCasinoOnFoot(): Promise<BenchResult[]> {
  const { page, close } = await openWindow("dashboard");
  try {
    const mcpAgents = makeAgents(AGENTS);
    await page.evaluate(
      (agents) => window.tavrek.config.update({ mcpAgents: agents, mcpEnabled: true }),
      mcpAgents,
    );
    const casino = await openCasino(page, { countsWork: true });
    const devTools = await page.context().newCDPSession(page);
    await casino.walkIn();
    await casino.advance(WARM_UP_S);
    const results: BenchResult[] = [];
    for (const { name, point } of places) {
      await casino.walkTo(point);
      const draws = await mostDraws(page, casino);
      const [, bytes] = await sampleAllocations(devTools, () => casino.advance(SAMPLED_S));
      const kilobytes = bytes.updating / (SAMPLED_S * FRAMES_PER_S) / 1000;
      results.push(
        atMost(`Casino on foot, ${name}: draws a frame`, draws, 900),
        atMost(`Casino on foot, ${name}: allocated by updating`, kilobytes, 20, "kB a frame"),
      );
    }
    return results;
  } finally {
    await close();
  }
}

async function mostDraws(page: Page, casino: CasinoDriver): Promise<number> {
  const { x, z } = await casino.pose();
  let most = 0;
  for (let look = 0; look < LOOKS_AROUND; look++) {
    const yaw = (2 * Math.PI * look) / LOOKS_AROUND;
    await casino.face({ x: x + Math.sin(yaw), z: z + Math.cos(yaw) });
    const { draws } = await page.evaluate((seconds) => window.stageProbe.advance(seconds), 1 / FRAMES_PER_S);
    most = Math.max(most, draws);
  }
  return most;
}
