import { readFileSync } from "node:fs";
import { join } from "node:path";
import { Tray } from "../systemUi/tray";
import { BrowserWindow } from "../window/browserWindow";
import { fetchFromHost } from "../window/protocol";
import { readStoredForPages } from "./storedForPages";

/** Everything but these two is the host's. */
const SCRIPT_PATH = "/desktop/page.js";
export const TRAY_PATH = "/desktop/tray";

/** Relative, so that the script's address holds the key as the page's does. */
const SCRIPT_TAG = `<script src=".${SCRIPT_PATH}"></script>`;
const TRAY_PAGE = `<!doctype html>
<html lang="en" style="background: #0a0a0f"><head>
<title>Tavrek Wendrel tray</title><script src="..${SCRIPT_PATH}"></script></head></html>`;

/** Serves a file of the pages, with the page script before all other scripts of a page. */
export async function servePageFile(path: string, range?: string): Promise<Response> {
  if (path === SCRIPT_PATH) return contentOf(pageScript(), "text/javascript; charset=utf-8");
  if (path === TRAY_PATH) return contentOf(TRAY_PAGE, "text/html");
  const answer = await requestFromHost(path, range);
  if (!answer.headers.get("Content-Type")?.startsWith("text/html")) return answer;
  const page = (await answer.text()).replace("<head>", `<head>${SCRIPT_TAG}`);
  answer.headers.delete("Content-Length");
  return new Response(page, answer);
}

async function requestFromHost(path: string, range?: string): Promise<Response> {
  const address = openWindow()?.address;
  if (!address) return new Response("Tavrek Wendrel is still starting.", { status: 503 });
  const url = new URL(path === "/" ? address : path, address);
  return fetchFromHost(new Request(url, { headers: range ? { range } : {} }));
}

/** Whoever opens the address wants to see the window, as with a click on the tray icon. */
function openWindow(): BrowserWindow | undefined {
  if (BrowserWindow.getAllWindows().length === 0) Tray.current?.emit("click");
  return BrowserWindow.getAllWindows()[0];
}

/** What a page needs to reach the host, followed by the host's own preload script. */
function pageScript(): string {
  const runtime = readFileSync(join(import.meta.dirname, "page.js"), "utf8");
  const preload = BrowserWindow.getAllWindows()[0]?.preload;
  return `(() => {
  const storedByHost = ${JSON.stringify(readStoredForPages())};
  const run = (script, require) => {
    const module = { exports: {} };
    script(require, module, module.exports);
    return module.exports;
  };
  const electron = run((require, module, exports) => {${runtime}\n});
  run((require, module, exports) => {${preload ? readFileSync(preload, "utf8") : ""}\n}, () => electron);
})();`;
}

function contentOf(text: string, type: string): Response {
  return new Response(text, { headers: { "Content-Type": type, "Cache-Control": "no-store" } });
}
