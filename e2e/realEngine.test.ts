/*
 * Starts the app with engines that are real programs, written to disk by the tests and named in
 * TAVREK_ENGINE. One is a small Node script that records each configuration it receives, to check
 * what reaches an engine after practice. The other is taken out of the guide's text and run as it
 * stands, then used from the balance to a filled paper order.
 */
import { spawnSync } from "node:child_process";
import { once } from "node:events";
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect } from "vitest";
import { configure, readConfig } from "./harness/controls";
import { passOnboarding } from "./harness/passOnboarding";
import { test } from "./harness/test";
import { openPage } from "./harness/walkPages";

const isWindows = process.platform === "win32";

/** Takes every request, and writes down each configuration that it is given. */
const ENGINE = `#!${process.execPath}
const { appendFileSync } = require("node:fs");
const write = (record) => console.log(JSON.stringify(record));
write({ type: "event", name: "backend:ready" });
require("node:readline").createInterface({ input: process.stdin }).on("line", (line) => {
  const { id, method, params } = JSON.parse(line);
  if (method === "shutdown") process.exit(0);
  if (method === "setConfig") appendFileSync(__filename + ".configs", JSON.stringify(params.config) + "\\n");
  write({ type: "rpc", id, ok: true, result: {} });
});
`;

test("what was switched to Live in practice spends no real money", async ({ start, open, skip }) => {
  skip(isWindows, "an engine is a program there, and not a script");
  const practice = await start();
  const practicePage = await open(practice);
  await passOnboarding(practicePage);
  await configure(practicePage, { accountMode: "live", enableTrading: true, mcpTradeMode: "live" });
  // The whole configuration is kept, so that the comparison below also notices a setting that
  // changed unasked.
  const chosen = await readConfig(practicePage);
  practice.process.kill();
  // The second app uses the same home folder, so the first must have ended before it starts. The
  // listener is added in the same turn as the kill, and can't miss the exit.
  await once(practice.process, "exit");

  const engine = join(practice.home, "engine.cjs");
  // The file must be executable, as the app runs it directly through its first line. The .cjs
  // ending makes Node accept require whatever a package.json says.
  writeFileSync(engine, ENGINE, { mode: 0o755 });
  const app = await start({ home: practice.home, env: { TAVREK_ENGINE: engine } });
  const page = await open(app);
  const notice = page.getByRole("status").filter({ hasText: "The app is in Paper now" });
  await notice.waitFor();
  // The engine appends one line for each configuration, and the first line is what counts: a
  // correction sent later would have left it in live mode for a while. Until the file is there the
  // read throws, and the poll tries again.
  const readFirstConfig = () => JSON.parse(readFileSync(`${engine}.configs`, "utf8").split("\n")[0] ?? "");
  // Just the account goes back to paper. enableTrading and the agents' live mode must arrive as
  // they were chosen.
  const inPaper = { ...chosen, accountMode: "paper", terminalPaperMode: true };
  await expect.poll(readFirstConfig).toEqual(inPaper);
  await notice.getByRole("button", { name: "Close this notice" }).click();
  await notice.waitFor({ state: "detached" });
});

test("the engine in the guide for authors shows all that the guide says", async ({ start, open, skip }) => {
  // When python3 can't be started at all, status is null, which also differs from 0 and skips the
  // test.
  skip(isWindows || spawnSync("python3", ["--version"]).status !== 0, "there is no Python to run it");
  // The path is relative, so the tests have to be run from the folder that contains model.
  const guide = readFileSync("model/engine/README.md", "utf8");
  // The s flag lets the dot cross line ends, and the lazy match stops at the first closing fence,
  // so one block of Python is taken.
  const [, program = ""] = /```python\n(.*?)```/s.exec(guide) ?? [];
  const folder = mkdtempSync(join(tmpdir(), "tavrek-guide-"));
  const engine = join(folder, "engine");
  writeFileSync(engine, `#!/usr/bin/env python3\n${program}`, { mode: 0o755 });
  // Called with --mcp, the program must exit with 1 and print nothing to its standard output.
  expect(spawnSync(engine, ["--mcp"], { input: "{}\n" })).toMatchObject({ status: 1, stdout: Buffer.of() });

  const page = await open(await start({ env: { TAVREK_ENGINE: engine } }));
  await passOnboarding(page);
  await page.getByText("$100.00").first().waitFor();
  await openPage(page, "Bot positions");
  await page.getByRole("row", { name: /Will it snow\?/ }).waitFor();
  await openPage(page, "Discover");
  await page.getByRole("main").getByRole("button", { name: "Will it rain tomorrow?" }).first().click();
  await page.getByLabel("Size (contracts)").fill("10");
  await page.getByRole("button", { name: "Review paper buy 10 YES" }).click();
  // Ten contracts at 42¢ come to $4.20, so the text checks the price, the size and the sum
  // together.
  await page.getByText("Buying 10 YES at 42¢ for $4.20.").waitFor();
  await page.getByRole("button", { name: "Confirm" }).click();
  await page.getByRole("button", { name: "See it on Track → Paper" }).click();
  await page.getByText("asked 10 @ 42¢ · filled 10").waitFor();
  rmSync(folder, { recursive: true });
});
