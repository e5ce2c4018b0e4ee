import { mkdirSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import type { ExportedResearch } from "#model/engine/collectionStats";
import type { World } from "../world/world";
import { createSignalFeed } from "./signalFeed";

const EXPORTED_SIGNALS = 1000;

/** Writes what the recorders gathered as tables into a folder of its own. */
export function exportResearch(world: World): ExportedResearch {
  if (!world.accountFolder) return {};
  const dir = join(
    world.accountFolder,
    "data",
    `research-${world.nowIso().slice(0, 19).replace(/[:T]/g, "-")}`,
  );
  mkdirSync(dir, { recursive: true });
  writeFileSync(join(dir, "signals.csv"), writeTable(world.part(createSignalFeed).list(EXPORTED_SIGNALS)));
  writeFileSync(join(dir, "positions.csv"), writeTable(world.positions.list(Number.POSITIVE_INFINITY)));
  return { dir };
}

function writeTable(rows: readonly object[]): string {
  const columns = Object.keys(rows[0] ?? {});
  const lines = rows.map((row) => Object.values(row).map(writeCell).join(","));
  return `${[columns.join(","), ...lines].join("\n")}\n`;
}

function writeCell(value: unknown): string {
  const text = value === null || value === undefined ? "" : String(value);
  return /[",\n]/.test(text) ? `"${text.replaceAll('"', '""')}"` : text;
}
