import type { ConfigKeyOf } from "#model/config/appConfig";
import type { ToastKind } from "#ui/kit/toasts/useToast";
import { useNewest } from "#ui/kit/useNewest";
import { useChangeAnnouncement } from "#ui/shell/store/useChangeAnnouncement";

const notTradingText = "Switched on, but not trading yet. The reason stands beside the switch.";

/** Says that an engine was switched, but only once that is true and the switch still stands so. */
export function useSwitchAnnouncement(switchKey: ConfigKeyOf<boolean>, willTrade: boolean) {
  const announce = useChangeAnnouncement();
  const newest = useNewest(willTrade);
  return (isOn: boolean, text: string, kind: ToastKind = "success") =>
    announce({
      ...(isOn && !newest.current ? { kind: "warn", text: notTradingText } : { kind, text }),
      holds: (config) => config[switchKey] === isOn,
    });
}
