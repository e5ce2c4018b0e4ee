export type GlassQuality = "auto" | "live" | "frost";

export interface GlassState {
  quality: GlassQuality;
  /** "auto" found this machine too slow for live glass. */
  autoDemoted: boolean;
  /** The system asks applications to be less transparent. */
  reducedTransparency: boolean;
  /** Panels refract what lies behind them; otherwise they are plain frosted panes. */
  live: boolean;
}

export const GLASS_DEMOTED_EVENT = "tavrek:glass-demoted";

const QUALITY_KEY = "tavrek.glass";
const AUTO_FROST_KEY = "tavrek.glass.autoFrost";

const listeners = new Set<() => void>();
const transparencyQuery = askReducedTransparency();
const observesResizes = typeof ResizeObserver !== "undefined";

let quality = readQuality();
let autoDemoted = readStored(AUTO_FROST_KEY) === "1";
let reducedTransparency = transparencyQuery?.matches ?? false;
let live = deriveLive();

transparencyQuery?.addEventListener("change", () => {
  reducedTransparency = transparencyQuery.matches;
  recompute();
});

export function getGlassState(): GlassState {
  return { quality, autoDemoted, reducedTransparency, live };
}

export function subscribeGlassState(listener: () => void): () => void {
  listeners.add(listener);
  return () => listeners.delete(listener);
}

/** Takes the user's choice. "auto" starts live again, whatever was measured before. */
export function setGlassQuality(chosen: GlassQuality): void {
  quality = chosen;
  writeStored(QUALITY_KEY, chosen === "auto" ? null : chosen);
  if (chosen === "auto") {
    autoDemoted = false;
    writeStored(AUTO_FROST_KEY, null);
  }
  recompute();
}

/** Steps "auto" down to frost until the user chooses again. */
export function demoteGlassToFrost(): void {
  if (quality !== "auto" || autoDemoted) return;
  autoDemoted = true;
  writeStored(AUTO_FROST_KEY, "1");
  recompute();
  window.dispatchEvent(new Event(GLASS_DEMOTED_EVENT));
}

function recompute(): void {
  live = deriveLive();
  for (const listener of [...listeners]) listener();
}

function deriveLive(): boolean {
  if (!observesResizes || reducedTransparency || quality === "frost") return false;
  return quality === "live" || !autoDemoted;
}

function readQuality(): GlassQuality {
  const stored = readStored(QUALITY_KEY);
  return stored === "live" || stored === "frost" ? stored : "auto";
}

function askReducedTransparency(): MediaQueryList | null {
  try {
    return window.matchMedia("(prefers-reduced-transparency: reduce)");
  } catch {
    return null;
  }
}

function readStored(key: string): string | null {
  try {
    return localStorage.getItem(key);
  } catch {
    return null;
  }
}

/** A page that may not store keeps the choice for as long as it is open. */
function writeStored(key: string, value: string | null): void {
  try {
    if (value === null) localStorage.removeItem(key);
    else localStorage.setItem(key, value);
  } catch {}
}
