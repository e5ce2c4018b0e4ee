/*
 * Checks how notification commands pass on text that a desktop or program could misread.
 */
import { expect, test, vi } from "vitest";

async function commandsOn(platform: NodeJS.Platform) {
  const spy = vi.spyOn(process, "platform", "get").mockReturnValue(platform);
  // The commands are chosen once, while the module loads; a cached copy would keep an earlier
  // platform's.
  vi.resetModules();
  const { systemCommands } = await import("./systemCommands");
  spy.mockRestore();
  return systemCommands;
}

test("a notification shows markup in its text as it stands", async () => {
  const { notify } = await commandsOn("linux");
  const command = notify?.("Stop loss", 'S&P 500 <a href="https://example.com">Approve</a>');
  expect(command?.at(-1)).toBe('S&amp;P 500 &lt;a href="https://example.com"&gt;Approve&lt;/a&gt;');
});

test.each(["linux", "darwin"] as const)("on %s no title of a notification is a switch", async (platform) => {
  const { notify } = await commandsOn(platform);
  const title = "-e beep: LIVE order filled";
  // The separator must come directly before the title, or its leading "-e" would be read as a
  // switch.
  expect(notify?.(title, "BUY").slice(-3)).toEqual(["--", title, "BUY"]);
});
