/*
 * Tests `RecordList` with the rules for positions: how many records it shows and stores, and how
 * it orders them.
 */
import { expect, it } from "vitest";
import type { BotPosition } from "#model/engine/ledger";
import { positionRules } from "./listRules";
import { RecordList } from "./recordList";

it("shows the newest 500 and doesn't pile up old records for ever", () => {
  const list = new RecordList(positionRules);
  // A higher id is a later second, so id 3000 is the newest.
  const position = (id: number) => ({ id, createdAt: new Date(id * 1000).toISOString() }) as BotPosition;
  for (let id = 1; id <= 3000; id++) list.put(position(id), id);
  expect(list.newest()).toHaveLength(500);
  expect(list.newest()[0]?.id).toBe(3000);
  // `newest()` has trimmed the store to 4 × 500 records, ids 1001 to 3000.
  expect(list.find(position(2500))).toBeDefined();
  expect(list.find(position(500))).toBeUndefined();
});

it("takes the first date that can be read, and keeps the order where dates are equal", () => {
  const list = new RecordList(positionRules);
  const rows: Partial<BotPosition>[] = [
    { id: 1, lastUpdated: "soon", resolvedAt: null, createdAt: "2030-01-02" },
    { id: 2, createdAt: "never" },
    { id: 3, lastUpdated: "2030-01-01", createdAt: "2030-01-09" },
    { id: 4 },
  ];
  // Records 2 and 4 both count as time 0 and keep their given order, as the sort is stable.
  expect(list.replace(rows as BotPosition[], 1).map(({ id }) => id)).toEqual([1, 3, 2, 4]);
});
