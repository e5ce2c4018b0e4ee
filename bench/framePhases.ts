import type { CDPSession } from "playwright-core";

/**
 * The work of a frame is told apart by these methods, each called within the one before; the build keeps their names.
 * Updating is whatever a frame does outside `draw`, because an `update` that is inlined leaves no trace on the stack.
 */
const phases = [
  { method: "showFrame", phase: "updating" },
  { method: "draw", phase: "painting" },
  { method: "render", phase: "submitting" },
] as const;

type Phase = (typeof phases)[number]["phase"];

/** The bytes that the played frames allocate, garbage included. */
export async function sampleAllocations<Played>(
  devTools: CDPSession,
  play: () => Promise<Played>,
): Promise<[Played, Record<Phase, number>]> {
  await devTools.send("HeapProfiler.startSampling", {
    samplingInterval: 256,
    includeObjectsCollectedByMajorGC: true,
    includeObjectsCollectedByMinorGC: true,
  });
  const played = await play();
  const { head } = (await devTools.send("HeapProfiler.stopSampling")).profile;
  const bytes = sumByPhase(head, {
    childrenOf: ({ children }) => children,
    amountOf: ({ selfSize }) => selfSize,
  });
  return [played, bytes];
}

/** How often the profiler found the played frames in each phase. */
export async function sampleTime<Played>(
  devTools: CDPSession,
  play: () => Promise<Played>,
): Promise<[Played, Record<Phase, number>]> {
  await devTools.send("Profiler.enable");
  await devTools.send("Profiler.start");
  const played = await play();
  const { nodes } = (await devTools.send("Profiler.stop")).profile;
  const samples = sumByPhase(nodes[0], {
    childrenOf: ({ children = [] }) => nodes.filter(({ id }) => children.includes(id)),
    amountOf: ({ hitCount = 0 }) => hitCount,
  });
  return [played, samples];
}

function sumByPhase<Node extends { callFrame: { functionName: string } }>(
  root: Node | undefined,
  { childrenOf, amountOf }: { childrenOf: (node: Node) => Node[]; amountOf: (node: Node) => number },
): Record<Phase, number> {
  const sums = { updating: 0, painting: 0, submitting: 0 };
  const visit = (node: Node, outerDepth: number) => {
    const depth = Math.max(
      outerDepth,
      phases.findIndex(({ method }) => method === node.callFrame.functionName),
    );
    const phase = phases[depth]?.phase;
    if (phase) sums[phase] += amountOf(node);
    for (const child of childrenOf(node)) visit(child, depth);
  };
  if (root) visit(root, -1);
  if (sums.updating === 0) throw new Error("No frame was found: have the methods been renamed?");
  return sums;
}
