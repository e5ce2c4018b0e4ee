import { freezeDeep } from "../values/freezeDeep";
import {
  accountDefaults,
  agentServerDefaults,
  aiAnalysisDefaults,
  autopilotDefaults,
  remoteControlDefaults,
  terminalDefaults,
} from "./accountDefaults";
import { cryptoEngineDefaults } from "./cryptoEngineDefaults";
import { mainEngineDefaults } from "./mainEngineDefaults";
import { copyTradingDefaults, perpsEngineDefaults, strategyScriptDefaults } from "./otherEngineDefaults";

/** Every setting with its default, in the order in which settings are stored and sent. */
export const defaultConfig = freezeDeep({
  ...mainEngineDefaults,
  ...cryptoEngineDefaults,
  ...perpsEngineDefaults,
  ...copyTradingDefaults,
  ...strategyScriptDefaults,
  ...terminalDefaults,
  ...aiAnalysisDefaults,
  ...remoteControlDefaults,
  ...accountDefaults,
  ...agentServerDefaults,
  ...autopilotDefaults,
});

/** The one configuration of the application: host, engine and pages all read this record. */
export type AppConfig = typeof defaultConfig;

export type ConfigKey = keyof AppConfig;

/** The keys whose values are of this type. */
export type ConfigKeyOf<Value> = {
  [Key in ConfigKey]: AppConfig[Key] extends Value ? Key : never;
}[ConfigKey];

/** Keys to change with their new values; the others stay. */
export type ConfigPatch = Partial<AppConfig>;

export function withDefaultConfig(overrides: ConfigPatch): AppConfig {
  return { ...defaultConfig, ...overrides };
}
