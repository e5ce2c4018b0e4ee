import { useLayoutEffect, useState } from "react";
import { activityBus } from "./activityBus";
import type { ActivityRecord, AgentCallEvent } from "./activityEvents";

export interface AgentCallRecord extends ActivityRecord {
  ev: AgentCallEvent;
}

const WINDOW_MS = 30 * 60_000;
const SHOWN_CALLS = 7;

/** The last tool calls of agents, newest first. A new one brings the list up to date; time alone does not. */
export function useRecentAgentCalls(): AgentCallRecord[] {
  const [calls, setCalls] = useState(readRecentCalls);
  // After the paint would be too late: a call could come before the subscription.
  useLayoutEffect(
    () =>
      activityBus.subscribe(({ ev }) => {
        if (ev.kind === "agentCall") setCalls(readRecentCalls());
      }),
    [],
  );
  return calls;
}

function readRecentCalls(): AgentCallRecord[] {
  return activityBus.recent(WINDOW_MS).filter(isToolCall).slice(-SHOWN_CALLS).reverse();
}

function isToolCall(record: ActivityRecord): record is AgentCallRecord {
  return record.ev.kind === "agentCall" && record.ev.call === "call";
}
