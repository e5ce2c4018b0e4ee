/*
 * Checks that the knobs of a script are rewritten and read just where they begin a line.
 */
import { expect, it } from "vitest";
import { readScriptRisk, setScriptKnobs } from "./scriptKnobs";

/**
 * The indented bankroll and the second risk are decoys that must come through unchanged.
 */
const code = `  BANKROLL_USD = 1
BANKROLL_USD = 100  # dollars
RISK = "medium"
RISK = "low"
`;

it("rewrites the first bankroll and risk that begin a line", () => {
  expect(setScriptKnobs(code, 250, "high")).toBe(`  BANKROLL_USD = 1
BANKROLL_USD = 250.0   # <- set by the Strategies page
RISK = "high"        # <- set by the Strategies page (low | medium | high)
RISK = "low"
`);
  // Code without these lines gains none.
  expect(setScriptKnobs("pass\n", 250, "high")).toBe("pass\n");
});

it.each([
  [code, "medium"],
  ['RISK = "extreme"\nRISK = "low"  # later', "low"],
  ['RISK = "extreme"', null],
  ['  RISK = "low"', null],
])("reads the risk of %j", (text, risk) => {
  expect(readScriptRisk(text)).toBe(risk);
});
