/*
 * Runs three entries through the filter, with one criterion at a time and with several together.
 */
import { expect, it } from "vitest";
import { filterLogs, type LogFilter, noLogFilter } from "./filterLogs";

/**
 * "whale" is the source of the first and stands in the message of the second, so a text search
 * must find both.
 */
const entries = [
  { ts: "1", level: "INFO", source: "whale", msg: "Scan finished" },
  { ts: "2", level: "ERROR", source: "trader", msg: "Whale order refused" },
  { ts: "3", level: "CRITICAL", source: "app", msg: "Engine gone" },
];

it.each<[Partial<LogFilter>, string]>([
  [{}, "123"],
  [{ text: "WHALE" }, "12"],
  [{ source: "whale" }, "1"],
  [{ level: "ERROR" }, "2"],
  [{ text: "whale", source: "trader", level: "INFO" }, ""],
])("shows for %o the lines %s", (filter, shown) => {
  expect(
    filterLogs(entries, { ...noLogFilter, ...filter })
      .map(({ ts }) => ts)
      .join(""),
  ).toBe(shown);
});
