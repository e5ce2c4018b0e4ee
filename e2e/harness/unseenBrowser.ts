import { existsSync, readFileSync } from "node:fs";
import { join } from "node:path";

/** Starts the browser that the variable SEEN_BROWSER names, but shows nothing. */
export const unseenBrowser = join(import.meta.dirname, "unseen-browser.sh");

/** Which a browser leaves in its profile folder, and forgets there. */
export const PORT_FILE = "DevToolsActivePort";

/** Where the browser of a profile folder can be reached; null until it can. */
export function findUnseenBrowser(profileFolder: string): string | null {
  const portFile = join(profileFolder, PORT_FILE);
  const port = existsSync(portFile) && readFileSync(portFile, "utf8").split("\n")[0];
  return port ? `http://127.0.0.1:${port}` : null;
}
