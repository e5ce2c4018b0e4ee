import { type ChildProcess, spawn } from "node:child_process";
import type { Readable, Writable } from "node:stream";
import type { Rectangle } from "electron";
import { hostSwitches } from "../app/commandLine";
import { OWN_WINDOW_PARAM } from "../ipc/messages";
import { blankPage } from "../server/blankPage";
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

type WindowState = "normal" | "minimized" | "maximized";

interface BrowserWindowInfo {
  windowId: number;
  bounds: { windowState: WindowState; left: number; top: number; width: number; height: number };
}

interface ChromiumWindowOptions {
  program: string;
  profileFolder: string;
  /** Holds a key, so it goes through the pipe: every user of a computer can read command lines. */
  address: string;
  bounds: Partial<Rectangle>;
  /** The user closed the window, or the browser could not start. */
  onClosed(): void;
}

/** A browser process with one window and none of a browser's bars. */
export class ChromiumWindow {
  readonly #process: ChildProcess;
  readonly #pipe: BrowserPipe;
  readonly #address: URL;
  #targetId: string | null = null;
  #hasOpened = false;

  constructor(options: ChromiumWindowOptions) {
    this.#address = new URL(options.address);
    this.#address.searchParams.set(OWN_WINDOW_PARAM, "own");
    this.#process = spawn(options.program, browserArguments(options), {
      stdio: ["ignore", "ignore", "ignore", "pipe", "pipe"],
    });
    const handleEnd = () => {
      if (!this.#hasOpened && !this.#process.killed)
        console.log(`${options.program} ended without a window. Open ${options.address} in another browser.`);
      options.onClosed();
    };
    this.#process.on("error", handleEnd);
    this.#process.on("exit", handleEnd);
    const [, , , input, output] = this.#process.stdio;
    this.#pipe = new BrowserPipe(input as Writable, output as Readable, (event, { targetInfo, targetId }) => {
      if (event === "Target.targetCreated")
        this.#adoptTarget(targetInfo as { type: string; targetId: string });
      if (event === "Target.targetDestroyed" && targetId === this.#targetId) this.close();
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

  close(): void {
    this.#process.kill();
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

function browserArguments({ address, profileFolder, bounds }: ChromiumWindowOptions): string[] {
  const { x, y, width, height } = bounds;
  return [
    `--app=${new URL(blankPage.path, address).href}`,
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
