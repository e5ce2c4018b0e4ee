import { act, render } from "@testing-library/react";
import type { ComponentType } from "react";
import { vi } from "vitest";
import type { DesktopBridge } from "#model/bridge/desktopBridge";
import type { BackendInfo } from "#model/engine/backendInfo";
import { ToastProvider } from "#ui/kit/toasts/ToastProvider";
import type { PageProps } from "#ui/shell/pages/pageEntry";
import { AppContext } from "#ui/shell/store/appContexts";
import { type AppStoreValue, defaultBackendInfo, initialAppData } from "#ui/shell/store/appStoreValue";
import { FakeBridge } from "#ui/shell/testing/fakeBridge";
import { Store } from "#ui/state/store";

/** Shows a page beside a running engine that answers what `terminal` holds, and nothing else. */
export function showPage(Page: ComponentType<PageProps>, terminal: Partial<DesktopBridge["terminal"]>) {
  const appWith = (status: BackendInfo["status"]) =>
    ({ ...initialAppData, backend: { ...defaultBackendInfo, status }, refresh: {} }) as AppStoreValue;
  const app = new Store(appWith("running"));
  const onNav = vi.fn<PageProps["onNav"]>();
  window.tavrek = new FakeBridge({ terminal }).tavrek;
  const { container, unmount } = render(
    <ToastProvider>
      <AppContext value={app}>
        <Page title="" onNav={onNav} />
      </AppContext>
    </ToastProvider>,
  );
  return {
    container,
    unmount,
    onNav,
    setEngineStatus: (status: BackendInfo["status"]) => act(async () => app.set(appWith(status))),
  };
}
