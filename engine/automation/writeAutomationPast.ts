import type { World } from "../world/world";
import { writeCryptoPast } from "./crypto/writeCryptoPast";
import { writePerpsPast } from "./perps/writePerpsPast";
import { writeScriptPast } from "./scripts/writeScriptPast";

/** A month in which the automatic engines and the user's scripts were at work. */
export function writeAutomationPast(world: World): void {
  writeCryptoPast(world);
  writePerpsPast(world);
  writeScriptPast(world);
}
