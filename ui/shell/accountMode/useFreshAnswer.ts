import { usePolledData } from "#ui/kit/polling/usePolledData";
import { runningEngine } from "../store/appStoreValue";
import { useApp } from "../store/useApp";

const REFRESH_MS = 5000;

/**
 * For a question about real money: what the engine has said since it opened. Null until then, and while it doesn't
 * answer: what was remembered of the last visit may have changed since.
 */
export function useFreshAnswer<Data>(ask: () => Promise<Data>, isEnabled = true): Data | null {
  const engine = useApp(runningEngine);
  const { data, error } = usePolledData(ask, REFRESH_MS, [engine], isEnabled && engine !== null);
  return engine === null || error ? null : data;
}
