/*
 * Runs the page reader against real files in a temporary folder, which is made once before the
 * tests and removed after them. Good addresses must give the file's text, and bad ones an empty
 * 404 rather than an error.
 */
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, beforeAll, expect, it } from "vitest";
import { readPageFile } from "./readPageFile";

let folder: string;
beforeAll(() => {
  folder = mkdtempSync(join(tmpdir(), "pages-"));
  mkdirSync(join(folder, "dist"));
  // Its name begins with that of the served folder, so a prefix check without the path separator
  // would let it through.
  mkdirSync(join(folder, "dist-private"));
  writeFileSync(join(folder, "dist", "a page.html"), "hello");
  writeFileSync(join(folder, "dist-private", "settings.json"), "secret");
});
afterAll(() => rmSync(folder, { recursive: true }));

// A lone "%" can't be decoded and throws inside the reader; "%2F" hides the slashes from the URL
// parser, so ".." survives until decoding.
it.each([
  ["a%20page.html?from=tray#top", 200, "hello"],
  ["missing.js", 404, ""],
  ["%", 404, ""],
  ["..%2Fdist-private%2Fsettings.json", 404, ""],
  ["assets/..%2F..%2Fdist-private/settings.json", 404, ""],
])("answers %s with %i", async (path, status, body) => {
  const response = await readPageFile(join(folder, "dist"), `tavrek://app/${path}`);
  expect([response.status, await response.text()]).toEqual([status, body]);
});

it("names the type of a page, without which browsers show its text", async () => {
  const response = await readPageFile(join(folder, "dist"), "tavrek://app/a%20page.html");
  expect(response.headers.get("Content-Type")).toMatch("text/html");
});
