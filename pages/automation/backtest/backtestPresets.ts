import type { ConfigPatch } from "#model/config/appConfig";
import { cryptoPresetBases } from "../crypto/cryptoPresetBases";

export interface BacktestPreset {
  id: string;
  name: string;
  patch: ConfigPatch;
}

/** They share ids with the presets of the crypto page, but not all values: the sniper here is looser and earlier. */
export const backtestPresets: readonly BacktestPreset[] = [
  { id: "current", name: "My current settings", patch: {} },
  {
    id: "sniper",
    name: "Settlement Sniper",
    patch: {
      ...cryptoPresetBases.sniper,
      crypto15mModelMinProb: 0.97,
      crypto15mTimeDelayMin: 5,
      crypto15mEntryMax: 0.97,
    },
  },
  { id: "sniper-5m", name: "5m Sniper (BTC)", patch: cryptoPresetBases["sniper-5m"] },
  { id: "paired", name: "Paired + Tilt", patch: cryptoPresetBases.paired },
  {
    id: "favorite",
    name: "Deep Favorite",
    patch: { ...cryptoPresetBases.favorite, crypto15mTimeDelayMin: 6 },
  },
  {
    id: "contrarian",
    name: "Contrarian fade",
    patch: { ...cryptoPresetBases.contrarian, crypto15mTimeDelayMin: 8 },
  },
];
