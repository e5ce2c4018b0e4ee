/*
 * Checks that plain text and log records share one limit: of 50,000 characters 20,000 stay, and
 * the other 30,000 are only counted.
 */
import { expect, test } from "vitest";
import { readEngineLine } from "./readEngineLine";

test("a message that no log could show is cut, printed or logged", () => {
  const long = "x".repeat(50_000);
  const cut = `${long.slice(0, 20_000)}… (30000 more characters)`;
  expect(readEngineLine(long)).toEqual({ type: "text", text: cut });
  expect(readEngineLine(JSON.stringify({ type: "log", msg: long }))).toMatchObject({ entry: { msg: cut } });
});
