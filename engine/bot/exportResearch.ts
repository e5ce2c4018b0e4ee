/*
 * Writes signals, crypto windows and positions as three CSV files, one after the other, into a
 * folder named after the current time. Rows are appended in batches, with a pause between them
 * that lets the event loop serve other work.
 */
import { appendFileSync, mkdirSync } from "node:fs";
import { join } from "node:path";
import type { ExportedResearch } from "#model/engine/collectionStats";
import type { World } from "../world/world";
import { listCollectedWindows } from "./collectionStats";
import { createSignalFeed } from "./signalFeed";

/** Other requests are answered after each batch of this many rows. */
const ROWS_PER_BATCH = 200;

/** Writes everything that the recorders gathered as tables into a folder of its own. */
export async function exportResearch(world: World): Promise<ExportedResearch> {
  // Without an account folder there is nowhere to write, and the result has no dir.
  if (!world.accountFolder) return {};
  const dir = join(
    world.accountFolder,
    "data",
    `research-${world.nowIso().slice(0, 19).replace(/[:T]/g, "-")}`,
  );
  mkdirSync(dir, { recursive: true });
  await writeTable(join(dir, "signals.csv"), world.part(createSignalFeed).history());
  await writeTable(join(dir, "crypto-windows.csv"), listCollectedWindows(world));
  await writeTable(join(dir, "positions.csv"), world.positions.list(Number.POSITIVE_INFINITY));
  return { dir };
}

async function writeTable(path: string, rows: Iterable<object>): Promise<void> {
  let lines: string[] = [];
  const writeLines = () => appendFileSync(path, lines.map((line) => `${line}\n`).join(""));
  let isFirst = true;
  for (const row of rows) {
    // The header comes from the first row's keys, so later rows must have the same keys in the
    // same order.
    if (isFirst) lines.push(Object.keys(row).join(","));
    isFirst = false;
    lines.push(Object.values(row).map(writeCell).join(","));
    if (lines.length < ROWS_PER_BATCH) continue;
    writeLines();
    lines = [];
    await new Promise(setImmediate);
  }
  // Writes the last, partial batch; without rows it still creates an empty file.
  writeLines();
}

function writeCell(value: unknown): string {
  const text = value === null || value === undefined ? "" : String(value);
  // A quote inside a cell is doubled: a"b becomes "a""b".
  return /[",\n]/.test(text) ? `"${text.replaceAll('"', '""')}"` : text;
}
