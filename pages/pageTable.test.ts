/*
 * Checks the navigation built from the real page table in both modes, so a page added in the wrong
 * place or forgotten fails here.
 */
import { expect, it } from "vitest";
import { listNavGroups } from "#ui/shell/pages/listNavGroups";
import { pageIds } from "#ui/shell/pages/pageIds";
import { pageTable } from "./pageTable";

it("simple mode leaves out advanced pages, but never a whole group", () => {
  const simple = listNavGroups(pageTable, "simple");
  const all = listNavGroups(pageTable, "advanced");
  // Labels are compared in order, so a group that is moved fails as well as one that vanishes.
  expect(simple.map(({ label }) => label)).toEqual(all.map(({ label }) => label));
  expect(simple.flatMap(({ items }) => items).filter(({ mode }) => mode !== "simple")).toEqual([]);
  // Sorting both sides ignores order but not repeats: a page listed twice fails just like a
  // missing one.
  expect(all.flatMap(({ items }) => items.map(({ id }) => id)).sort()).toEqual([...pageIds].sort());
});
