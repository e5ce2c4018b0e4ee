/*
 * Checks the status words for the tray, and that a crash reads as retrying when either recovery
 * flag is set.
 */
import { expect, it, vi } from "vitest";
import type { BackendInfo, BackendStatus } from "#model/engine/backendInfo";
import { trayStatusText } from "./appTray";

vi.mock("electron", () => import("../testing/fakeElectron"));

// The "stopped" row has given up set, yet its text stays plain: the flags count only after a
// crash.
it.each<[BackendStatus, boolean, boolean, string]>([
  ["running", false, false, "backend running"],
  ["restarting", false, false, "backend starting…"],
  ["stopped", true, false, "backend stopped"],
  ["crashed", false, false, "backend crashed"],
  ["crashed", true, false, "backend crashed — retrying"],
  ["crashed", false, true, "backend crashed — retrying"],
])("an engine that is %s (given up: %s, retrying: %s) reads %j", (status, gaveUp, retrying, text) => {
  const engine = { info: () => ({ status }) as BackendInfo, recoveryState: () => ({ gaveUp, retrying }) };
  expect(trayStatusText(engine)).toBe(text);
});
