/*
 * Checks that a loaded quick start is still recognised after other settings change, and that
 * loading one overrides what was switched on before.
 */
import { expect, it } from "vitest";
import { withDefaultConfig } from "#model/config/appConfig";
import { quickStartActive, quickStartPresets } from "./quickStartPresets";

it("tells the loaded quick start from the others, whatever else was changed since", () => {
  for (const preset of quickStartPresets) {
    // Neither a threshold held as text nor a changed order size may hide the loaded preset.
    const config = withDefaultConfig({
      ...preset.patch,
      crypto15mEntryThreshold: "0.7" as never,
      crypto15mOrderSize: 99,
    });
    // Expecting exactly one match also keeps any two presets from sharing all their identifying
    // values.
    expect(quickStartPresets.filter((other) => quickStartActive(other, config))).toEqual([preset]);
    expect(quickStartActive(preset, { ...config, crypto15mDirectionMode: "contrarian" })).toBe(false);
    expect(quickStartActive(preset, null)).toBe(false);
  }
});

it("bets 5 contracts and holds them to settlement, whatever was switched on before", () => {
  const before = {
    crypto15mStreakSizing: true,
    crypto15mSellIntoStrength: true,
    crypto15mExitThreshold: 0.4,
  };
  for (const { patch } of quickStartPresets) {
    // The patch is spread last, so a key it left out would let the earlier value through and fail
    // here.
    expect({ ...before, ...patch }).toMatchObject({
      crypto15mOrderSize: 5,
      crypto15mStreakSizing: false,
      crypto15mSellIntoStrength: false,
      crypto15mExitThreshold: 0,
    });
  }
});
