/*
 * Nests the providers around the shell, which reads from them and so has to be innermost. `store`
 * is split off for `AppStateProvider`; all other props become the value of `AppPartsContext`.
 */
import { ToastProvider } from "#ui/kit/toasts/ToastProvider";
import { AppShell } from "./AppShell";
import { type AppParts, AppPartsContext } from "./appParts";
import { MarkPracticeShares } from "./practice/PracticeNote";
import { AppStateProvider } from "./store/AppStateProvider";
import type { AppStore } from "./store/appStore";

export function AppRoot({ store, ...parts }: AppParts & { store?: AppStore }) {
  return (
    <AppPartsContext value={parts}>
      <ToastProvider>
        <AppStateProvider store={store}>
          <MarkPracticeShares>
            <AppShell />
          </MarkPracticeShares>
        </AppStateProvider>
      </ToastProvider>
    </AppPartsContext>
  );
}
