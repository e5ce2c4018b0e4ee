/*
 * Checks how `applyRuleChange` finds its row when the newest list differs from the three rows that
 * the user saw. Lists of equal length go by index, even if the row's content has changed; shorter
 * ones go by content, and a row that isn't found changes nothing.
 */
import { expect, it } from "vitest";
import type { EntryRule } from "#model/config/entryRule";
import { applyRuleChange } from "./applyRuleChange";

const rule = (field: string, value = 0): EntryRule => ({ field, op: ">=", value });
const shown = [rule("a"), rule("b"), rule("c")];

it.each([
  ["changes the row that the user saw", shown, 1, { value: 5 }, [rule("a"), rule("b", 5), rule("c")]],
  ["removes the row that the user saw", shown, 1, null, [rule("a"), rule("c")]],
  ["finds a row that a removal has moved", [rule("b"), rule("c")], 1, null, [rule("c")]],
  [
    "adds to a change of the same row that is still under way",
    [rule("a"), rule("x"), rule("c")],
    1,
    { value: 5 },
    [rule("a"), rule("x", 5), rule("c")],
  ],
  ["leaves the others alone when the row is gone", [rule("a"), rule("c")], 1, null, [rule("a"), rule("c")]],
])("%s", (_name, newest, index, change, result) => {
  expect(applyRuleChange(newest, shown, index, change)).toEqual(result);
});
