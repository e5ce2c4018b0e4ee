import { createContext, useContext } from "react";

export type ToastKind = "info" | "success" | "warn" | "error";

/** The same record for the life of the page, so that effects may depend on it. */
export interface ToastApi {
  push(message: string, kind?: ToastKind, ttlMs?: number, topic?: string): void;
  success(message: string): void;
  error(message: string): void;
  info(message: string): void;
  warn(message: string): void;
  /** Closes the toasts that were pushed with this topic. */
  dismiss(topic: string): void;
}

export const ToastContext = createContext<ToastApi | null>(null);

/** Reports the outcome of an action: `toast.success("Saved")`, `toast.error(friendlyError(error))`. */
export function useToast(): ToastApi {
  const api = useContext(ToastContext);
  if (!api) throw new Error("useToast must be inside ToastProvider");
  return api;
}
