import type { AppConfig } from "#model/config/appConfig";
import { useModeAnnouncement } from "#ui/shell/accountMode/useModeAnnouncement";

/** Tells that an engine's settings were replaced by `stored`, but only once the engine has taken them. */
export function useAppliedToast(): (stored: AppConfig, text: string) => Promise<void> {
  const announce = useModeAnnouncement();
  return (stored, text) =>
    announce({
      kind: "success",
      text,
      holds: (config) => JSON.stringify(config) === JSON.stringify(stored),
    });
}
