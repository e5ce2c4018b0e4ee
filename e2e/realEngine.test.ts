import { once } from "node:events";
import { readFileSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { expect } from "vitest";
import { configure, readConfig } from "./harness/controls";
import { passOnboarding } from "./harness/passOnboarding";
import { test } from "./harness/test";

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
  const chosen = await readConfig(practicePage);
  practice.process.kill();
  await once(practice.process, "exit");

  const engine = join(practice.home, "engine.cjs");
  writeFileSync(engine, ENGINE, { mode: 0o755 });
  const app = await start({ home: practice.home, env: { TAVREK_ENGINE: engine } });
  const page = await open(app);
  const notice = page.getByRole("status").filter({ hasText: "The app is in Paper now" });
  await notice.waitFor();
  const readFirstConfig = () => JSON.parse(readFileSync(`${engine}.configs`, "utf8").split("\n")[0] ?? "");
  const inPaper = { ...chosen, accountMode: "paper", terminalPaperMode: true };
  await expect.poll(readFirstConfig).toEqual(inPaper);
  await notice.getByRole("button", { name: "Close this notice" }).click();
  await notice.waitFor({ state: "detached" });
});
