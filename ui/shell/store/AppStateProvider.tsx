import { type ReactNode, useEffect, useState } from "react";
import { useToast } from "#ui/kit/toasts/useToast";
import { AppContext, LogContext } from "./appContexts";
import { AppStore } from "./appStore";
import { LogLines } from "./logLines";

/** Keeps what host and engine know at hand for everything inside; goes into `ToastProvider`. */
export function AppStateProvider({ children }: { children?: ReactNode }) {
  const toast = useToast();
  const [store] = useState(() => new AppStore(toast.success));
  const [logLines] = useState(() => new LogLines());

  useEffect(() => {
    store.start();
    logLines.start();
    return () => {
      store.stop();
      logLines.stop();
    };
  }, [store, logLines]);

  return (
    <AppContext value={store}>
      <LogContext value={logLines}>{children}</LogContext>
    </AppContext>
  );
}
