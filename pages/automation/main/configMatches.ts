import type { AppConfig, ConfigKey } from "#model/config/appConfig";

const skippedKeyPattern = /^(crypto15m|copy|script)|^(enableTrading|network|statsChartWindowHours)$/;

/** Whether the example is what is loaded, whatever the engine's switch and the separate engines are set to. */
export function configMatches(current: AppConfig, example: AppConfig): boolean {
  return (Object.keys(example) as ConfigKey[]).every(
    (key) =>
      skippedKeyPattern.test(key) ||
      JSON.stringify(current[key] ?? null) === JSON.stringify(example[key] ?? null),
  );
}
