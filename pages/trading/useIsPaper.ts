import { useApp } from "#ui/shell/store/useApp";

/** Whether orders by hand go to the paper book. */
export function useIsPaper(): boolean {
  return useApp(({ config }) => config?.terminalPaperMode === true);
}

/** The engine may be in another mode than the page shows. */
export function useIsConfigPending(): boolean {
  return useApp(({ backend }) => Boolean(backend.configError));
}
