import type { ConfigKeyOf } from "#model/config/appConfig";
import type { ToastKind } from "#ui/kit/toasts/useToast";
import { useChangeAnnouncement } from "#ui/shell/store/useChangeAnnouncement";

/** Says that an engine was switched, but only once that is true and the switch still stands so. */
export function useSwitchAnnouncement(switchKey: ConfigKeyOf<boolean>, willTrade: boolean) {
  const announce = useChangeAnnouncement();
  return (isOn: boolean, text: string, kind: ToastKind = "success") =>
    announce({
      ...(isOn && !willTrade ? { kind: "success", text: "Switched on." } : { kind, text }),
      holds: (config) => config[switchKey] === isOn,
    });
}
