// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from "vitest";

beforeEach(() => {
  // The state is read from storage and the media query once, as the module loads. Without a reset,
  // later tests would see the state of the first.
  vi.resetModules();
  localStorage.clear();
});
// Stubs of `matchMedia` and `localStorage` would otherwise reach the tests that follow.
afterEach(() => vi.unstubAllGlobals());

/**
 * Storage is filled before the import, because the module reads it while loading.
 */
function openPage(stored: Record<string, string> = {}) {
  for (const [key, value] of Object.entries(stored)) localStorage.setItem(key, value);
  return import("./glassState");
}

// "Live" with a capital isn't a known choice and falls back to "auto". The last case shows that an
// earlier demotion has no effect on an explicit "live".
it.each([
  [{}, { quality: "auto", autoDemoted: false, live: true }],
  [{ "tavrek.glass": "Live" }, { quality: "auto", live: true }],
  [{ "tavrek.glass": "frost" }, { quality: "frost", live: false }],
  [{ "tavrek.glass.autoFrost": "1" }, { quality: "auto", autoDemoted: true, live: false }],
  [
    { "tavrek.glass": "live", "tavrek.glass.autoFrost": "1" },
    { quality: "live", autoDemoted: true, live: true },
  ],
])("starts from what is stored: %o", async (stored, expected) => {
  const { getGlassState } = await openPage(stored);
  expect(getGlassState()).toMatchObject(expected);
});

it("steps down once, notifies the page, and starts live again when Auto is chosen", async () => {
  const { demoteGlassToFrost, getGlassState, setGlassQuality, subscribeGlassState } = await openPage();
  const onDemoted = vi.fn();
  const onChange = vi.fn();
  window.addEventListener("tavrek:glass-demoted", onDemoted);
  subscribeGlassState(onChange);

  demoteGlassToFrost();
  // The second call finds `autoDemoted` set and returns early, so neither the event nor the
  // subscriber fires again.
  demoteGlassToFrost();
  expect(onDemoted).toHaveBeenCalledTimes(1);
  expect(onChange).toHaveBeenCalledTimes(1);
  expect(getGlassState().live).toBe(false);
  expect(localStorage.getItem("tavrek.glass.autoFrost")).toBe("1");

  setGlassQuality("auto");
  expect(getGlassState()).toMatchObject({ autoDemoted: false, live: true });
  // "auto" is stored as the absence of both keys, hence the empty storage.
  expect(localStorage.length).toBe(0);

  setGlassQuality("live");
  // Only "auto" can be stepped down; an explicit "live" stays as it is.
  demoteGlassToFrost();
  expect(getGlassState().live).toBe(true);
  expect(localStorage.getItem("tavrek.glass")).toBe("live");
});

it("follows the system's wish for less transparency whatever was chosen", async () => {
  // The module uses just `matches` and the change event, so a bare event target will do. It must
  // be in place before the import, when the query is made.
  const query = Object.assign(new EventTarget(), { matches: true });
  vi.stubGlobal("matchMedia", () => query);
  const { getGlassState, setGlassQuality } = await openPage();
  setGlassQuality("live");
  expect(getGlassState()).toMatchObject({ reducedTransparency: true, live: false });
  query.matches = false;
  query.dispatchEvent(new Event("change"));
  expect(getGlassState().live).toBe(true);
});

it("keeps a choice that can't be stored", async () => {
  vi.stubGlobal("localStorage", undefined);
  const { getGlassState, setGlassQuality } = await import("./glassState");
  setGlassQuality("frost");
  // The choice lives in the store in memory, so it holds for this page even without storage.
  expect(getGlassState().quality).toBe("frost");
});
