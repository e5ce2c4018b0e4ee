/*
 * Interrupts a download halfway and checks what the next two starts do. Three launchers run one
 * after the other in one temporary clone, whose install.js adds a character to `requests` and then
 * hangs. The mark that the first leaves behind stops the second, and deleting it lets the third
 * download again.
 */
import { spawn } from "node:child_process";
import { once } from "node:events";
import { existsSync, mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { text } from "node:stream/consumers";
import { pathToFileURL } from "node:url";
import { expect, it } from "vitest";

/**
 * The interval keeps the installer alive, so the download can't end before the signal comes.
 */
const ENDLESS = `require("node:fs").appendFileSync("requests", "x"); setInterval(() => {}, 1000);`;

// Windows has no groups of processes that hear of Ctrl+C together.
it.skipIf(process.platform === "win32")(
  "a download that was interrupted holds up no start until the user wants it again",
  async () => {
    const folder = mkdtempSync(join(tmpdir(), "clone "));
    mkdirSync(join(folder, "build"));
    writeFileSync(join(folder, "install.js"), ENDLESS);
    const requests = join(folder, "requests");
    const countRequests = () => (existsSync(requests) ? readFileSync(requests, "utf8").length : 0);
    const start = () => {
      const module = pathToFileURL(join(import.meta.dirname, "downloadElectron.mjs"));
      const code = `import { downloadElectron } from "${module}"; downloadElectron(".");`;
      return spawn(process.execPath, ["--input-type=module", "--eval", code], {
        cwd: folder,
        detached: true,
      });
    };

    const first = start();
    await expect.poll(countRequests, { timeout: 15_000 }).toBe(1);
    // The negative number addresses the whole group. Launcher and installer both die, so the
    // launcher never gets to remove its mark.
    process.kill(-(first.pid ?? 0), "SIGINT");
    await once(first, "close");

    const second = start();
    expect(await text(second.stderr)).toContain("delete build/electron-download to try again");
    // Still 1, as the second start failed before it ran the installer.
    expect(countRequests()).toBe(1);

    rmSync(join(folder, "build/electron-download"));
    const third = start();
    await expect.poll(countRequests, { timeout: 15_000 }).toBe(2);
    process.kill(-(third.pid ?? 0), "SIGINT");
    await once(third, "close");
    rmSync(folder, { recursive: true });
  },
);
