/*
 * Records a browser trace around a piece of work and reduces it to the longest task of the
 * renderer's main thread.
 */
import type { Browser, Page } from "playwright-core";

interface Trace {
  traceEvents: { name: string; pid: number; tid: number; args: { name?: string }; tdur?: number }[];
}

/** The longest task of the page's main thread while `load` runs, in ms of CPU time. */
export async function measureLongestTask(
  browser: Browser,
  page: Page,
  load: () => Promise<void>,
): Promise<number> {
  await browser.startTracing(page, { categories: ["toplevel"] });
  await load();
  const { traceEvents }: Trace = JSON.parse((await browser.stopTracing()).toString());
  // Thread names come as events of their own, so the main threads are found first and their tasks
  // are then matched by process and thread id.
  const mainThreads = traceEvents.filter(
    ({ name, args }) => name === "thread_name" && args.name === "CrRendererMain",
  );
  const tasks = traceEvents.filter(({ pid, tid }) =>
    mainThreads.some((main) => pid === main.pid && tid === main.tid),
  );
  // The trace gives microseconds: 52000 returns 52. Events without a thread duration count as 0.
  return tasks.reduce((longest, { tdur = 0 }) => Math.max(longest, tdur), 0) / 1000;
}
