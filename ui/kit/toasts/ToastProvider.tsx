/*
 * Keeps the list of live notices and gives the page below it an api to change that list. A push
 * appends a record, which is rendered with a timer of its own. The timer, the dismiss button and a
 * dismissal by topic all end a notice the same way, by filtering the list.
 */
import { type Dispatch, type ReactNode, type SetStateAction, useEffect, useState } from "react";
import { friendlyError } from "./friendlyError";
import { ToastCard, type ToastRecord } from "./ToastCard";
import { type ToastApi, ToastContext, type ToastKind } from "./useToast";

type SetToasts = Dispatch<SetStateAction<ToastRecord[]>>;

const DEFAULT_TTL_MS = 4500;

/**
 * Shared by all providers and never reset, so an id is not used again as a key while the module
 * lives.
 */
let lastId = 0;

export function ToastProvider({ children }: { children?: ReactNode }) {
  const [toasts, setToasts] = useState<ToastRecord[]>([]);
  // The initialiser keeps one api across renders; a plain call would make a new one each time and
  // rerun effects that depend on it.
  const [api] = useState(() => createToastApi(setToasts));
  return (
    <ToastContext value={api}>
      {children}
      <div className="tavrek-toasts" aria-live="polite">
        {toasts.map((toast) => (
          <TimedToast key={toast.id} toast={toast} setToasts={setToasts} />
        ))}
      </div>
    </ToastContext>
  );
}

function TimedToast({ toast, setToasts }: { toast: ToastRecord; setToasts: SetToasts }) {
  useEffect(() => {
    const timer = setTimeout(() => setToasts(without(toast.id)), toast.ttl);
    // Adding another notice leaves this record the same object, so its timer does not start over.
    return () => clearTimeout(timer);
  }, [toast, setToasts]);
  return <ToastCard toast={toast} close={() => setToasts(without(toast.id))} />;
}

function createToastApi(setToasts: SetToasts): ToastApi {
  const push = (message: string, kind: ToastKind = "info", ttl = DEFAULT_TTL_MS, topic?: string) => {
    lastId += 1;
    // Engines have sent records as messages, and rendering one would take down the whole window.
    const text = typeof message === "string" ? message : friendlyError(message);
    const toast = { id: lastId, kind, message: text, ttl, topic };
    // The updater form lets two pushes of the same tick both land.
    setToasts((shown) => [...shown, toast]);
  };
  return {
    push,
    success: (message) => push(message, "success"),
    error: (message) => push(message, "error"),
    info: (message) => push(message, "info"),
    warn: (message) => push(message, "warn"),
    // A notice without a topic has `undefined` here, which equals no string, so it stays.
    dismiss: (topic) => setToasts((shown) => shown.filter((toast) => toast.topic !== topic)),
  };
}

function without(id: number) {
  return (toasts: ToastRecord[]) => toasts.filter((toast) => toast.id !== id);
}
