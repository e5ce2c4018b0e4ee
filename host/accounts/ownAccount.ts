import { app } from "electron";
import { AccountFolders } from "./accountFolders";
import { accountNameFromArgs } from "./accountNames";

let folders: AccountFolders | undefined;

/**
 * Points the application's data folder at the account that this process was started for. Settings, logs, the
 * engine's files and the lock against a second start all follow it.
 */
export function selectAccountFolder(): void {
  folders = new AccountFolders(app.getPath("userData"), accountNameFromArgs(process.argv));
  app.setPath("userData", folders.openOwnFolder());
}

/** The accounts as this process sees them. */
export function accountFolders(): AccountFolders {
  if (!folders) throw new Error("No account was selected at start.");
  return folders;
}
