import type { DesktopBridge } from "#model/bridge/desktopBridge";

declare global {
  interface Window {
    tavrek: DesktopBridge;
  }
}

/** The host's services, looked up at the moment of use so that tests can put a stand-in there. */
export const tavrek = new Proxy({} as DesktopBridge, {
  get: (_target, group) => window.tavrek?.[group as keyof DesktopBridge],
});
