import { expect, it } from "vitest";
import { extractCode, switchCoin } from "./scriptRules";

it.each([
  ["Here:\n```python\n\nx = 1\n```\nand ```y```", "x = 1"],
  ["```\nx = 1\n```", "x = 1"],
  ["```py\nx = 1\n```", "x = 1"],
  ["```Python3\nx = 1\n```", "x = 1"],
  ["```sh\npip\n```\nthen\n```python\nx = 1\n```", "x = 1"],
  ["  x = 1\n", "x = 1"],
  ["```python\n```", ""],
])("takes the code out of the reply %j", (reply, code) => {
  expect(extractCode(reply)).toBe(code);
});

it.each([
  [["SOL"], "BTC", true, ["SOL", "BTC"]],
  [["SOL"], "BTC", false, ["SOL"]],
  [["SOL"], "SOL", false, null],
  [["ETH", "SOL", "XRP", "DOGE", "HYPE", "BNB", "ZEC"], "BTC", true, null],
])("changes the scope %j once %s is on: %s", (assets, coin, isOn, scope) => {
  expect(switchCoin(assets, coin, isOn)).toEqual(scope);
});
