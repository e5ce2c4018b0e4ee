import { mkdtempSync, readFileSync, renameSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { dirname, join } from "node:path";
import { configHandlers } from "#host/handlers/configHandlers";
import type { HandlerCall } from "#host/handlers/handlerTable";
import { FileSettingsStore, flushFolder } from "#host/settings/fileSettingsStore";
import { AGENT_GUIDE_MAX, MAX_AGENTS } from "#model/agents/agentRecord";
import { normalizeAgentList } from "#model/agents/normalizeAgentList";
import { defaultConfig } from "#model/config/appConfig";
import type { StrategyProfile } from "#model/profiles/strategyProfile";
import { defaultAppState } from "#model/state/appState";
import type { BenchResult } from "./benchResult";
import { median } from "./median";

const ROUNDS = 200;
const PROFILES = 100;

/** One setting changed through the bridge's handler, against one safe write of a file of that size. */
export async function benchConfigUpdate(): Promise<BenchResult> {
  const dataFolder = mkdtempSync(join(tmpdir(), "tavrek-bench-"));
  try {
    const settings = new FileSettingsStore({ dataFolder, vaultPath: () => join(dataFolder, "vault.json") });
    settings.saveState({
      ...defaultAppState,
      config: { ...defaultConfig, mcpAgents: manyAgents() },
      customProfiles: manyProfiles(),
    });
    const host = {
      settings,
      broadcastState() {},
      pushConfigToBackend: async () => {},
    } as unknown as HandlerCall;
    const content = readFileSync(join(dataFolder, "settings.json"));
    const updates: number[] = [];
    const writes: number[] = [];
    for (let round = 0; round < ROUNDS; round++) {
      updates.push(await timed(() => configHandlers.config.update(host, { maxOpenPositions: round })));
      writes.push(await timed(() => writeSafely(join(dataFolder, "plain.json"), content)));
    }
    return {
      name: "config.update, times one flushed write of the same bytes",
      value: median(updates) / median(writes),
      limit: 3,
      mustBe: "below",
    };
  } finally {
    rmSync(dataFolder, { recursive: true });
  }
}

function writeSafely(path: string, content: Buffer): void {
  writeFileSync(`${path}.tmp`, content, { flush: true });
  renameSync(`${path}.tmp`, path);
  flushFolder(dirname(path));
}

async function timed(work: () => unknown): Promise<number> {
  const start = performance.now();
  await work();
  return performance.now() - start;
}

function manyAgents() {
  const guide = "Buy what the crowd forgot. ".repeat(AGENT_GUIDE_MAX).slice(0, AGENT_GUIDE_MAX);
  const ids = Array.from({ length: MAX_AGENTS }, (_, index) => (index === 0 ? "default" : `agent${index}`));
  return normalizeAgentList(ids.map((id) => ({ id, guide })));
}

function manyProfiles(): StrategyProfile[] {
  const now = new Date().toISOString();
  return Array.from({ length: PROFILES }, (_, index) => ({
    id: `p_${index}`,
    name: `Profile ${index}`,
    scope: "main",
    createdAt: now,
    updatedAt: now,
    builtin: false,
    config: defaultConfig,
  }));
}
