import { useEffect } from "react";
import { agentOrderMessage } from "#model/agents/agentOrderTexts";
import type { AgentOrderUpdate, StandingEvent } from "#model/engine/events";
import { standingKindLabels } from "#model/texts/standingKinds";
import { tavrek } from "#ui/bridge";
import { startGlassMonitor } from "#ui/glass/glassMonitor";
import { GLASS_DEMOTED_EVENT } from "#ui/glass/glassState";
import { formatCentsExact, isMissing, missingMark } from "#ui/kit/formatters";
import { takeUnansweredRequests } from "#ui/kit/spending/unansweredRequests";
import { type ToastApi, useToast } from "#ui/kit/toasts/useToast";
import { onWindowVisibilityChange } from "#ui/kit/windowVisibility";
import { agentOrderEvent } from "../activity/agentOrderEvent";
import { agentOrderToast } from "../activity/agentOrderToast";
import { normalizeAgentCall } from "../activity/normalizeAgentCall";
import { publishActivity } from "../activity/publishActivity";
import { startAmbientThrottle } from "../ambient/ambientThrottle";

/** Long, since it comes unasked and may have moved money. */
const STANDING_TOAST_MS = 12_000;

/** Longer still: whoever opens the window may not look at once, and could send the order again. */
const UNANSWERED_TOAST_MS = 60_000;

const SHORT_ID_LENGTH = 10;

/** What has to run once, whichever page is shown. */
export function useShellServices(): void {
  const toast = useToast();
  useEffect(() => {
    const onGlassDemoted = () => {
      toast.info(
        "Glass effects switched to Frost to keep the app smooth on this machine. Change it in Settings → Appearance.",
      );
    };
    for (const notice of takeUnansweredRequests()) toast.push(notice, "error", UNANSWERED_TOAST_MS);
    startAmbientThrottle();
    window.addEventListener(GLASS_DEMOTED_EVENT, onGlassDemoted);
    const cleanups = [
      // The window's visibility is only tracked while it has a listener.
      onWindowVisibilityChange(() => undefined),
      startGlassMonitor(),
      subscribeToAgents(toast),
      subscribeToStandingEvents(toast),
      () => window.removeEventListener(GLASS_DEMOTED_EVENT, onGlassDemoted),
    ];
    return () => {
      for (const cleanup of cleanups) cleanup();
    };
  }, [toast]);
}

/** Publishes what AI agents do on the activity bus, and shows their orders as toasts. */
function subscribeToAgents(toast: ToastApi): () => void {
  const onOrder = (update: AgentOrderUpdate) => {
    publishActivity(() => {
      const message = agentOrderMessage(update);
      return agentOrderEvent(message ? { ...update, message } : update);
    });
    const notice = agentOrderToast(update);
    if (notice) toast.push(notice.text, notice.kind, notice.durationMs, notice.topic);
  };
  // An older host may not have them.
  const cleanups = [
    tavrek.mcp?.onOrder?.(onOrder),
    tavrek.mcp?.onToolCall?.((call) => publishActivity(() => normalizeAgentCall(call))),
  ];
  return () => {
    for (const cleanup of cleanups) cleanup?.();
  };
}

/** Shows a toast when a stop, take-profit or alert fires. */
function subscribeToStandingEvents(toast: ToastApi): () => void {
  return tavrek.terminal.onStanding((event) =>
    toast.push(describeStandingEvent(event), event.blocked ? "error" : "info", STANDING_TOAST_MS),
  );
}

export function describeStandingEvent(event: StandingEvent): string {
  const { kind, title, conditionId, priceCents, blocked, result } = event;
  const label = standingKindLabels[kind] ?? kind;
  const price = isMissing(priceCents) ? missingMark : formatCentsExact(priceCents);
  if (!blocked) {
    const outcome = `${label} fired at ${price}: ${result ?? "alert"}`;
    return title ? `${outcome} — ${title}` : outcome;
  }
  const market = title ?? conditionId.slice(0, SHORT_ID_LENGTH);
  return `${label} on "${market}" hit ${price} — ${result ?? "nothing was sold."}`;
}
