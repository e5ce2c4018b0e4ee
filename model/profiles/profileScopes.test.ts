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
