import { useToast } from "./toasts/useToast";

/** Gives a function that puts a text on the clipboard and says whether it got there. A failure shows as a toast. */
export function useCopy(): (text: string, successToast?: string) => Promise<boolean> {
  const toast = useToast();
  return async (text, successToast) => {
    try {
      await navigator.clipboard.writeText(text);
    } catch {
      toast.error("Could not reach the clipboard.");
      return false;
    }
    if (successToast) toast.success(successToast);
    return true;
  };
}
