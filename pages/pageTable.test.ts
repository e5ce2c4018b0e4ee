import { expect, it } from "vitest";
import { listNavGroups } from "#ui/shell/pages/listNavGroups";
import { pageIds } from "#ui/shell/pages/pageIds";
import { pageTable } from "./pageTable";

it("simple mode leaves out whole groups' advanced pages, never a group", () => {
  const simple = listNavGroups(pageTable, "simple");
  expect(simple.map(({ label, items }) => `${label}: ${items.map(({ id }) => id)}`)).toEqual([
    "Agents: agents,visualizer",
    "Overview: dashboard",
    "Terminal: discover,market,track",
    "Automation: strategies,positions",
    "Account: api",
    "App: remote,settings,guide",
  ]);
  const all = listNavGroups(pageTable, "advanced").flatMap(({ items }) => items);
  expect(all.map(({ id }) => id).sort()).toEqual([...pageIds].sort());
});
