/*
 * Asks one test world for its health check three times, with the settings changed in between, and
 * looks up the rows by their id.
 */
import { expect, test } from "vitest";
import { startTestWorld } from "./testing/startTestWorld";

test("connections are off until they are wanted, then tell what is missing", async () => {
  const { world, call } = startTestWorld({ pastDays: 0 });
  const read = async (deep: boolean) => {
    const { rows } = await call("healthCheck", { deep });
    return Object.fromEntries(rows.map((row) => [row.id, row]));
  };
  // `expect.anything()` doesn't match null, so a row that is off must still offer an action.
  const off = { status: "off", action: expect.anything() };
  expect(await read(false)).toMatchObject({ ai: off, agents: off, http: off, remote: off });

  world.applyConfig({
    ...world.config,
    aiEnabled: true,
    mcpEnabled: true,
    mcpHttpEnabled: true,
    remoteEnabled: true,
  });
  expect(await read(false)).toMatchObject({
    engine: { status: "ok", tested: true },
    ai: { status: "fail", tested: false, fix: expect.stringContaining("Settings") },
    agents: { status: "warn" },
    http: { status: "warn", tested: false },
    remote: { status: "warn" },
  });
  // Only the deep check marks rows with `network` as tested, so this one is deep.
  await call("aiSetKey", { provider: world.config.aiProvider, key: "made-up" });
  expect(await read(true)).toMatchObject({ ai: { status: "ok", tested: true }, wallet: { tested: true } });
});
