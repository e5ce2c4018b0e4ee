import { NOT_TAKEN_TEXT } from "#model/texts/notTakenText";
import { type ToastKind, useToast } from "#ui/kit/toasts/useToast";
import { useAppSource } from "./useApp";

const TOPIC = "settings";

/**
 * Says what a change of the settings has done, or that the engine has not taken it, in place of what was said of the
 * change before. Call it after the change's `await`: the host answers once either is known.
 */
export function useChangeAnnouncement() {
  const toast = useToast();
  const store = useAppSource();
  return (text: string, kind: ToastKind = "success", ttlMs?: number) => {
    toast.dismiss(TOPIC);
    if (store.getSnapshot().backend.configError) toast.push(NOT_TAKEN_TEXT, "error", undefined, TOPIC);
    else toast.push(text, kind, ttlMs, TOPIC);
  };
}
