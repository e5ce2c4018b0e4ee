// @vitest-environment happy-dom
import { act, cleanup } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import type { AccountSnapshot } from "#model/engine/ledger";
import { renderInApp } from "../testing/renderInApp";
import { useLedgerData } from "./useLedgerData";

// Unmounts the tree after each case. Both cases share one document and `querySelector` takes the
// first `output` it finds, so a leftover one would be read in the second case.
afterEach(cleanup);

function Trades({ ask, isEnabled }: { ask: () => Promise<number>; isEnabled: boolean }) {
  return <output>{useLedgerData(ask, 0, [], isEnabled).data}</output>;
}

it.each([
  { isEnabled: true, shown: "0" },
  { isEnabled: false, shown: "" },
])("reads again when money moves and when the records are deleted: %j", async ({ isEnabled, shown }) => {
  const ask = vi.fn(async () => 12);
  const { host } = await renderInApp(<Trades ask={ask} isEnabled={isEnabled} />);
  const readCash = (cashUsd: number) =>
    act(async () => host.push("data", "onAccount", { cashUsd } as AccountSnapshot));
  await readCash(100);
  // Forgets the reads made while mounting and for the first balance, so that the counts below
  // belong to a single push.
  ask.mockClear();
  // The same cash in a new snapshot is no move of money, so nothing may be read.
  await readCash(100);
  expect(ask).not.toHaveBeenCalled();
  await readCash(95);
  expect(ask).toHaveBeenCalledTimes(isEnabled ? 1 : 0);
  ask.mockResolvedValue(0);
  await act(async () => host.push("app", "onDataReset", {}));
  expect(document.querySelector("output")?.textContent).toBe(shown);
});
