import { activityBus } from "./activityBus";
import type { ActivityEvent } from "./activityEvents";

/** Publishes an event if there is one; whatever goes wrong on the way, the caller goes on. */
export function publishActivity(
  source: ActivityEvent | null | (() => ActivityEvent | null),
  bus = activityBus,
): void {
  try {
    const event = typeof source === "function" ? source() : source;
    if (event) bus.publish(event);
  } catch {
    // Activity is only displayed: no trade depends on it.
  }
}
