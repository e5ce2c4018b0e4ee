import { readFileSync } from "node:fs";
import { join } from "node:path";
import { Tray } from "../desk/tray";
import { BrowserWindow } from "../window/browserWindow";
import { fetchFromHost } from "../window/protocol";

/** Everything but these two is the host's. */
const SCRIPT_PATH = "/desktop/page.js";
export const TRAY_PATH = "/desktop/tray";

const SCRIPT_TAG = `<script src="${SCRIPT_PATH}"></script>`;
const TRAY_PAGE = `<!doctype html>
<html lang="en" style="background: #0a0a0f"><head><title>Tavrek Wendrel tray</title></head></html>`;

/** Gives a browser what it asks for, with the page script before all other scripts of a page. */
export async function answerRequest(path: string): Promise<Response> {
  if (path === SCRIPT_PATH) return contentOf(pageScript(), "text/javascript; charset=utf-8");
  const answer = path === TRAY_PATH ? contentOf(TRAY_PAGE, "text/html") : await askHost(path);
  if (!answer.headers.get("Content-Type")?.startsWith("text/html")) return answer;
  const page = await answer.text();
  return new Response(page.replace("<head>", `<head>${SCRIPT_TAG}`), answer);
}

async function askHost(path: string): Promise<Response> {
  const address = openWindow()?.address;
  if (!address) return new Response("Tavrek Wendrel is still starting.", { status: 503 });
  return fetchFromHost(new URL(path === "/" ? address : path, address));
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
  return new Response(text, { headers: { "Content-Type": type } });
}
