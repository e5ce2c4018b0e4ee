import { defaultConfig } from "#model/config/appConfig";
import { agentMethods } from "./agentMethods";
import { automationMethods } from "./automationMethods";
import { ledgerMethods } from "./ledgerMethods";
import type { MethodTable } from "./methodTable";
import { terminalMethods } from "./terminalMethods";

/** Every request that the practice engine answers. */
export const allMethods: MethodTable = {
  ping: () => "pong",
  // The process ends itself; no reply is awaited.
  shutdown: () => null,
  setConfig(world, { config }) {
    world.applyConfig({ ...defaultConfig, ...config });
    return { applied: true };
  },
  ...ledgerMethods,
  ...terminalMethods,
  ...automationMethods,
  ...agentMethods,
};
