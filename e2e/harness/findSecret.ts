import { readdirSync, readFileSync, statSync } from "node:fs";
import { join } from "node:path";
import type { Page } from "playwright-core";
import type { RunningApp } from "./startApp";

/** The names of the places that hold the text. */
export function findText(places: Record<string, string>, text: string): string[] {
  return Object.keys(places).filter((place) => places[place]?.includes(text));
}

/** Everything that host and engine have written. */
export function readFiles({ home }: RunningApp): Record<string, string> {
  const paths = readdirSync(home, { recursive: true, encoding: "utf8" });
  return Object.fromEntries(paths.map((path) => [path, readIfFile(join(home, path))]));
}

/** Empty for folders, sockets, and what has been replaced since it was listed. */
function readIfFile(path: string): string {
  try {
    return statSync(path).isFile() ? readFileSync(path, "latin1") : "";
  } catch {
    return "";
  }
}

/** Everything that the page keeps or shows, and the log that it can read. */
export async function readPage(page: Page): Promise<Record<string, string>> {
  return {
    storage: JSON.stringify(await page.context().storageState({ indexedDB: true })),
    ...(await page.evaluate(async () => ({
      session: JSON.stringify(sessionStorage),
      page: document.documentElement.outerHTML,
      fields: [...document.querySelectorAll("input")].map(({ value }) => value).join(),
      log: JSON.stringify(await window.tavrek.logs.tail()),
    }))),
  };
}
