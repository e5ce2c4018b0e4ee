import { Notification } from "electron";
import type { DesktopNotice } from "#model/texts/desktopNotice";
import { loadAppIcon } from "./appIcon";

/** Held until they close: a notification that is collected as garbage loses its click. */
const shown = new Set<Notification>();

/** Shows a notice where the system can. No failure reaches the caller. */
export function showNotice({ title, body, isCritical }: DesktopNotice, onClick: () => void): void {
  try {
    if (!Notification.isSupported()) return;
    const urgency = isCritical ? "critical" : "normal";
    const notification = new Notification({ title, body, urgency, icon: loadAppIcon() });
    notification.on("click", onClick);
    notification.on("close", () => shown.delete(notification));
    shown.add(notification);
    notification.show();
  } catch {
    // The pages show the same information.
  }
}
