import { type ComponentType, createContext, useContext } from "react";
import type { OnboardingWizardProps } from "./onboarding/onboardingWizardProps";
import type { PageTable } from "./pages/pageEntry";

/** What the shell renders but can't import, since it is built on the shell. */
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
