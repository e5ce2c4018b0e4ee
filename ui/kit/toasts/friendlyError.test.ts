/*
 * Pins what a trader reads for thrown errors, strings, records and nothing at all, and how
 * prefixes and codes are peeled off. The expected sentences are written out here, so a change of
 * wording must be made in both places.
 */
import { expect, it } from "vitest";
import { friendlyError, parseErrorCode } from "./friendlyError";

const wrapping = "Error invoking remote method 'terminal:place': ";
const tooSlow = "That took too long to answer. The engine may still be busy — try again in a moment.";
const stopped =
  "The trading engine stopped while doing that. Start it again from the status bar, then try again.";
const overCap = "That is over one of your caps (the agent caps, or Settings → Manual trading).";

// "[constructor]" names a property that every plain object inherits, so it checks that only own
// keys count as codes. The "It said:" row stays as it is because the timeout pattern must match
// the whole message.
it.each([
  [
    new Error(`${wrapping}Error: [insufficient_funds] balance 3`),
    "Not enough USDC in the wallet for that order.",
  ],
  ["[cap_exceeded] Over your $50 cap", "Over your $50 cap"],
  [{ message: "[cap_exceeded]" }, overCap],
  [{ error: "[odd_code] [other] Try later" }, "Try later"],
  ["[constructor] Try later", "Try later"],
  ["RPC terminalPlace timed out after 30000ms", tooSlow],
  [
    "It said: RPC terminalPlace timed out after 30000ms",
    "It said: RPC terminalPlace timed out after 30000ms",
  ],
  [`${wrapping}Error: backend exited`, stopped],
  ["Unknown method: fly", "This version of the trading engine can't do that yet."],
  [undefined, "Something went wrong. Try again."],
  [{ status: 500 }, "Something went wrong. Try again."],
])("%j reads as %j", (error, text) => {
  expect(friendlyError(error)).toBe(text);
});

it("takes the first code, and gives up after six prefixes", () => {
  // The first pass takes "ValueError: " and "[First]", the second the other pair; the earlier code
  // is kept, in lower case.
  expect(parseErrorCode("ValueError: [First] TypeError: [second] no")).toEqual({
    code: "first",
    message: "no",
  });
  // Six passes remove one "Error: " each, so the seventh remains.
  expect(parseErrorCode(`${"Error: ".repeat(7)}no`).message).toBe("Error: no");
});
