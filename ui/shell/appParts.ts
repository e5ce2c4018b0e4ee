import { type ComponentType, createContext, useContext } from "react";
import type { OnboardingWizardProps } from "./onboarding/onboardingWizardProps";
import type { PageTable } from "./pages/pageEntry";

/** What the shell frames but doesn't know: it is built on the shell and handed in from above. */
export interface AppParts {
  pages: PageTable;
  OnboardingWizard: ComponentType<OnboardingWizardProps>;
}

export const AppPartsContext = createContext<AppParts | null>(null);

export function useAppParts(): AppParts {
  const parts = useContext(AppPartsContext);
  if (!parts) throw new Error("useAppParts must be inside AppRoot");
  return parts;
}
