/*
 * Times how long the app's start command and a bare browser take to reach a ready page, and
 * reports the ratio of the medians, which depends less on the machine than milliseconds would.
 * Both go through the same routine: start a process, poll its page through the browser's debugging
 * interface, stop the clock and end the process group.
 */
import { spawn } from "node:child_process";
import { once } from "node:events";
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { setTimeout as delay } from "node:timers/promises";
import { WebSocket } from "ws";
import { findUnseenBrowser, PORT_FILE, UNSEEN } from "#e2e/harness/unseenBrowser";
import { findBrowser } from "#scripts/findBrowser.mjs";
import type { BenchResult } from "./benchResult";
import { median } from "./median";

const BROWSER = findBrowser() ?? "";
const ROUNDS = 7;
const POLL_MS = 5;

/** From the command to a page that has its state, against the same browser with an empty page. */
export async function benchStart(): Promise<BenchResult> {
  const home = mkdtempSync(join(tmpdir(), "tavrek-start-"));
  const application: number[] = [];
  const emptyPage: number[] = [];
  // The two starts alternate, so a slow spell of the machine can fall on both. The folders stay
  // from round to round, so only the first starts on new ones, and the median of seven keeps that
  // round from deciding the figure.
  for (let round = 0; round < ROUNDS; round++) {
    application.push(await timeApplication(home));
    emptyPage.push(await timeEmptyPage(home));
  }
  rmSync(home, { recursive: true, force: true, maxRetries: 5 });
  return {
    name: "npm start to a page with its state, times an empty page",
    value: median(application) / median(emptyPage),
    limit: 2,
    mustBe: "below",
  };
}

interface TimedStart {
  command: string[];
  env?: Record<string, string>;
  /** The browser's profile. */
  profile: string;
  /** A script that gives true in the page as soon as it is ready. */
  isReady: string;
}

function timeApplication(home: string): Promise<number> {
  // The state comes as a promise, so the page counts as ready when that is fulfilled, not as soon
  // as the bridge exists.
  return timeStart({
    command: ["npm", "start", "--", ...UNSEEN],
    env: {
      TAVREK_ENGINE: "practice",
      TAVREK_BROWSER: BROWSER,
      DISPLAY: ":0",
      HOME: home,
      XDG_CONFIG_HOME: home,
    },
    profile: join(home, "Tavrek Wendrel/browser"),
    isReady: "window.tavrek ? tavrek.state.get().then(() => true) : false",
  });
}

function timeEmptyPage(home: string): Promise<number> {
  const profile = join(home, "empty");
  // The protocol is checked too, because a blank page shown before the data address may already be
  // complete.
  return timeStart({
    command: [
      BROWSER,
      ...UNSEEN,
      "--no-sandbox",
      "--no-first-run",
      `--user-data-dir=${profile}`,
      "--app=data:text/html,",
    ],
    profile,
    isReady: "location.protocol === 'data:' && document.readyState === 'complete'",
  });
}

async function timeStart({ command, env, profile, isReady }: TimedStart): Promise<number> {
  const [program = "", ...args] = command;
  // A port file left by the round before would point to a browser that has ended.
  rmSync(join(profile, PORT_FILE), { force: true });
  const startedAt = performance.now();
  // On POSIX systems, detached gives the child a process group of its own, which the kill below
  // needs.
  const child = spawn(program, args, {
    env: { ...process.env, ...env },
    stdio: "ignore",
    detached: true,
  });
  while (!(await evaluateInPage(profile, isReady))) {
    if (child.exitCode !== null) throw new Error(`"${command.join(" ")}" ended before its page was there.`);
    await delay(POLL_MS);
  }
  const elapsedMs = performance.now() - startedAt;
  // A negative id signals the whole group, so the browser that npm started ends too, not just npm.
  process.kill(-(child.pid ?? 0));
  await once(child, "exit");
  return elapsedMs;
}

/** Evaluates a script in the browser's page; false while there is no page. */
async function evaluateInPage(profile: string, script: string): Promise<boolean> {
  const browser = findUnseenBrowser(profile);
  if (!browser) return false;
  const targets = (await (await fetch(`${browser}/json/list`)).json()) as {
    type: string;
    webSocketDebuggerUrl: string;
  }[];
  const page = targets.find(({ type }) => type === "page");
  if (!page) return false;
  const channel = new WebSocket(page.webSocketDebuggerUrl);
  await once(channel, "open");
  channel.send(
    JSON.stringify({ id: 1, method: "Runtime.evaluate", params: { expression: script, awaitPromise: true } }),
  );
  // One request was sent and no events were switched on, so the first message is taken as the
  // answer.
  const [answer] = await once(channel, "message");
  channel.close();
  // The outer result is the protocol's reply, the inner one the outcome of the script. A script
  // that threw has no value of true there and counts as not ready.
  return JSON.parse(String(answer)).result?.result?.value === true;
}
