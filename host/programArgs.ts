import { app } from "electron";

/** What this program needs to start the application again: a development build is handed to it by its path. */
export function programArgs(): string[] {
  return process.defaultApp ? [app.getAppPath()] : [];
}
