import type { AppConfig } from "#model/config/appConfig";
import { NOT_TAKEN_TEXT } from "#model/texts/notTakenText";
import { type ToastKind, useToast } from "#ui/kit/toasts/useToast";
import { useAppSource } from "./useApp";

export interface ChangeAnnouncement {
  kind: ToastKind;
  text: string;
  ttlMs?: number;
  /** False once the user has changed it again. */
  holds: (config: AppConfig) => boolean;
}

/** Announces a stored change of the settings, but not before the engine has taken it. */
export function useChangeAnnouncement(): (announcement: ChangeAnnouncement) => Promise<void> {
  const toast = useToast();
  const store = useAppSource();

  return async ({ kind, text, ttlMs, holds }) => {
    const { refresh } = store.getSnapshot();
    await Promise.all([refresh.state(), refresh.backend()]);
    const answered = store.getSnapshot();
    if (answered.config && !holds(answered.config)) return;
    if (!answered.backend.configError) return toast.push(text, kind, ttlMs);

    toast.error(NOT_TAKEN_TEXT);
    const unsubscribe = store.subscribe(() => {
      const { backend, config } = store.getSnapshot();
      if (config && !holds(config)) return unsubscribe();
      if (backend.status !== "running" || backend.configError) return;
      unsubscribe();
      toast.push(text, kind, ttlMs);
    });
  };
}
