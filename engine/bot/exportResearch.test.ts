/*
 * Exports a world with one day of past into a temporary folder, then compares the row counts of
 * two tables with what the world itself reports.
 */
import { mkdtempSync, readFileSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, onTestFinished, test } from "vitest";
import { startTestWorld } from "../testing/startTestWorld";
import { createSignalFeed } from "./signalFeed";

test("an export holds every signal and every crypto window that was collected", async () => {
  const folder = mkdtempSync(join(tmpdir(), "tavrek-export-"));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  const { world, call } = startTestWorld({ folder, pastDays: 1 });
  const { dir = "" } = await call("exportResearch", {});
  // The final line break is trimmed and the header taken off. This counts rows correctly as long
  // as no cell contains a line break.
  const countRows = (name: string) => readFileSync(join(dir, name), "utf8").trimEnd().split("\n").length - 1;
  const signals = world.part(createSignalFeed).list(Number.POSITIVE_INFINITY);
  expect(signals.length).toBeGreaterThan(5000);
  expect(countRows("signals.csv")).toBe(signals.length);
  expect(countRows("crypto-windows.csv")).toBe((await call("collectionStats", {})).c15.windows);
});
