/*
 * Checks the log writer on a real temporary folder, which is removed afterwards. Writing before
 * the folder exists must not throw.
 */
import { mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, it, onTestFinished } from "vitest";
import { appendToLogFile } from "./appendToLogFile";

it("survives a missing folder, and keeps two files at most", () => {
  const account = mkdtempSync(join(tmpdir(), "tavrek-log-"));
  onTestFinished(() => rmSync(account, { recursive: true }));
  const logs = join(account, "logs");
  const log = (msg: string) =>
    appendToLogFile(account, { type: "log", ts: "10:00", level: "INFO", source: "trader", msg });

  log("nowhere to go");
  mkdirSync(logs);
  // Two such lines exceed the limit of 1,000,000 bytes, so the second, fourth and sixth each move
  // the file aside. The newest line therefore starts an empty file.
  for (let line = 0; line < 6; line++) log("x".repeat(600_000));
  log("newest");
  expect(readdirSync(logs)).toEqual(["practice-engine.log", "practice-engine.log.1"]);
  expect(readFileSync(join(logs, "practice-engine.log"), "utf8")).toBe("10:00 INFO [trader] newest\n");
});
