import { expect, test } from "vitest";
import { defaultConfig } from "../config/appConfig";
import { normalizeScope } from "./profileScopes";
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

test("a stored value of the wrong type is left out", () => {
  const config = { ...defaultConfig, perpsLevels: "two" as unknown as number };
  expect(scopeConfigSlice(config, "perps")).not.toHaveProperty("perpsLevels");
});
