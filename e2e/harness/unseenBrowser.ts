import { existsSync, readFileSync } from "node:fs";
import { join } from "node:path";

/** Switches for an application whose window a test can find. macOS would ask for the home folder's keychain. */
export const FINDABLE = ["--remote-debugging-port=0", "--use-mock-keychain"];
/** The same, with a window that shows on no screen. */
export const UNSEEN = [...FINDABLE, "--headless=new"];

/** Which a browser leaves in its profile folder, and forgets there. */
export const PORT_FILE = "DevToolsActivePort";

/** Where the browser of a profile folder can be reached; null until it can. */
export function findUnseenBrowser(profileFolder: string): string | null {
  const portFile = join(profileFolder, PORT_FILE);
  const port = existsSync(portFile) && readFileSync(portFile, "utf8").split("\n")[0];
  return port ? `http://127.0.0.1:${port}` : null;
}
