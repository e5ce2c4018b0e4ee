/*
 * Runs the page reader on requests for real files in a temporary folder, shared by the tests and
 * removed at the end. Besides plain answers and paths that lead outside, it covers byte ranges:
 * their status, body and headers.
 */
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, beforeAll, expect, it, vi } from "vitest";
import { readPageFile } from "./servePages";

// The module under test imports electron as it loads, so the fake has to stand in first; vitest
// moves this call above the imports.
vi.mock("electron", () => import("../testing/fakeElectron"));

let folder: string;
beforeAll(() => {
  folder = mkdtempSync(join(tmpdir(), "pages-"));
  mkdirSync(join(folder, "dist"));
  mkdirSync(join(folder, "dist-private"));
  writeFileSync(join(folder, "dist", "a page.html"), "hello");
  // Ten bytes, each digit equal to its own offset, so a body shows which range was cut.
  writeFileSync(join(folder, "dist", "music.ogg"), "0123456789");
  writeFileSync(join(folder, "dist-private", "settings.json"), "secret");
});
afterAll(() => rmSync(folder, { recursive: true }));

it.each([
  ["a%20page.html?from=tray#top", 200, "hello"],
  ["missing.js", 404, ""],
  ["%", 404, ""],
  ["..%2Fdist-private%2Fsettings.json", 404, ""],
  ["assets/..%2F..%2Fdist-private/settings.json", 404, ""],
])("answers %s with %i", async (path, status, body) => {
  const response = await readPageFile(join(folder, "dist"), new Request(`tavrek://app/${path}`));
  expect([response.status, await response.text()]).toEqual([status, body]);
});

it("names the type of a page, without which browsers show its text", async () => {
  const response = await readPageFile(join(folder, "dist"), new Request("tavrek://app/a%20page.html"));
  expect(response.headers.get("Content-Type")).toMatch("text/html");
});

// Both ends of a range are inclusive. "-2" counts from the end: 10 - 2 = 8, so bytes 8 to 9. An
// end of 99 is cut to 9, while a start of 10 lies past the last byte and gives 416. Two ranges at
// once get the whole file with 200.
it.each([
  ["bytes=2-4", 206, "234", "bytes 2-4/10"],
  ["bytes=7-", 206, "789", "bytes 7-9/10"],
  ["bytes=-2", 206, "89", "bytes 8-9/10"],
  ["bytes=8-99", 206, "89", "bytes 8-9/10"],
  ["bytes=10-", 416, "", "bytes */10"],
  ["bytes=0-1,4-5", 200, "0123456789", null],
])("answers the range %s with %i", async (range, status, body, contentRange) => {
  const request = new Request("tavrek://app/music.ogg", { headers: { range } });
  const response = await readPageFile(join(folder, "dist"), request);
  expect([response.status, await response.text()]).toEqual([status, body]);
  expect(response.headers.get("Content-Range")).toBe(contentRange);
  expect(response.headers.get("Content-Type")).toBe("audio/ogg");
});
