import { type ChildProcess, spawn } from "node:child_process";
import { readlinkSync, rmSync } from "node:fs";
import { hostname } from "node:os";
import { join } from "node:path";
import type { Readable, Writable } from "node:stream";
import type { Rectangle } from "electron";
import { hostSwitches } from "../app/commandLine";
import { OWN_WINDOW_PARAM } from "../ipc/messages";
import { blankPage } from "../server/blankPage";
import type { PageAddresses } from "../server/pageServer";
import { BrowserPipe } from "./browserPipe";

/** The window shows one application: it starts sooner without what browsers do for other sites and their maker. */
const NO_BROWSING = [
  "--no-first-run",
  "--no-default-browser-check",
  "--disable-background-networking",
  "--disable-component-update",
  "--disable-default-apps",
  "--disable-sync",
];

/** From the request to end until the termination signal, and from there until the browser is killed. */
const CLOSING_MAX_MS = 4000;
const TERMINATION_MAX_MS = 2000;

type WindowState = "normal" | "minimized" | "maximized";

interface BrowserWindowInfo {
  windowId: number;
  bounds: { windowState: WindowState; left: number; top: number; width: number; height: number };
}

interface ChromiumWindowOptions {
  program: string;
  profileFolder: string;
  /** Its own holds a key, so it goes through the pipe: every user of a computer can read command lines. */
  addresses: PageAddresses;
  bounds: Partial<Rectangle>;
  /** The user closed the window, or the browser could not start. */
  onClosed(): void;
}

const runningBrowsers = new Set<ChromiumWindow>();

/** Resolves once none of them runs any more: one that outlived its application would break off what it still writes. */
export async function closeBrowsers(): Promise<void> {
  await Promise.all([...runningBrowsers].map((browser) => browser.close()));
}

/** A browser process with one window and none of a browser's bars. */
export class ChromiumWindow {
  readonly #process: ChildProcess;
  readonly #pipe: BrowserPipe;
  readonly #address: URL;
  readonly #end: Promise<unknown>;
  isClosing = false;
  #targetId: string | null = null;
  #hasOpened = false;

  constructor(options: ChromiumWindowOptions) {
    this.#address = new URL(options.addresses.ownWindow);
    this.#address.searchParams.set(OWN_WINDOW_PARAM, "own");
    removeForeignLock(options.profileFolder);
    this.#process = spawn(options.program, browserArguments(options), {
      stdio: ["ignore", "ignore", "ignore", "pipe", "pipe"],
      // Ctrl+C in the terminal would break it off. It ends by itself when the pipe breaks.
      detached: process.platform !== "win32",
    });
    runningBrowsers.add(this);
    this.#end = new Promise((resolve) => this.#process.on("error", resolve).on("exit", resolve));
    void this.#end.then(() => {
      runningBrowsers.delete(this);
      if (!this.#hasOpened && !this.isClosing)
        console.log(
          `${options.program} ended without a window. Open ${options.addresses.browsers} in another browser.`,
        );
      options.onClosed();
    });
    const [, , , input, output] = this.#process.stdio;
    this.#pipe = new BrowserPipe(input as Writable, output as Readable, (event, { targetInfo, targetId }) => {
      if (event === "Target.targetCreated")
        this.#adoptTarget(targetInfo as { type: string; targetId: string });
      if (event === "Target.targetDestroyed" && targetId === this.#targetId) {
        void this.close();
        this.#closeBrowser();
      }
    });
    this.#command("Target.setDiscoverTargets", { discover: true });
  }

  async setState(windowState: WindowState): Promise<void> {
    const { windowId } = await this.#readWindow();
    void this.#command("Browser.setWindowBounds", { windowId, bounds: { windowState } });
  }

  /** Null when the window was closed meanwhile. */
  async readPlacement(): Promise<{ state: WindowState; bounds: Rectangle } | null> {
    const { bounds } = await this.#readWindow();
    if (!bounds) return null;
    const { windowState, left, top, width, height } = bounds;
    return { state: windowState, bounds: { x: left, y: top, width, height } };
  }

  focus(): void {
    void this.#command("Target.activateTarget", { targetId: this.#targetId });
  }

  async close(): Promise<void> {
    if (!this.isClosing) {
      this.isClosing = true;
      // A page that goes with its browser doesn't get to store what was typed.
      void this.#command("Target.closeTarget", { targetId: this.#targetId }).then(
        ({ success }) => success || this.#closeBrowser(),
      );
      const insist = setTimeout(() => this.#process.kill(), CLOSING_MAX_MS);
      const kill = setTimeout(() => this.#process.kill("SIGKILL"), CLOSING_MAX_MS + TERMINATION_MAX_MS);
      void this.#end.then(() => [insist, kill].forEach(clearTimeout));
    }
    await this.#end;
  }

  /** Has it write what it holds and tidy up after itself, which it doesn't on a signal. */
  #closeBrowser(): void {
    void this.#command("Browser.close");
  }

  /** The first page is the window's. */
  async #adoptTarget({ type, targetId }: { type: string; targetId: string }): Promise<void> {
    if (type !== "page" || this.#targetId) return;
    this.#targetId = targetId;
    const { sessionId } = await this.#command("Target.attachToTarget", { targetId, flatten: true });
    await this.#command("Browser.setPermission", {
      origin: this.#address.origin,
      permission: { name: "notifications" },
      setting: "granted",
    });
    await this.#command("Page.navigate", { url: this.#address.href }, sessionId as string);
    this.#hasOpened = true;
    await this.#command("Target.detachFromTarget", { sessionId });
  }

  #readWindow(): Promise<Partial<BrowserWindowInfo>> {
    return this.#command("Browser.getWindowForTarget", { targetId: this.#targetId });
  }

  /** Answers nothing instead of failing: the user may close the window at any moment. */
  #command(...command: Parameters<BrowserPipe["command"]>): Promise<Record<string, unknown>> {
    return this.#pipe.command(...command).catch(() => ({}));
  }
}

/**
 * A browser that was killed leaves its lock, a link to the computer's name and its own id. Once that name has changed,
 * no browser would open the profile again. The host's own lock keeps other applications from it.
 */
export function removeForeignLock(profileFolder: string): void {
  const lock = join(profileFolder, "SingletonLock");
  try {
    if (readlinkSync(lock).replace(/-\d+$/, "") !== hostname()) rmSync(lock);
  } catch {
    // There is none.
  }
}

function browserArguments({ addresses, profileFolder, bounds }: ChromiumWindowOptions): string[] {
  const { x, y, width, height } = bounds;
  return [
    `--app=${new URL(blankPage.path, addresses.ownWindow).href}`,
    `--user-data-dir=${profileFolder}`,
    "--remote-debugging-pipe",
    ...NO_BROWSING,
    ...hostSwitches,
    ...(width && height ? [`--window-size=${width},${height}`] : []),
    ...(x !== undefined && y !== undefined ? [`--window-position=${x},${y}`] : []),
    // Like Electron, which is a Chromium itself, the application takes switches for it.
    ...process.argv.slice(2).filter((arg) => arg.startsWith("--")),
    // Chromium has no sandbox for root. The second switch hides the warning bar that the first brings.
    ...(process.getuid?.() === 0 ? ["--no-sandbox", "--test-type"] : []),
  ];
}
