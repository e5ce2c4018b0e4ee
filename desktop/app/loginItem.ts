import { spawn } from "node:child_process";
import type Electron from "electron";
import { program } from "./program";

const START_LIST = "HKCU\\Software\\Microsoft\\Windows\\CurrentVersion\\Run";

/** Enters the application into the list of programs that Windows starts at login, or takes it out. */
export function setLoginItemSettings({ openAtLogin, path, args = [] }: Electron.Settings): void {
  const command = [`"${path ?? process.execPath}"`, ...args].join(" ");
  const entry = ["/v", program.title, "/f"];
  const change = openAtLogin
    ? ["add", START_LIST, ...entry, "/d", command]
    : ["delete", START_LIST, ...entry];
  spawn("reg", change, { stdio: "ignore" }).on("error", () => {});
}
