import { spawn } from "node:child_process";
import { once } from "node:events";
import { existsSync, mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { pathToFileURL } from "node:url";
import { expect, it } from "vitest";

const ENDLESS = `require("node:fs").appendFileSync("requests", "x"); setInterval(() => {}, 1000);`;

// Windows has no groups of processes that hear of Ctrl+C together.
it.skipIf(process.platform === "win32")(
  "a download that was interrupted doesn't hold up the next start",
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
    process.kill(-(first.pid ?? 0), "SIGINT");
    await once(first, "close");

    expect(await once(start(), "close")).toEqual([0, null]);
    expect(countRequests()).toBe(1);
    rmSync(folder, { recursive: true });
  },
);
