import { okResult, type ResultEnvelope } from "../../model/results/resultEnvelope";
import type { AppState } from "../../model/state/appState";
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
    setStartMinimized: (host, on) => changeState(host, { startMinimized: Boolean(on) }),
    setStartWithWindows(host, on) {
      applyStartAtLogin(Boolean(on));
      return changeState(host, { startWithWindows: Boolean(on) });
    },
    setEnableDiscordRpc(host, on) {
      const result = changeState(host, { enableDiscordRpc: Boolean(on) });
      if (on) void startDiscordPresence();
      else stopDiscordPresence();
      return result;
    },
    acceptDisclaimer: (host) => changeState(host, { acceptedDisclaimer: true }),
    setUiMode: (host, mode) => changeState(host, { uiMode: mode === "advanced" ? "advanced" : "simple" }),
    resetOnboarding: (host) => changeState(host, { acceptedDisclaimer: false }),
    markOnboardingSeen(host) {
      if (host.settings.getState().onboardingSeen >= ONBOARDING_SEEN_LEVEL) return okResult();
      return changeState(host, { onboardingSeen: ONBOARDING_SEEN_LEVEL });
    },
  },
} satisfies { state: GroupHandlers<"state"> };

function changeState({ settings, broadcastState }: HostServices, change: Partial<AppState>): ResultEnvelope {
  broadcastState(settings.saveState({ ...settings.getState(), ...change }));
  return okResult();
}
