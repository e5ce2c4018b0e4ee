import type { World } from "../../world/world";
import { ScriptError, type Steps } from "./python/runningScript";
import { findObstacle, findPause } from "./scriptRails";
import { createScriptStore, type StoredScript } from "./scriptStore";
import { startScript } from "./startScript";

/** Runs the enabled scripts: in shadow they only record, armed they place orders. */
interface ScriptEngine {
  isStarting(script: StoredScript): boolean;
  /** Switches a script, with the reason when that is an error, and emits its status. */
  setEnabled(id: string, enabled: boolean, lastError?: string | null): StoredScript;
}

interface Run extends ReturnType<typeof startScript> {
  /** What is left of a look that takes long */
  steps: Steps | null;
}

/** Other requests are answered after so much of a script's work. */
const TURN_MS = 500;

export function createScriptEngine(world: World): ScriptEngine {
  const store = world.part(createScriptStore);
  const runs = new Map<string, Run>();

  function poll(): void {
    for (const id of runs.keys()) if (!store.find(id)) runs.delete(id);
    for (const script of store.list()) {
      if (!script.enabled || findPause(world, script)) continue;
      attempt(script.id, () => {
        let run = runs.get(script.id);
        if (run?.code !== script.code) run = { ...startScript(world, script), steps: null };
        runs.set(script.id, run);
        if (run.steps) return;
        run.steps = run.look();
        goOn(script.id, run);
      });
    }
  }

  /** Unless the script was switched off, changed or paused since. */
  function goOn(id: string, run: Run): void {
    const script = store.find(id);
    if (runs.get(id) !== run || script?.code !== run.code || findPause(world, script)) run.steps = null;
    const end = performance.now() + TURN_MS;
    while (run.steps && performance.now() < end) if (run.steps.next().done) run.steps = null;
    if (run.steps) world.after(0, () => attempt(id, () => goOn(id, run)));
  }

  function attempt(id: string, work: () => void): void {
    try {
      work();
    } catch (error) {
      if (!(error instanceof ScriptError)) throw error;
      engine.setEnabled(id, false, error.message);
    }
  }

  world.upkeep(1000, () => {
    for (const script of store.list()) findObstacle(world, script);
  });
  world.every(() => Math.max(1, world.config.scriptPollSec) * 1000, poll);

  const engine: ScriptEngine = {
    isStarting: ({ id }) => !runs.has(id),
    setEnabled(id, enabled, lastError = null) {
      runs.delete(id);
      const script = store.change(id, { enabled, lastError });
      world.emit("script:status", { id, enabled, lastError });
      return script;
    },
  };
  return engine;
}
