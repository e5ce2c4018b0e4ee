import { lazy } from "react";
import { createRoot } from "react-dom/client";
import { AppRoot } from "#ui/shell/AppRoot";
import { readFirstPage } from "#ui/shell/pages/usePageState";
import { AppStore } from "#ui/shell/store/appStore";
import { pageTable } from "./pageTable";

const OnboardingWizard = lazy(async () => {
  const module = await import("./onboarding/OnboardingWizard");
  return { default: module.OnboardingWizard };
});

/** In development builds the address "#kit" shows the kit instead. */
const KitWindow =
  import.meta.env.DEV && window.location.hash === "#kit"
    ? lazy(async () => ({ default: (await import("./dev/KitWindow")).KitWindow }))
    : null;

/** The faces that the bars and nearly every page use; index.html has already asked for their files. */
const FIRST_FONTS = [
  '400 1em "Chakra Petch"',
  '500 1em "Chakra Petch"',
  '600 1em "Chakra Petch"',
  '700 1em "Chakra Petch"',
  '400 1em "JetBrains Mono"',
  '700 1em "JetBrains Mono"',
  '400 1em "Press Start 2P"',
];

/** How long a slow engine may hold back a window that is otherwise ready. */
const DATA_WAIT_MS = 100;

/**
 * Waits for the first page, the fonts and the data, so that the window is laid out once. A page that suspends
 * would also be held back by React for 300 ms after its fallback has shown.
 */
export async function renderApp(root: HTMLElement): Promise<void> {
  addEventListener("pagehide", leaveField);
  const { component, prefetch } = pageTable[readFirstPage()];
  const code = component.preload?.();
  const store = new AppStore();
  store.start();
  const data = Promise.allSettled([store.loaded, prefetch?.(store.answers)]);
  await Promise.allSettled([code, ...FIRST_FONTS.map((font) => document.fonts.load(font))]);
  await Promise.race([data, new Promise((resolve) => setTimeout(resolve, DATA_WAIT_MS))]);
  createRoot(root).render(
    KitWindow ? (
      <KitWindow />
    ) : (
      <AppRoot pages={pageTable} OnboardingWizard={OnboardingWizard} store={store} />
    ),
  );
}

/** A field stores what was typed when it is left, and a window that closes takes no focus away. */
function leaveField(): void {
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
}
