import { errorText } from "#model/values/errorText";
import type { World } from "../../world/world";
import type { Steps } from "./python/runningScript";
import { findObstacle, findPause } from "./scriptRails";
import { createScriptStore, type StoredScript } from "./scriptStore";
import { startScript } from "./startScript";

/** Runs the enabled scripts: in shadow they only record, armed they place orders. */
interface ScriptEngine {
  isStarting(script: StoredScript): boolean;
  /** Switches a script, with the reason when that is an error, and emits its status. */
  setEnabled(id: string, enabled: boolean, lastError?: string | null): StoredScript;
}

interface Look {
  /** As it was when the look began; a change puts another one in its place. */
  script: StoredScript;
  steps: Steps;
}

/** Requests are answered after so much of the scripts' work. */
const TURN_MS = 100;

export function createScriptEngine(world: World): ScriptEngine {
  const store = world.part(createScriptStore);
  const runs = new Map<string, ReturnType<typeof startScript>>();
  /** Those under way, in the order of their turns */
  const looks: Look[] = [];

  function poll(): void {
    for (const id of runs.keys()) if (!store.find(id)) runs.delete(id);
    const isIdle = looks.length === 0;
    for (const script of store.list()) {
      const isLooking = looks.some((look) => look.script === script);
      if (mayLook(script) && !isLooking) looks.push({ script, steps: lookAround(script) });
    }
    if (isIdle) takeTurn();
  }

  function mayLook(script: StoredScript): boolean {
    return store.find(script.id) === script && script.enabled && !findPause(world, script);
  }

  function* lookAround(script: StoredScript): Steps {
    let run = runs.get(script.id);
    if (run?.code !== script.code || run.dryRun !== script.dryRun) {
      run = startScript(world, script);
      runs.set(script.id, run);
      yield;
    }
    yield* run.look();
  }

  function takeTurn(): void {
    const end = performance.now() + TURN_MS;
    for (let look = looks[0]; look && performance.now() < end; look = looks[0]) {
      looks.shift();
      if (!goOn(look, end)) looks.push(look);
    }
    if (looks.length > 0) world.after(0, takeTurn);
  }

  /** Returns whether the look is over. */
  function goOn({ script, steps }: Look, end: number): boolean {
    try {
      while (mayLook(script)) {
        if (steps.next().done) return true;
        if (performance.now() > end) return false;
      }
      steps.return();
    } catch (error) {
      const reason = errorText(error);
      world.log("WARN", "trader", `Script “${script.name}” stopped: ${reason}`);
      engine.setEnabled(script.id, false, reason);
    }
    return true;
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
