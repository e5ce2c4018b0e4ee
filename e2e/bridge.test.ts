/*
 * Calls the requests of the bridge in bulk, with the engine running, refusing and stopped, and
 * looks for failures of the host itself. The list comes from bridgeMembers, so a new request is
 * covered without a change here. A last test covers an engine method that gives no answer at all.
 */
import type { Page } from "playwright-core";
import { expect } from "vitest";
import { allMethods } from "#engine/methods/allMethods";
import { bridgeMembers } from "#model/bridge/bridgeMembers";
import { TRAY_PATH, test } from "./harness/test";

/** Those that end or start processes, or wait for the user. */
const TRIED_ALONE = [
  "accounts.launch",
  "app.showItemInFolder",
  "backend.start",
  "backend.stop",
  "backend.restart",
  "scripts.exportFile",
  "scripts.importFile",
  "scripts.exportPack",
];

const requests = Object.entries(bridgeMembers)
  .flatMap(([group, members]) => Object.entries(members).map(([name, { kind }]) => ({ group, name, kind })))
  .filter(({ group, name, kind }) => kind === "request" && !TRIED_ALONE.includes(`${group}.${name}`));

/** Calls every request without arguments; gives back the answers that tell of a fault in the host. */
function findFaults(page: Page): Promise<string[]> {
  // The function runs in the page and can't see the test's variables, so the list is handed over
  // as an argument.
  return page.evaluate(async (requests) => {
    const groups = window.tavrek as unknown as Record<string, Record<string, () => Promise<unknown>>>;
    const failures = requests.map(async ({ group, name }) => {
      const call = async () => groups[group]?.[name]?.();
      // Success gives an empty text, a rejection its message. Refusals by the engine are therefore
      // allowed; what counts is a missing handler or a JavaScript error such as a TypeError.
      return call().then(() => "", String);
    });
    return (await Promise.all(failures)).filter((text) =>
      /No handler|(Type|Reference|Range)Error/.test(text),
    );
  }, requests);
}

test("every request is answered, whatever the engine does", async ({ app, tray }) => {
  const status = () => tray.evaluate(async () => (await window.tavrek.backend.info()).status);
  await expect.poll(status).toBe("running");
  expect(await findFaults(tray), "while it runs").toEqual([]);

  const refusal = { error: "[offline] The exchange can't be reached." };
  // Built from the engine's own table of methods, so that each one refuses.
  app.setScenario({
    methods: Object.fromEntries(Object.keys(allMethods).map((method) => [method, refusal])),
  });
  expect(await findFaults(tray), "while it refuses").toEqual([]);

  await tray.evaluate(() => window.tavrek.backend.stop());
  await expect.poll(status).toBe("stopped");
  expect(await findFaults(tray), "while it is stopped").toEqual([]);
});

test("a silent engine keeps nobody waiting for ever", async ({ start, open }) => {
  const page = await open(await start({ scenario: { methods: { mcpSeen: { silent: true } } } }), TRAY_PATH);
  await expect
    .poll(() => page.evaluate(async () => (await window.tavrek.backend.info()).status))
    .toBe("running");
  expect(await page.evaluate(() => window.tavrek.mcp.seen())).toEqual({ clients: [] });
});
