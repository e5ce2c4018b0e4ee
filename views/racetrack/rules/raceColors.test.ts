/*
 * Checks how free category text and source names resolve to colors, fallbacks included.
 */
import { expect, test } from "vitest";
import { RACE_CATEGORIES, raceCategory, SOURCE_SILKS, silkColor } from "./raceColors";

// The padded capitals need unanchored, case-blind patterns; "crypto stocks" fits two, and
// Financials is listed before Crypto.
test.for<[string | null, string]>([
  ...Object.keys(RACE_CATEGORIES).map((name): [string, string] => [` ${name.toUpperCase()} `, name]),
  ["Climate and Weather", "Climate"],
  ["crypto stocks", "Financials"],
  ["US elections", "Politics"],
  ["pop culture", "Entertainment"],
  ["science", "Other"],
  [null, "Other"],
])("the category %s races as %s", ([text, category]) => {
  expect(raceCategory(text)).toBe(category);
});

test("an unknown source wears the silks of momentum", () => {
  const { copy, momentum } = SOURCE_SILKS;
  expect(["copy", "script:dips", null].map(silkColor)).toEqual([copy, momentum, momentum]);
});
