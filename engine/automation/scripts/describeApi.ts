import type { ScriptApiDocs, ScriptRails } from "#model/engine/scripts";
import { SMALLEST_ORDER } from "../../money/exchangeOrder";
import type { World } from "../../world/world";
import { contextFields } from "./contextFields";
import { edgePresets } from "./edgePresets";
import { exampleScripts } from "./exampleScripts";
import { scriptHooks } from "./scriptHooks";

const PRACTICE_NOTE =
  "This is the practice engine. It checks a script's code but doesn't run it: it plays the prices and minutes " +
  "that the code compares, over simulated markets.";

/** Names that a script can use without importing them */
const injected = ["log", "math", "statistics", "json", "datetime"];

export function describeScriptApi(world: World): ScriptApiDocs {
  return {
    contract: writeContract(world.config.scriptHookTimeoutSec),
    fields: contextFields,
    injected,
    hookTimeoutSec: world.config.scriptHookTimeoutSec,
    rails: describeRails(world),
    examples: exampleScripts,
    presets: edgePresets,
  };
}

function describeRails({ config }: World): ScriptRails {
  return {
    maxEntryCents: config.scriptMaxEntryCents,
    maxContracts: config.scriptMaxContracts,
    maxOpen: config.scriptMaxOpen,
    dailyLossUsd: config.scriptDailyLossUsd,
    defaultOrderSize: SMALLEST_ORDER,
  };
}

function writeContract(timeoutSec: number): string {
  const hooks = scriptHooks.map(
    ({ name, params, purpose, answer = "nothing" }) =>
      `${name}(${params.join(", ")})\n    called ${purpose}\n    returns ${answer}`,
  );
  return [
    "A strategy script is one Python file. Its first lines name it:",
    "# tavrek-script v1\n# name: My Strategy\n# description: One line about it.",
    "The engine calls the functions that it finds, its hooks. One that acts is enough.",
    ...hooks,
    `A hook must return within ${timeoutSec} s: no sleeping, no network, no endless loops.`,
    'Prices in ctx are fractions of $1 (0.95 is 95¢). An ask can be None: then there is no real order book, so return None. "price": "ask" pays the best ask.',
    "One entry for each coin and window. Positions are held to settlement unless manage() sells them.",
    'log("text") writes to the script\'s log.',
    PRACTICE_NOTE,
  ].join("\n\n");
}
