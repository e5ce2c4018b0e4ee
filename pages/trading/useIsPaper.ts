import { useApp } from "#ui/shell/store/useApp";

/** Whether orders by hand go to the paper book. */
export function useIsPaper(): boolean {
  return useApp(({ config }) => config?.terminalPaperMode === true);
}
