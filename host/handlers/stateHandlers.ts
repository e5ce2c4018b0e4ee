/*
 * Reads and changes the remembered application state. The setters turn what a page sends into a
 * definite value and hand a partial change to `remember`, which passes it to `changeState` and
 * answers with a plain success. The start-at-login and Discord setters also act on the desktop, so
 * there the order of the two steps matters.
 */
import { okResult, type ResultEnvelope } from "#model/results/resultEnvelope";
import type { AppState } from "#model/state/appState";
import { changeState } from "../changeSettings";
import { startDiscordPresence, stopDiscordPresence } from "../desktopShell/discordPresence";
import { applyStartAtLogin } from "../desktopShell/startAtLogin";
import type { HostServices } from "../hostServices";
import type { GroupHandlers } from "./handlerTable";

/** Whoever has seen this level is not shown the onboarding again. */
const ONBOARDING_SEEN_LEVEL = 3;

/** What the application remembers besides its configuration. */
export const stateHandlers = {
  state: {
    get: ({ settings }) => settings.getState(),
    setStartMinimized: (host, on) => remember(host, { startMinimized: Boolean(on) }),
    setStartWithWindows(host, on) {
      // Applied before it is remembered: if this throws, the stored choice stays as it was.
      applyStartAtLogin(Boolean(on));
      return remember(host, { startWithWindows: Boolean(on) });
    },
    setEnableDiscordRpc(host, on) {
      const result = remember(host, { enableDiscordRpc: Boolean(on) });
      // Not awaited, so the answer doesn't wait for the presence to start. If `remember` threw
      // above, neither branch is reached.
      if (on) void startDiscordPresence();
      else stopDiscordPresence();
      return result;
    },
    acceptDisclaimer: (host) => remember(host, { acceptedDisclaimer: true }),
    setUiMode: (host, mode) => remember(host, { uiMode: mode === "advanced" ? "advanced" : "simple" }),
    resetOnboarding: (host) => remember(host, { acceptedDisclaimer: false }),
    markOnboardingSeen(host) {
      // A level is only ever raised: 2 becomes 3, while 3 or 4 is left alone and no change is
      // made.
      if (host.settings.getState().onboardingSeen >= ONBOARDING_SEEN_LEVEL) return okResult();
      return remember(host, { onboardingSeen: ONBOARDING_SEEN_LEVEL });
    },
  },
} satisfies { state: GroupHandlers<"state"> };

function remember(host: HostServices, change: Partial<AppState>): ResultEnvelope {
  changeState(host, change);
  return okResult();
}
