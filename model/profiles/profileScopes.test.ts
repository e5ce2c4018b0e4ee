import { expect, test } from "vitest";
import { defaultConfig } from "../config/appConfig";
import { normalizeScope, profileScopeOfKey } from "./profileScopes";
import { scopeConfigSlice } from "./scopeConfigSlice";

test.each([
  ["main", 76],
  ["crypto", 63],
  ["copy", 18],
  ["perps", 25],
])("a profile of the scope %s applies %i settings", (scope, count) => {
  const config = { ...defaultConfig, copyLater: 1, network: "other" };
  const slice = scopeConfigSlice(config, normalizeScope(scope));
  expect(Object.keys(slice)).toHaveLength(scope === "copy" ? count + 1 : count);
});

test.each<[string, unknown, boolean]>([
  ["perpsLevels", "two", false],
  ["copyWallets", ["0x1", 2], false],
  ["rules", [null], false],
  ["rules", [{ field: "edge", op: ">=", value: 5 }], true],
  ["allowedCategories", "sports", false],
  ["allowedCategories", [], true],
])("a stored %s of %j is applied: %s", (key, value, isApplied) => {
  expect(key in scopeConfigSlice({ [key]: value }, profileScopeOfKey(key))).toBe(isApplied);
});
