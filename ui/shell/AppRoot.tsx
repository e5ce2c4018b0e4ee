import { ToastProvider } from "#ui/kit/toasts/ToastProvider";
import { AppShell } from "./AppShell";
import { type AppParts, AppPartsContext } from "./appParts";
import { AppStateProvider } from "./store/AppStateProvider";

export function AppRoot(parts: AppParts) {
  return (
    <AppPartsContext value={parts}>
      <ToastProvider>
        <AppStateProvider>
          <AppShell />
        </AppStateProvider>
      </ToastProvider>
    </AppPartsContext>
  );
}
