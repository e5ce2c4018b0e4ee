import type { AppState } from "#model/state/appState";

export type OnboardingStage = "first" | "update";

/** Kept by the host as the level that was seen; a higher one here shows the onboarding once more. */
const onboardingVersion = 3;

/** Which onboarding is due, if any. */
export function onboardingStage(state: AppState | null): OnboardingStage | null {
  if (!state) return null;
  if (!state.acceptedDisclaimer) return "first";
  return (state.onboardingSeen ?? 0) < onboardingVersion ? "update" : null;
}
