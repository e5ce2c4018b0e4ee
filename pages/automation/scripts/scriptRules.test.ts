/*
 * Pins down which part of an AI's reply counts as the script, and when a choice of coins collapses
 * to null.
 */
import { expect, it } from "vitest";
import { extractCode, toggleCoin } from "./scriptRules";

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

// The last row has to name all coins but BTC: a coin added to `cryptoCoins` makes it fail.
it.each([
  [["SOL"], "BTC", ["SOL", "BTC"]],
  [["SOL"], "SOL", null],
  [["ETH", "SOL", "XRP", "DOGE", "HYPE", "BNB", "ZEC"], "BTC", null],
])("changes the scope %j by a click on %s", (assets, coin, scope) => {
  expect(toggleCoin(assets, coin)).toEqual(scope);
});
