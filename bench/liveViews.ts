import type { CDPSession, Page } from "playwright-core";
import { makeAgents, makeToolCall } from "#e2e/harness/makeAgents";
import { probeStage, type StageCounts } from "#e2e/harness/stageProbe";
import { showPage } from "#e2e/harness/walkPages";
import { createWhaleSignal } from "#e2e/harness/watchHud";
import type { Scenario } from "#engine/protocol/scenario";
import { MAX_AGENTS } from "#model/agents/agentRecord";
import type { BotPosition, SignalRecord } from "#model/engine/ledger";
import { atMost, type BenchResult } from "./benchResult";
import { sampleAllocations, sampleTime } from "./framePhases";
import { makePositionUpdates } from "./makePositionUpdates";
import { type OpenWindow, openWindow } from "./openWindow";

interface BenchedView {
  label: string;
  maxDraws: number;
  /** So many agents are set up, and some of them call a tool with every trade. */
  agents?: number;
  /** They count, in the texts that the view has painted, what it must have staged for its figures to mean anything. */
  proofs: { name: string; least: number; count: (texts: string[]) => number }[];
}

const views: BenchedView[] = [
  {
    label: "Casino",
    maxDraws: 900,
    agents: 6,
    proofs: [
      { name: "signals read out", least: 5, count: countMatches(/^(🐋|📈) .*Runner \d+/) },
      { name: "wins banked", least: 1, count: countMatches(/^💰 \+.* · /) },
      { name: "losses reported", least: 1, count: countMatches(/^🚨 .* · /) },
      { name: "paydays", least: 1, count: countMatches(/^💰 PAYDAY/) },
    ],
  },
  {
    label: "High Stakes",
    maxDraws: 400,
    proofs: [
      { name: "hands played out", least: 8, count: countMatches(/^♠ #\d+ BOT /) },
      { name: "showdowns", least: 1, count: countMatches(/^(WON|LOST) /) },
      { name: "paydays", least: 1, count: countMatches(/^💰 PAYDAY/) },
    ],
  },
  {
    label: "Race Track",
    maxDraws: 400,
    proofs: [
      { name: "racers at once", least: 40, count: highestNumber(/^ON TRACK +(\d+)$/) },
      { name: "photo finishes", least: 4, count: countMatches(/^🏁/) },
      { name: "pull-ups", least: 4, count: countMatches(/^🐴/) },
      { name: "paydays", least: 1, count: countMatches(/^🏆/) },
    ],
  },
  {
    label: "Penthouse",
    maxDraws: 400,
    agents: MAX_AGENTS,
    proofs: [
      { name: "desks", least: MAX_AGENTS, count: highestNumber(/^(\d+) desks$/) },
      { name: "calls acted out", least: 40, count: countMatches(/^🔎 /) },
      { name: "paydays", least: 1, count: countMatches(/^🏆/) },
    ],
  },
];

const FRAMES_PER_S = 20;
const TRADES = 45;
/** A view queues only a few signals at a time, and drops the rest. */
const TRADES_AT_ONCE = 3;
const SETTLED_TRADES = 8;
const SWITCHES = 20;
/** Within the first few, the browser comes to keep one page that was left, and never a second. */
const WARM_UP_SWITCHES = 5;
/** Until the engine's events have crossed host and store. */
const DELIVERY_MS = 1500;

type Frame = StageCounts & { texts: string[] };

/** The figures that every live view keeps, with a full field, results coming in and a payday. */
export async function benchLiveViews(): Promise<BenchResult[]> {
  const results: BenchResult[] = [];
  for (const view of views) {
    const opened = await openWindow("dashboard");
    try {
      await probeStage(opened.page, { countsWork: true });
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
  { label, maxDraws, agents = 0, proofs }: BenchedView,
): Promise<BenchResult[]> {
  const mcpAgents = makeAgents(agents);
  const listed = new Map<number, BotPosition>();
  /** The engine lists what it has announced, or the next poll would empty the scene. */
  const send = async (positions: BotPosition[], signals: SignalRecord[] = []) => {
    for (const position of positions) listed.set(position.id, position);
    const events: Scenario["events"] = [
      ...signals.map((data) => ({ afterMs: 0, name: "signal:new" as const, data })),
      ...positions.map((data) => ({ afterMs: 0, name: "position:update" as const, data })),
      ...(agents > 0 ? positions : []).map(({ id, title }) => ({
        name: "mcp:toolCall" as const,
        data: makeToolCall({ agentId: mcpAgents[id % agents]?.id, summary: `Read ${title}` }),
      })),
    ];
    app.setScenario({ rhythm: false, methods: { positions: { reply: [...listed.values()] } }, events });
    await page.evaluate(() => window.tavrek.data.account());
    await page.waitForTimeout(DELIVERY_MS);
  };
  if (agents > 0) {
    await page.evaluate(
      (mcpAgents) => window.tavrek.config.update({ mcpAgents, mcpEnabled: true }),
      mcpAgents,
    );
  }
  await showView(page, label);
  await play(page, 1);

  // Not sooner: what is older than the view is history to it.
  const trades = makeTrades();
  const frames: Frame[] = [];
  for (let first = 0; first < TRADES; first += TRADES_AT_ONCE) {
    const opened = trades.slice(first, first + TRADES_AT_ONCE);
    await send(
      opened.map(({ position }) => position),
      opened.map(({ signal }) => signal),
    );
    frames.push(...(await play(page, 5)));
  }
  await send(trades.slice(0, SETTLED_TRADES).map(settle));
  const [sampledFrames, bytes] = await sampleAllocations(devTools, () => play(page, 15));
  const [timedFrames, samples] = await sampleTime(devTools, () => play(page, 30));
  frames.push(...sampledFrames, ...timedFrames);

  const most = (count: keyof StageCounts) => Math.max(...frames.map((frame) => frame[count]));
  const sum = (count: keyof StageCounts, from = 0, to = frames.length) =>
    frames.slice(from, to).reduce((total, frame) => total + frame[count], 0);
  const mostUploaded = Math.max(
    ...frames.map((_, index) => sum("uploadedPixels", index, index + FRAMES_PER_S)),
  );
  const texts = [...new Set(frames.flatMap((frame) => frame.texts))];
  return [
    ...proofs.map(
      ({ name, least, count }): BenchResult => ({ name, value: count(texts), limit: least, mustBe: "above" }),
    ),
    atMost("draws a frame", most("draws"), maxDraws),
    atMost("triangles a frame", most("triangles"), 400_000),
    atMost("shaders compiled in play", sum("linkedPrograms"), 0),
    atMost("pixels uploaded in a second", mostUploaded / 1e6, 15, "million"),
    atMost("allocated by updating", bytes.updating / sampledFrames.length / 1000, 20, "kB a frame"),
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

/** Returns the counts and texts of each frame. Between two calls the scene stands still. */
function play(page: Page, seconds: number): Promise<Frame[]> {
  return page.evaluate(
    ([frames, step]) => {
      window.stageProbe.isHeld = true;
      return Array.from({ length: frames }, () => ({
        ...window.stageProbe.advance(step),
        texts: window.stageProbe.texts.map(({ text }) => text),
      }));
    },
    [seconds * FRAMES_PER_S, 1 / FRAMES_PER_S] as const,
  );
}

function makeTrades(): { signal: SignalRecord; position: BotPosition }[] {
  return makePositionUpdates(TRADES, TRADES).map((position, index) => {
    const priceCents = 10 + 2 * index;
    const signal = { ...createWhaleSignal(index), title: `Runner ${index}`, priceCents } as SignalRecord;
    const { id, ticker, title } = signal;
    // Not yet filled, so that a trade is staged once, by its signal.
    const order = { status: "submitted", signalId: id, avgFillPriceCents: priceCents } as const;
    return { signal, position: { ...position, ...order, id, ticker, title } };
  });
}

type Trade = ReturnType<typeof makeTrades>[number];

/** Every second trade wins enough for a payday. */
function settle({ position }: Trade, index: number): BotPosition {
  const result =
    index % 2 === 0
      ? ({ outcomeCorrect: 1, pnlUsd: 400 } as const)
      : ({ outcomeCorrect: 0, pnlUsd: -5 } as const);
  return { ...position, ...result, status: "filled", resolved: true, resolvedAt: new Date().toISOString() };
}

function countMatches(pattern: RegExp): (texts: string[]) => number {
  return (texts) => texts.filter((text) => pattern.test(text)).length;
}

function highestNumber(pattern: RegExp): (texts: string[]) => number {
  return (texts) => Math.max(...texts.map((text) => Number(pattern.exec(text)?.[1] ?? 0)));
}
