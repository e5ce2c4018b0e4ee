/*
 * Drives `LogLines` through a fake bridge and fake timers, to see how the tail, pushed lines and
 * the batch delay work together.
 */
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import type { LogEntry } from "#model/logs/logEntry";
import { FakeBridge } from "../testing/fakeBridge";
import { LogLines } from "./logLines";

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

/**
 * Equal numbers give equal JSON, by which `LogLines` recognises a line that it has twice.
 */
const line = (number: number): LogEntry => ({ ts: "", level: "INFO", source: "app", msg: `${number}` });

it("joins the first lines with those received meanwhile, and keeps the last 1000", async () => {
  const host = new FakeBridge({ logs: { tail: async () => [1, 2, 3].map(line) } });
  vi.stubGlobal("window", { tavrek: host.tavrek });
  const lines = new LogLines();
  const shown = () => lines.getSnapshot().map(({ msg }) => Number(msg));
  lines.start();
  host.push("logs", "onAppend", line(3));
  host.push("logs", "onAppend", line(4));
  await vi.advanceTimersByTimeAsync(0);
  expect(shown()).toEqual([1, 2, 3, 4]);

  const renders = vi.fn();
  lines.subscribe(renders);
  for (let number = 5; number <= 1504; number++) host.push("logs", "onAppend", line(number));
  await vi.advanceTimersByTimeAsync(150);
  expect(renders).toHaveBeenCalledTimes(1);
  expect([shown().length, shown()[0], shown().at(-1)]).toEqual([1000, 505, 1504]);
  lines.stop();
});
