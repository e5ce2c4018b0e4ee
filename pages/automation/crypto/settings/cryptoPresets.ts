/*
 * Offers the crypto engine's ready-made configurations as plain data: a name and a hint for the
 * reader, and a patch of settings to store. A patch either starts from a shared entry of
 * cryptoPresetBases and adds its own keys, or, as in the last preset, spells out its keys with no
 * base. Nothing is computed or checked here, so a wrong number goes straight into the patch. The
 * hints quote the same numbers as the patches in words, such as 0.9985 as 99.85% and
 * crypto15mTimeDelayMin 2 as the final 2 minutes, so the two have to be changed together.
 */
import type { EnginePreset } from "../../widgets/PresetBar";
import { cryptoPresetBases } from "../cryptoPresetBases";

/**
 * In an object literal the later key wins, so the keys written below a spread override the base;
 * moving the spread to the end would let the base undo them. Prices and probabilities are
 * fractions of one: the band of "fav-90-95" is stored as 0.9 to 0.95 and described as 90–95¢.
 * Where crypto15mExitThreshold is 0, no stop price is set and the position is held to settlement.
 * A key that neither the base nor the patch names is left out of the patch altogether, so a
 * setting that a preset depends on must be written in one of the two.
 */
export const cryptoPresets: readonly EnginePreset[] = [
  {
    id: "sniper",
    name: "Settlement Sniper",
    hint: 'The tuned config: only strike in the FINAL 2 MINUTES when the live-spot model is ≥99.85% sure (≈3σ) and the lagging book still leaves ≥2¢ of fee-net edge. Its one measurement is in-sample and pre-TWAP: +3.2¢/contract, 91% win rate (n=151) on a real-book replay of 15m windows from Jul 3–5, the same panel it was tuned on, before the Aug 7 switch to Chainlink 60s-TWAP settlement and on data since pruned, so it cannot be re-run. It has no out-of-sample or post-TWAP measurement. Raising "Model certainty" back down (e.g. 0.5) turns this into early-window model-following, which measured negative on that same Jul 3–5 replay — don\'t.',
    patch: {
      ...cryptoPresetBases.sniper,
      crypto15mModelMinProb: 0.9985,
      crypto15mTimeDelayMin: 2,
      crypto15mEntryMax: 0.99,
      crypto15mPairedMode: false,
      crypto15mIndicatorDetect: true,
      crypto15mSpotWs: true,
      crypto15mRtdsWs: true,
      crypto15mEntryStyle: "taker",
      crypto15mExitThreshold: 0,
    },
  },
  {
    id: "sniper-5m",
    name: "5m Sniper (BTC)",
    hint: "Switches the engine to the 5-MINUTE BTC series (recording follows). Modelled on another trader's publicly documented bot (its own published record: a profit over 27 days, a 95.8% win rate and a −5.5% return on the 40–90¢ band it avoids): in the final 2 minutes, when spot has moved at least 0.05% off the open, buy the 90–99¢ favorite and hold to settlement. NOT validated in this app, and that bot wins on sub-second execution. The nearest measurement here is broader and negative: plain favorite-buying at each recorded 5m window's decision point, Jul 22–Aug 31 (n=7,167 windows, checked 2026-09-01, partly before the 5m series' Aug 14 switch to TWAP settlement), measured −3.26¢/contract. Let the recorder collect several days of 5m data and backtest this preset here BEFORE arming.",
    patch: {
      ...cryptoPresetBases["sniper-5m"],
      crypto15mExitThreshold: 0,
      crypto15mStopLossPct: 0,
      crypto15mTakeProfit: 0,
      crypto15mEntryStyle: "taker",
      crypto15mTakerFak: true,
      crypto15mSpotWs: true,
      crypto15mRtdsWs: true,
    },
  },
  {
    id: "paired",
    name: "Paired + Tilt",
    hint: "Experimental both-sides + model tilt. The combined-cost cap is 100¢: at 100¢ it catches the at-the-money cluster (up≈down≈50¢) that is the bulk of the fills; the 99¢ cap excludes it. Buying both sides only caps the loss at tilt=1x — at 2x/3x the extra contracts on the tilted side make this a DIRECTIONAL bet that can lose a substantial fraction of the stake if that side loses. Any backtest figures are in-sample over a very short panel (well below a meaningful sample) and are not evidence of a live edge — validate on the Backtest page before arming, and arm small. Do NOT raise the cap above 100 — a >$1 pair pays less than it costs.",
    patch: {
      ...cryptoPresetBases.paired,
      crypto15mIndicatorDetect: true,
      crypto15mSpotWs: true,
      crypto15mRtdsWs: true,
      crypto15mEntryStyle: "taker",
      crypto15mExitThreshold: 0,
      crypto15mOrderSize: 5,
      crypto15mSizingMode: "fixed",
    },
  },
  {
    id: "favorite",
    name: "Deep Favorite",
    hint: "Buy 95–98¢ favorites, hold to settle. Real-book replay of 15m windows from Jul 3–5 (~800 windows, in-sample, before the Aug 7 switch to TWAP settlement): about −0.7¢/contract after fees (a 96% win rate doesn't clear the fee at these prices). Kept as a baseline to experiment against, not a recommendation.",
    patch: {
      ...cryptoPresetBases.favorite,
      crypto15mPairedMode: false,
      crypto15mExitThreshold: 0.4,
      crypto15mEntryStyle: "taker",
    },
  },
  {
    id: "fav-90-95",
    name: "Favorite 90–95¢",
    hint: "Was the strongest pocket on Gamma-mid pricing, but on REAL-book fills it measured −0.5¢/contract — the mid was phantom. Both figures: 15m windows from Jul 3–5 (~800 windows, in-sample, before the Aug 7 switch to TWAP settlement). Kept for comparison; validate before arming.",
    patch: {
      crypto15mInterval: "15m",
      crypto15mPairedMode: false,
      crypto15mDirectionMode: "favorite",
      crypto15mEntryThreshold: 0.9,
      crypto15mEntryMax: 0.95,
      crypto15mExitThreshold: 0.4,
      crypto15mEntryStyle: "taker",
      crypto15mUseRules: false,
    },
  },
];
