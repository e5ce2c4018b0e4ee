import { chmodSync, existsSync, mkdtempSync, readFileSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";

/** Which a browser leaves in its profile folder, and forgets there. */
export const PORT_FILE = "DevToolsActivePort";

/** A program that starts the browser without a screen, and with a port through which its window can be found. */
export function makeUnseenBrowser(browser: string): string {
  const path = join(mkdtempSync(join(tmpdir(), "tavrek-browser-")), "browser");
  writeFileSync(path, `#!/bin/sh\nexec "${browser}" --headless=new --remote-debugging-port=0 "$@"\n`);
  chmodSync(path, 0o755);
  return path;
}

/** Where the browser of a profile folder can be reached; null until it can. */
export function findUnseenBrowser(profileFolder: string): string | null {
  const portFile = join(profileFolder, PORT_FILE);
  const port = existsSync(portFile) && readFileSync(portFile, "utf8").split("\n")[0];
  return port ? `http://127.0.0.1:${port}` : null;
}
