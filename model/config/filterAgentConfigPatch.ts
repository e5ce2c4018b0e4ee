/*
 * Sorts an agent's patch in two passes and reports each dropped key once, with its reason.
 * Forbidden keys go first, whatever their value and the powers; refusal then judges the rest. A
 * patch that is no record counts as empty.
 */
import { filterKeys } from "../values/filterKeys";
import { isRecord } from "../values/isRecord";
import type { ConfigPatch } from "./appConfig";
import { isAgentForbiddenKey, isGuardSwitch } from "./configKeyGroups";
import { expectedType, isKnownConfigKey } from "./expectedType";
import type { DropReport } from "./patchChannel";

/** An agent may switch things off, but no guard; with whole-account powers it may set whatever is not forbidden. */
export function filterAgentConfigPatch(
  patch: unknown,
  hasWholeAccountPowers: boolean,
  report: DropReport,
): ConfigPatch {
  const allowed = filterKeys(isRecord(patch) ? patch : {}, (key) => {
    if (!isAgentForbiddenKey(key)) return true;
    report(key, "never patchable by an AI agent");
    return false;
  });
  return filterKeys(allowed, (key, value) => {
    const reason = refusal(key, value, hasWholeAccountPowers);
    if (reason !== null) report(key, reason);
    return reason === null;
  });
}

function refusal(key: string, value: unknown, hasWholeAccountPowers: boolean): string | null {
  if (!isKnownConfigKey(key)) return "not a known setting";
  const expected = expectedType(key, value);
  if (expected !== null) return `expected ${expected}`;
  // A guard is no stop: contrarianOnly: false passes only with whole-account powers, whereas
  // enableTrading: false passes without them.
  const isStop = value === false && !isGuardSwitch(key);
  return isStop || hasWholeAccountPowers ? null : "whole-account powers are off for agents";
}
