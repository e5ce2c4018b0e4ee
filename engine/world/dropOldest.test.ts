/*
 * Checks that the limit on kept records applies to each owner separately and that needed records
 * survive beyond it.
 */
import { expect, test } from "vitest";
import { dropOldest } from "./dropOldest";

test("a busy owner pushes out neither the records of others nor what is needed", () => {
  const records = [
    "anna 1 open",
    "anna 2",
    "busy 1 open",
    "busy 2",
    "anna 3",
    "busy 3",
    "busy 4",
    "busy 5 open",
  ];
  // Counting from the newest, busy keeps 5, 4 and 3; busy 2 is over the limit, and busy 1 stays
  // because it is open.
  const { kept, dropped } = dropOldest(records, {
    ownerOf: (record) => record.slice(0, 4),
    length: 3,
    isNeeded: (record) => record.endsWith("open"),
  });
  expect(dropped).toEqual(["busy 2"]);
  expect(kept).toEqual(records.filter((record) => record !== "busy 2"));
});
