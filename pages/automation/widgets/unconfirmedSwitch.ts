import type { ConfigKeyOf } from "#model/config/appConfig";
import type { ToastKind } from "#ui/kit/toasts/useToast";
import { useApp } from "#ui/shell/store/useApp";
import { useChangeAnnouncement } from "#ui/shell/store/useChangeAnnouncement";
import { useIsPaper } from "#ui/shell/store/useConfig";
import { useEngineRunning } from "#ui/shell/store/useEngineRunning";

const rows = {
  backendDown: {
    state: "waiting",
    title: "Switched on — waiting for the backend",
    description: "It places real orders as soon as the backend runs again.",
  },
  startNotTaken: {
    state: "waiting",
    title: "Switched on — not confirmed by the backend",
    description: "The backend has not taken your latest settings: it may be idle, or trading by older ones.",
  },
  stopNotTaken: {
    state: "waiting",
    title: "Switched off — not confirmed by the backend",
    description:
      "The backend has not taken your latest settings: an engine that was on keeps placing orders.",
  },
  inPaper: {
    state: "waiting",
    title: "Switched on — the app is in Paper",
    description: "It sends nothing now, and places real orders once you switch from Paper to Live.",
  },
} as const;

const backendDownToast = {
  kind: "warn",
  text: "Saved. The engine is switched on and trades as soon as the backend runs again.",
} as const;

const inPaperToast = {
  kind: "warn",
  text: "Saved. The engine is switched on and trades once you switch from Paper to Live.",
} as const;

/** What an engine's row says while its stored switch doesn't tell what the engine does; otherwise null. */
export function useUnconfirmedSwitch(isOn: boolean) {
  return useApp(({ backend: { status, configError } }) => {
    if (status !== "running") return isOn ? rows.backendDown : null;
    if (configError) return isOn ? rows.startNotTaken : rows.stopNotTaken;
    return null;
  });
}

/** The same for a row that has no report of its engine to learn from that Paper holds it back. */
export function useSwitchCaveat(isOn: boolean) {
  const isPaper = useIsPaper();
  const unconfirmed = useUnconfirmedSwitch(isOn);
  const isIdle = unconfirmed === null || unconfirmed === rows.backendDown;
  return isOn && isPaper && isIdle ? rows.inPaper : unconfirmed;
}

/** Shows a toast that says whether an engine trades, but only once that is true and the switch still stands so. */
export function useSwitchAnnouncement(switchKey: ConfigKeyOf<boolean>) {
  const announce = useChangeAnnouncement();
  const isBackendRunning = useEngineRunning();
  const isPaper = useIsPaper();
  const heldBackToast = isPaper ? inPaperToast : isBackendRunning ? null : backendDownToast;
  return (isOn: boolean, text: string, kind: ToastKind = "success") =>
    announce({
      ...(isOn && heldBackToast ? heldBackToast : { kind, text }),
      holds: (config) => config[switchKey] === isOn,
    });
}
