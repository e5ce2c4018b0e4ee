import type { World } from "../../world/world";
import { ScriptError } from "./python/runningScript";
import { findObstacle, findPause } from "./scriptRails";
import { createScriptStore, type StoredScript } from "./scriptStore";
import { startScript } from "./startScript";

/** Runs the enabled scripts: in shadow they only record, armed they place orders. */
interface ScriptEngine {
  isStarting(script: StoredScript): boolean;
  /** Switches a script, with the reason when that is an error, and emits its status. */
  setEnabled(id: string, enabled: boolean, lastError?: string | null): StoredScript;
}

export function createScriptEngine(world: World): ScriptEngine {
  const store = world.part(createScriptStore);
  const runs = new Map<string, ReturnType<typeof startScript>>();

  function poll(): void {
    for (const id of runs.keys()) if (!store.find(id)) runs.delete(id);
    for (const script of store.list()) if (script.enabled && !findPause(world, script)) run(script);
  }

  function run(script: StoredScript): void {
    const { id, code } = script;
    try {
      let known = runs.get(id);
      if (known?.code !== code) {
        known = startScript(world, script);
        runs.set(id, known);
      }
      known.look();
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
