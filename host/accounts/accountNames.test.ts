/*
 * Checks that reading an account from the arguments and writing one into them agree.
 */
import { expect, it } from "vitest";
import { accountArgs, accountNameFromArgs } from "./accountNames";

// "--account=" beats the separate form even when empty, so "Other" is ignored. In the last row 41
// characters are cut to 40, and the space now at the end goes too, leaving 39.
it.each([
  [["--account=Bot", "--account", "Other"], "Bot"],
  [["--account=", "--account", "Other"], ""],
  [["--account"], ""],
  [["--account", "My  Bot!!"], "My Bot"],
  [["--account=../../etc"], "etc"],
  [["--account= DEFAULT "], ""],
  [["--accounts=Bot"], ""],
  [["--account", `${"n".repeat(39)} x`], "n".repeat(39)],
])("a process started with %j serves the account %j", (args, name) => {
  expect(accountNameFromArgs(["app", ...args])).toBe(name);
});

it.each(["My Bot", "--hidden", "--account", " default ", undefined])(
  "the arguments that start account %j lead back to it and say nothing else",
  (name) => {
    const args = accountArgs(name);
    expect(args.length).toBeLessThanOrEqual(1);
    expect(accountNameFromArgs(args)).toBe(name?.trim() === "default" ? "" : (name ?? ""));
  },
);
