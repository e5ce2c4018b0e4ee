/*
 * Tells whether paper mode is set, a missing config counting as not, and whether the config has no
 * error.
 */
import type { AccountMode } from "#ui/kit/spending/useSpendingFlow";
import { useApp } from "#ui/shell/store/useApp";

export function useAccountMode(): AccountMode {
  const isPaper = useApp(({ config }) => config?.terminalPaperMode === true);
  const isInSync = useApp(({ backend }) => backend.configError === undefined);
  return { isPaper, isInSync };
}
