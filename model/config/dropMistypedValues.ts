import { filterKeys } from "../values/filterKeys";
import type { ConfigPatch } from "./appConfig";
import { expectedType, isKnownConfigKey } from "./expectedType";

/** For settings from outside: a value of another type than the default's could stop an engine. */
export function dropMistypedValues(config: ConfigPatch): ConfigPatch {
  return filterKeys(config, (key, value) => !isKnownConfigKey(key) || expectedType(key, value) === null);
}
