import type { CDPSession, Page } from "playwright-core";
import { probeStage, type StageCounts } from "#e2e/harness/stageProbe";
import { showPage } from "#e2e/harness/walkPages";
import { createWhaleSignal } from "#e2e/harness/watchHud";
import type { Scenario } from "#engine/protocol/scenario";
import type { BotPosition, SignalRecord } from "#model/engine/ledger";
import type { BenchResult } from "./benchResult";
import { makePositionUpdates } from "./makePositionUpdates";
import { type OpenWindow, openWindow } from "./openWindow";

const views = [{ label: "Race Track", maxDraws: 400 }];

const FRAMES_PER_S = 20;
const TRADES = 40;
const SWITCHES = 20;
/** Within the first few, the browser comes to keep one page that was left, and never a second. */
const WARM_UP_SWITCHES = 5;
/** Until the engine's events have crossed host and store. */
const DELIVERY_MS = 1500;

/**
 * The work of a frame is told apart by the outermost of these methods on its stack; the build keeps their names.
 * `render` is three.js submitting the draws.
 */
const phaseOfMethod: Record<string, Phase> = {
  update: "updating",
  move: "updating",
  render: "submitting",
};

type Phase = "updating" | "submitting";

/** The figures that every live view keeps, with a full field, results coming in and a payday. */
export async function benchLiveViews(): Promise<BenchResult[]> {
  const results: BenchResult[] = [];
  for (const view of views) {
    const opened = await openWindow("dashboard");
    try {
      await probeStage(opened.page, { hasGraphicsCard: true });
      await opened.page.reload();
      const devTools = await opened.page.context().newCDPSession(opened.page);
      const figures = [
        ...(await measurePlay(opened, devTools, view)),
        ...(await measureSwitches(opened.page, devTools, view.label)),
      ];
      results.push(...figures.map((figure) => ({ ...figure, name: `${view.label}: ${figure.name}` })));
    } finally {
      await opened.close();
    }
  }
  return results;
}

async function measurePlay(
  { app, page }: OpenWindow,
  devTools: CDPSession,
  { label, maxDraws }: (typeof views)[number],
): Promise<BenchResult[]> {
  const send = async (events: Scenario["events"]) => {
    app.setScenario({ rhythm: false, events });
    await page.evaluate(() => window.tavrek.data.account());
    await page.waitForTimeout(DELIVERY_MS);
  };
  await showView(page, label);
  await play(page, 1);

  const trades = makeTrades();
  await send(trades.flatMap(openingEvents));
  const frames = await play(page, 60);
  await send(trades.slice(0, TRADES / 4).map(settlingEvent));
  const sampleAllocations = {
    samplingInterval: 256,
    includeObjectsCollectedByMajorGC: true,
    includeObjectsCollectedByMinorGC: true,
  };
  await devTools.send("HeapProfiler.startSampling", sampleAllocations);
  const sampledFrames = await play(page, 15);
  const bytes = sumByPhase((await devTools.send("HeapProfiler.stopSampling")).profile.head, {
    childrenOf: ({ children }) => children,
    amountOf: ({ selfSize }) => selfSize,
  });
  frames.push(...sampledFrames);

  await devTools.send("Profiler.enable");
  await devTools.send("Profiler.start");
  frames.push(...(await play(page, 30)));
  const { nodes } = (await devTools.send("Profiler.stop")).profile;
  const samples = sumByPhase(nodes[0], {
    childrenOf: ({ children = [] }) => nodes.filter(({ id }) => children.includes(id)),
    amountOf: ({ hitCount = 0 }) => hitCount,
  });

  const most = (count: keyof StageCounts) => Math.max(...frames.map((frame) => frame[count]));
  const sum = (count: keyof StageCounts, from = 0, to = frames.length) =>
    frames.slice(from, to).reduce((total, frame) => total + frame[count], 0);
  const mostUploaded = Math.max(
    ...frames.map((_, index) => sum("uploadedPixels", index, index + FRAMES_PER_S)),
  );
  return [
    atMost("draws a frame", most("draws"), maxDraws),
    atMost("triangles a frame", most("triangles"), 400_000),
    atMost("shaders compiled in play", sum("linkedPrograms"), 0),
    atMost("pixels uploaded in a second", mostUploaded / 1e6, 15, "million"),
    // Nothing at all would mean that the methods were not found.
    atMost(
      "allocated by updating",
      (bytes.updating || Number.NaN) / sampledFrames.length / 1000,
      20,
      "kB a frame",
    ),
    atMost("time of updating to that of submitting", samples.updating / samples.submitting, 1),
  ];
}

async function measureSwitches(page: Page, devTools: CDPSession, label: string): Promise<BenchResult[]> {
  const switchViews = async (times: number) => {
    for (let done = 0; done < times; done++) {
      await showPage(page, "Dashboard");
      await showView(page, label);
      await play(page, 0.1);
    }
    // The panels' charts come with the engine's reply, and bring listeners of their own.
    await page.waitForTimeout(DELIVERY_MS);
    await play(page, 0.1);
    await devTools.send("HeapProfiler.collectGarbage");
    const { usedSize } = await devTools.send("Runtime.getHeapUsage");
    const { jsEventListeners } = await devTools.send("Memory.getDOMCounters");
    return { usedSize, jsEventListeners };
  };
  const before = await switchViews(WARM_UP_SWITCHES);
  const after = await switchViews(SWITCHES);
  const contexts = await page.evaluate(() => window.stageProbe.countContexts());
  return [
    atMost(`old contexts after ${SWITCHES} switches`, contexts - 1, 0),
    atMost("listeners added by them", after.jsEventListeners - before.jsEventListeners, 0),
    atMost("heap added by them", (after.usedSize - before.usedSize) / 1e6, 3, "MB"),
  ];
}

async function showView(page: Page, label: string): Promise<void> {
  await showPage(page, "Agent Hub");
  await page.getByRole("tab", { name: label }).click();
  await page.getByText(/\d+ fps/).waitFor();
}

/** Returns the counts of each frame. Between two calls the scene stands still. */
function play(page: Page, seconds: number): Promise<StageCounts[]> {
  return page.evaluate(
    ([frames, step]) => {
      window.stageProbe.isHeld = true;
      return Array.from({ length: frames }, () => window.stageProbe.advance(step));
    },
    [seconds * FRAMES_PER_S, 1 / FRAMES_PER_S] as const,
  );
}

function makeTrades(): { signal: SignalRecord; position: BotPosition }[] {
  return makePositionUpdates(TRADES, TRADES).map((position, index) => {
    const priceCents = 10 + 2 * index;
    const signal = { ...createWhaleSignal(index), title: `Runner ${index}`, priceCents } as SignalRecord;
    const { id, ticker, title } = signal;
    return {
      signal,
      position: { ...position, id, signalId: id, ticker, title, avgFillPriceCents: priceCents },
    };
  });
}

type Trade = ReturnType<typeof makeTrades>[number];
type ScenarioEvent = NonNullable<Scenario["events"]>[number];

function openingEvents({ signal, position }: Trade): ScenarioEvent[] {
  return [
    { afterMs: 0, name: "signal:new", data: signal },
    { afterMs: 0, name: "position:new", data: position },
  ];
}

/** Every second trade wins enough for a payday. */
function settlingEvent({ position }: Trade, index: number): ScenarioEvent {
  const result =
    index % 2 === 0
      ? ({ outcomeCorrect: 1, pnlUsd: 400 } as const)
      : ({ outcomeCorrect: 0, pnlUsd: -5 } as const);
  const data = { ...position, ...result, resolved: true, resolvedAt: new Date().toISOString() };
  return { afterMs: 0, name: "position:update", data };
}

function sumByPhase<Node extends { callFrame: { functionName: string } }>(
  root: Node | undefined,
  { childrenOf, amountOf }: { childrenOf: (node: Node) => Node[]; amountOf: (node: Node) => number },
): Record<Phase, number> {
  const sums = { updating: 0, submitting: 0 };
  const visit = (node: Node, outerPhase?: Phase) => {
    const { functionName } = node.callFrame;
    const phase =
      outerPhase ?? (Object.hasOwn(phaseOfMethod, functionName) ? phaseOfMethod[functionName] : undefined);
    if (phase) sums[phase] += amountOf(node);
    for (const child of childrenOf(node)) visit(child, phase);
  };
  if (root) visit(root);
  return sums;
}

function atMost(name: string, value: number, limit: number, unit?: string): BenchResult {
  return { name, value, limit, mustBe: "below", unit };
}
