import type { PageId } from "../pages/pageIds";

export interface OnboardingWizardProps {
  /** False on the first run, when the disclaimer has yet to be accepted. */
  replay: boolean;
  /** Shown because an update brought something new. */
  updated: boolean;
  /** Called once at the end, with the page to open. */
  onDone: (page: PageId) => void;
  /** Leaves without finishing; to be offered in a replay only. */
  onClose: () => void;
}
