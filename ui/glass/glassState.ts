import { pageStorage } from "#ui/state/pageStorage";
import { Store } from "#ui/state/store";

export type GlassQuality = "auto" | "live" | "frost";

export interface GlassState {
  quality: GlassQuality;
  /** "auto" found this machine too slow for live glass. */
  autoDemoted: boolean;
  /** The system asks applications to be less transparent, or draws them in a contrast theme. */
  reducedTransparency: boolean;
  /** Panels refract what lies behind them; otherwise they are plain frosted panes. */
  live: boolean;
}

export const GLASS_DEMOTED_EVENT = "tavrek:glass-demoted";

const QUALITY_KEY = "tavrek.glass";
const AUTO_FROST_KEY = "tavrek.glass.autoFrost";

const transparencyQuery = queryReducedTransparency();
const observesResizes = typeof ResizeObserver !== "undefined";

const state = new Store(
  withLive({
    quality: readQuality(),
    autoDemoted: pageStorage.read(AUTO_FROST_KEY) === "1",
    reducedTransparency: transparencyQuery?.matches ?? false,
  }),
);

transparencyQuery?.addEventListener("change", () =>
  update({ reducedTransparency: transparencyQuery.matches }),
);

export const getGlassState = state.getSnapshot;
export const subscribeGlassState = state.subscribe;

/** Takes the user's choice. "auto" starts live again, whatever was measured before. */
export function setGlassQuality(quality: GlassQuality): void {
  const isAuto = quality === "auto";
  pageStorage.write(QUALITY_KEY, isAuto ? null : quality);
  if (isAuto) pageStorage.write(AUTO_FROST_KEY, null);
  update(isAuto ? { quality, autoDemoted: false } : { quality });
}

/** Steps "auto" down to frost until the user chooses again. */
export function demoteGlassToFrost(): void {
  const { quality, autoDemoted } = getGlassState();
  if (quality !== "auto" || autoDemoted) return;
  pageStorage.write(AUTO_FROST_KEY, "1");
  update({ autoDemoted: true });
  window.dispatchEvent(new Event(GLASS_DEMOTED_EVENT));
}

function update(changes: Partial<GlassState>): void {
  state.set(withLive({ ...getGlassState(), ...changes }));
}

function withLive(inputs: Omit<GlassState, "live">): GlassState {
  const { quality, autoDemoted, reducedTransparency } = inputs;
  const isWanted = quality === "live" || (quality === "auto" && !autoDemoted);
  return { ...inputs, live: isWanted && observesResizes && !reducedTransparency };
}

function readQuality(): GlassQuality {
  const stored = pageStorage.read(QUALITY_KEY);
  return stored === "live" || stored === "frost" ? stored : "auto";
}

function queryReducedTransparency(): MediaQueryList | null {
  try {
    return window.matchMedia("(prefers-reduced-transparency: reduce), (forced-colors: active)");
  } catch {
    return null;
  }
}
