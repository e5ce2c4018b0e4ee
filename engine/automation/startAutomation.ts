import type { World } from "../world/world";
import { createCopyEngine } from "./copying/copyEngine";
import { createCryptoEngine } from "./crypto/cryptoEngine";
import { createPerpsEngine } from "./perps/perpsEngine";
import { createScriptEngine } from "./scripts/scriptEngine";

/** The engines beside the main one; each rests until its switch is on. */
export function startAutomation(world: World): void {
  for (const create of [createCryptoEngine, createPerpsEngine, createCopyEngine, createScriptEngine]) {
    world.part<unknown>(create);
  }
}
