import { expect, test } from "vitest";
import { systemCommands } from "./systemCommands";

test.runIf(process.platform === "linux")("a notification shows markup in its text as it stands", () => {
  const command = systemCommands.notify?.("Stop loss", 'S&P 500 <a href="https://example.com">Approve</a>');
  expect(command?.at(-1)).toBe('S&amp;P 500 &lt;a href="https://example.com"&gt;Approve&lt;/a&gt;');
});
