/*
 * Draws one notice: its kind picks both the icon and the CSS class, and its lifetime reaches the
 * stylesheet as the `--stay` variable. The card has no timer or state of its own, so it stays
 * until its owner takes it out of the list.
 */
import { CircleCheck, CircleX, Info, type LucideIcon, TriangleAlert, X } from "lucide-react";
import type { CSSProperties } from "react";
import { GlassPanel } from "#ui/glass/GlassPanel";
import { IconButton } from "../IconButton";
import type { ToastKind } from "./useToast";

export interface ToastRecord {
  id: number;
  kind: ToastKind;
  message: string;
  /** How long the notice stays, in ms. */
  ttl: number;
  topic?: string;
}

/** A card starts to fade this long before it is removed. */
const FADE_BEFORE_END_MS = 250;

const icons: Record<ToastKind, LucideIcon> = {
  success: CircleCheck,
  error: CircleX,
  warn: TriangleAlert,
  info: Info,
};

export function ToastCard({ toast, close }: { toast: ToastRecord; close: () => void }) {
  const Icon = icons[toast.kind];
  // A `ttl` of 4500 gives 4250 ms. One of 100 gives 0, as the clamp rules out a negative time.
  const stayMs = Math.max(0, toast.ttl - FADE_BEFORE_END_MS);
  return (
    <GlassPanel
      preset="modal"
      display="flex"
      className={`tavrek-toast tavrek-floating is-${toast.kind}`}
      style={{ "--stay": `${stayMs}ms` } as CSSProperties}
    >
      <Icon className="tavrek-icon" aria-hidden />
      <span>{toast.message}</span>
      <IconButton icon={X} label="Dismiss" isSmall onClick={close} />
    </GlassPanel>
  );
}
