/*
 * Checks that each scope's slice holds exactly the keys that a separately written pattern expects.
 */
import { expect, test } from "vitest";
import { defaultConfig } from "../config/appConfig";
import { normalizeScope } from "./profileScopes";
import { scopeConfigSlice } from "./scopeConfigSlice";

const ofOthers =
  /^(crypto15m|copy|perps|mcp|ai|remote|autopilot|account|terminal|network$|enableTrading$|scriptsLiveEnabled$)/;

test.each([
  ["main", (key: string) => !ofOthers.test(key)],
  ["crypto", (key: string) => /^crypto15m(?!Enabled$)/.test(key)],
  ["copy", (key: string) => /^copy(?!Enabled$)/.test(key)],
  ["perps", (key: string) => /^perps(?!Enabled$)/.test(key)],
])("a profile of the scope %s applies the settings of that engine but its switch", (scope, isApplied) => {
  // The prefix alone places copyLater: the copy slice must have it, the main slice must not.
  const config = { ...defaultConfig, copyLater: 1 };
  const slice = scopeConfigSlice(config, normalizeScope(scope));
  // Arrays compare in order, so the slice must also keep the config's key order.
  expect(Object.keys(slice)).toEqual(Object.keys(config).filter(isApplied));
});
