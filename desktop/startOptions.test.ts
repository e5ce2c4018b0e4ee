/*
 * Checks which profile folder a browser program gets, with the user data folder faked.
 */
import { homedir } from "node:os";
import { join } from "node:path";
import { expect, it, vi } from "vitest";
import { browserProfile } from "./startOptions";

vi.mock("./app/folders", () => ({ getPath: () => "/home/ada/.config/Tavrek Wendrel" }));
// Replaces one function and keeps the rest, so the snap counts as installed on whatever machine
// runs this.
vi.mock("node:fs", async (load) => ({
  ...(await load<object>()),
  existsSync: (path: string) => path === "/snap/bin/chromium",
}));

it.each([
  ["/usr/bin/google-chrome", "/"],
  ["/snap/bin/chromium", join(homedir(), "snap/chromium/common")],
  ["/usr/bin/chromium-browser", join(homedir(), "snap/chromium/common")],
])("%s keeps its profile where it may write", (program, place) => {
  expect(browserProfile(program)).toBe(join(place, "/home/ada/.config/Tavrek Wendrel/browser"));
});
