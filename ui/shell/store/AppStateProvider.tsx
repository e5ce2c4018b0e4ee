import { type ReactNode, useEffect, useState } from "react";
import type { AutoOffEvent } from "#model/engine/events";
import type { Maybe } from "#model/engine/maybe";
import { tavrek } from "#ui/bridge";
import { isMissing } from "#ui/kit/formatters";
import { useToast } from "#ui/kit/toasts/useToast";
import { AppContext, LogContext } from "./appContexts";
import { AppStore } from "./appStore";
import { LogLines } from "./logLines";

interface AppStateProviderProps {
  /** A store that began loading before the first render; by default the provider makes its own. */
  store?: AppStore;
  children?: ReactNode;
}

/** Keeps what host and engine know at hand for everything inside; goes into `ToastProvider`. */
export function AppStateProvider({ store: given, children }: AppStateProviderProps) {
  const toast = useToast();
  const [store] = useState(() => given ?? new AppStore());
  const [logLines] = useState(() => new LogLines());

  useEffect(() => {
    store.start();
    logLines.start();
    return () => {
      store.stop();
      logLines.stop();
    };
  }, [store, logLines]);

  useEffect(() => tavrek.crypto15m.onAutoOff((event) => toast.success(autoOffText(event))), [toast]);

  return (
    <AppContext value={store}>
      <LogContext value={logLines}>{children}</LogContext>
    </AppContext>
  );
}

function autoOffText({ gained, target }: AutoOffEvent): string {
  return `Crypto take-profit hit (+$${twoDecimals(gained)} ≥ $${twoDecimals(target)}) — crypto engine turned off.`;
}

/** Engines may leave a figure out. */
function twoDecimals(usd: Maybe<number>): string {
  return (isMissing(usd) ? 0 : usd).toFixed(2);
}
