import { defaultConfig } from "../../model/config/appConfig";
import type { MethodTable } from "./methodTable";

export const hostMethods: MethodTable<"ping" | "shutdown" | "setConfig"> = {
  ping: () => "pong",
  // The server ends the engine; no reply is awaited.
  shutdown: () => null,
  setConfig: (world, { config }) => {
    world.applyConfig({ ...defaultConfig, ...config });
    return { applied: true };
  },
};
