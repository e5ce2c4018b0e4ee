import { spawn } from "node:child_process";
import { mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { Readable, Writable } from "node:stream";
import { findBrowser } from "#scripts/findBrowser.mjs";
import { BrowserPipe } from "../desktop/window/browserPipe";
import type { BenchResult } from "./benchResult";
import { median } from "./median";
import { LAST_PAGE_KEY, openWindow } from "./openWindow";

const ROUNDS = 11;
const EMPTY_PAGE = "empty.html";
const EMPTY_PAGE_FILE = `build/dist/${EMPTY_PAGE}`;
const REPORT = "#took-";

/** From opening the address to the Dashboard's drawn curve, against an empty page from the same server. */
export async function benchFirstSecond(): Promise<BenchResult> {
  const { app, close } = await openWindow("dashboard");
  const browser = openBareBrowser();
  try {
    writeFileSync(EMPTY_PAGE_FILE, "<!doctype html><html><head></head><body></body></html>");
    const emptyAddress = Object.assign(new URL(app.address), { pathname: EMPTY_PAGE }).href;
    const dashboard: number[] = [];
    const empty: number[] = [];
    for (let round = 0; round < ROUNDS; round++) {
      dashboard.push(await browser.timeOpening(app.address, ".tavrek-canvas canvas"));
      empty.push(await browser.timeOpening(emptyAddress, "body"));
    }
    return {
      name: "Opening to a drawn curve, times an empty page",
      value: median(dashboard) / median(empty),
      limit: 6,
      mustBe: "below",
    };
  } finally {
    rmSync(EMPTY_PAGE_FILE, { force: true });
    browser.close();
    await close();
  }
}

/**
 * Opens pages as the application's own window does: a test's driver watches every request, which slows the opening
 * by a fifth.
 */
function openBareBrowser() {
  const profileFolder = mkdtempSync(join(tmpdir(), "tavrek-bench-"));
  const browser = spawn(
    findBrowser() ?? "chromium",
    [
      "--headless",
      "--remote-debugging-pipe",
      `--user-data-dir=${profileFolder}`,
      "--no-first-run",
      "--disable-background-networking",
      ...(process.getuid?.() === 0 ? ["--no-sandbox"] : []),
    ],
    { stdio: ["ignore", "ignore", "ignore", "pipe", "pipe"] },
  );
  const [, , , input, output] = browser.stdio;
  let report = (_milliseconds: number) => {};
  const pipe = new BrowserPipe(input as Writable, output as Readable, (event, { url }) => {
    const [, milliseconds] = String(url).split(REPORT);
    if (event === "Page.navigatedWithinDocument" && milliseconds) report(Number(milliseconds));
  });

  return {
    /** Milliseconds until the end of the first frame that shows the element, with nothing in any cache. */
    async timeOpening(url: string, selector: string): Promise<number> {
      const { browserContextId } = await pipe.command("Target.createBrowserContext");
      const size = { width: 1380, height: 900 };
      const page = await pipe.command("Target.createTarget", {
        url: "about:blank",
        browserContextId,
        ...size,
      });
      const { sessionId } = await pipe.command("Target.attachToTarget", {
        targetId: page.targetId,
        flatten: true,
      });
      const command = (method: string, params = {}) => pipe.command(method, params, sessionId as string);
      await command("Page.enable");
      await command("Page.addScriptToEvaluateOnNewDocument", {
        source: `(${reportFirstFrame})(${JSON.stringify([selector, LAST_PAGE_KEY, REPORT])})`,
      });
      const milliseconds = new Promise<number>((resolve) => (report = resolve));
      await command("Page.navigate", { url });
      await milliseconds;
      await pipe.command("Target.disposeBrowserContext", { browserContextId });
      return milliseconds;
    },
    close() {
      browser.once("exit", () => rmSync(profileFolder, { recursive: true, force: true, maxRetries: 5 }));
      browser.kill();
    },
  };
}

/** Runs in the page, and reports in its address: the browser tells that without an inspector of scripts. */
function reportFirstFrame([selector, lastPageKey, report]: [string, string, string]) {
  if (location.protocol === "about:") return;
  localStorage.setItem(lastPageKey, "dashboard");
  const observer = new MutationObserver(() => {
    const element = document.querySelector(selector);
    if (!element) return;
    observer.disconnect();
    // Reports in the frame that first lays the element out; the task runs right after that frame is painted.
    const sizeObserver = new ResizeObserver(() => {
      sizeObserver.disconnect();
      void scheduler.postTask(() => history.replaceState(null, "", report + performance.now()), {
        priority: "user-blocking",
      });
    });
    sizeObserver.observe(element);
  });
  observer.observe(document, { childList: true, subtree: true });
}
