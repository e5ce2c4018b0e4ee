import type Electron from "electron";

/** What the host asked of Chromium. */
export const hostSwitches: string[] = [];

export const commandLine: Pick<Electron.CommandLine, "appendSwitch"> = {
  appendSwitch: (name, value) => void hostSwitches.push(value ? `--${name}=${value}` : `--${name}`),
};
