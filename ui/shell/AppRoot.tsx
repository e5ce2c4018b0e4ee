import { ToastProvider } from "#ui/kit/toasts/ToastProvider";
import { AppShell } from "./AppShell";
import { type AppParts, AppPartsContext } from "./appParts";
import { AppStateProvider } from "./store/AppStateProvider";
import type { AppStore } from "./store/appStore";

export function AppRoot({ store, ...parts }: AppParts & { store?: AppStore }) {
  return (
    <AppPartsContext value={parts}>
      <ToastProvider>
        <AppStateProvider store={store}>
          <AppShell />
        </AppStateProvider>
      </ToastProvider>
    </AppPartsContext>
  );
}
