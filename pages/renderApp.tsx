import { lazy } from "react";
import { createRoot } from "react-dom/client";
import { AppRoot } from "#ui/shell/AppRoot";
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

export function renderApp(root: HTMLElement): void {
  createRoot(root).render(
    KitWindow ? <KitWindow /> : <AppRoot pages={pageTable} OnboardingWizard={OnboardingWizard} />,
  );
}
