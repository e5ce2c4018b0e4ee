import type { AppConfig } from "#model/config/appConfig";
import { useChangeAnnouncement } from "#ui/shell/store/useChangeAnnouncement";

/** Tells that an engine's settings were replaced by `stored`, but only once the engine has taken them. */
export function useAppliedToast(): (stored: AppConfig, text: string) => Promise<void> {
  const announce = useChangeAnnouncement();
  return (stored, text) =>
    announce({
      kind: "success",
      text,
      holds: (config) => JSON.stringify(config) === JSON.stringify(stored),
    });
}
