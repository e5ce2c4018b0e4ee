/*
 * Mounts one page inside a toast provider and an app store, against a fake desktop bridge, and
 * hands back the handles a test works with. The bridge goes onto the window before the render, so
 * that calls the page makes while mounting already reach it.
 */
import { act, render } from "@testing-library/react";
import type { ComponentType } from "react";
import { vi } from "vitest";
import type { DesktopBridge } from "#model/bridge/desktopBridge";
import type { BackendStatus } from "#model/engine/backendInfo";
import { ToastProvider } from "#ui/kit/toasts/ToastProvider";
import type { PageProps } from "#ui/shell/pages/pageEntry";
import { AppContext } from "#ui/shell/store/appContexts";
import { FakeBridge } from "#ui/shell/testing/fakeBridge";
import { TradingApp } from "./tradingApp";

/** Shows a page beside a running engine that answers what `terminal` holds, and nothing else. */
export function showPage(Page: ComponentType<PageProps>, terminal: Partial<DesktopBridge["terminal"]>) {
  const app = new TradingApp();
  const onNav = vi.fn<PageProps["onNav"]>();
  window.tavrek = new FakeBridge({ terminal }).tavrek;
  const { container } = render(
    <ToastProvider>
      <AppContext value={app}>
        <Page title="" onNav={onNav} />
      </AppContext>
    </ToastProvider>,
  );
  return {
    container,
    onNav,
    // Runs inside act, so the page has rendered the new status once the returned promise resolves.
    setEngineStatus: (status: BackendStatus) => act(async () => app.setEngineStatus(status)),
  };
}
