/*
 * Shows whether a client has reached the agent server, and offers a hint when it stays silent for
 * a minute after being added. Word comes in two ways: pushed tool-call events, and a polled list
 * of seen clients. Whichever matches first fills `seen`, which ends the polling and stays.
 * `addedAt` affects only the wording and the hint; calls are watched for without it too.
 */
import { CircleCheck } from "lucide-react";
import { useEffect, useState } from "react";
import { clientMatchesRow } from "#model/agents/seats/clientMatchesRow";
import { clientKind, clientSeat } from "#model/agents/seats/clientSeat";
import type { McpClientId } from "#model/mcpClients/mcpClientRow";
import { tavrek } from "#ui/bridge";
import { BusyIcon } from "#ui/kit/BusyIcon";
import { useEngineData } from "#ui/shell/store/useEngineData";
import { connectHint, type McpClientChoice } from "./mcpClients";

export interface FirstCallStatusProps {
  client: McpClientChoice;
  agentId: string;
  serverName: string;
  /** When this client was added or its setup copied; null when it wasn't. */
  addedAt: number | null;
}

const clientSeenPollMs = 5_000;
const firstCallHintMs = 60_000;

/** Waits for a client's first call. Give it a `key`: it starts afresh for each client and agent. */
export function FirstCallStatus({ client, agentId, serverName, addedAt }: FirstCallStatusProps) {
  const { seen, otherClient } = useFirstCall(client.id, agentId);
  // An add at 0 ms makes the hint appear at 60,000 ms. Adding again moves the deadline and hides
  // the hint until the new one.
  const isOverdue = useIsPast(addedAt === null ? null : addedAt + firstCallHintMs);
  if (seen) {
    return (
      <p role="status" className="tavrek-first-call tavrek-hint tavrek-win">
        <CircleCheck className="tavrek-icon" aria-hidden />
        {seen.label} {seen.what}. It's connected.
      </p>
    );
  }
  return (
    <p role="status" className="tavrek-first-call tavrek-hint">
      {addedAt === null ? <i className="tavrek-dot" /> : <BusyIcon />}
      <span>
        {addedAt === null ? `Waiting for ${client.name}…` : `Waiting for ${client.name}'s first call…`}
        {otherClient && ` (saw ${otherClient} — a different client; it works too)`}
        {isOverdue && (
          <span className="tavrek-warn"> Still nothing? {connectHint(client.name, serverName)}</span>
        )}
      </span>
    </p>
  );
}

function useFirstCall(clientId: McpClientId, agentId: string) {
  const [seen, setSeen] = useState<{ label: string; what: string } | null>(null);
  const [otherClient, setOtherClient] = useState<string | null>(null);

  useEffect(
    () =>
      tavrek.mcp.onToolCall((call) => {
        // A call that names no agent is let through and counts for the agent shown.
        if (call.agentId && call.agentId !== agentId) return;
        const { label } = clientSeat(call);
        const what = call.kind === "connect" ? "connected" : `called ${call.tool || "a tool"}`;
        // The updater keeps the first match, so later calls don't rewrite the line.
        if (clientMatchesRow(call.client ?? "", clientId)) setSeen((first) => first ?? { label, what });
        else if (clientKind(call.client) !== "autopilot") setOtherClient(label);
      }),
    [clientId, agentId],
  );

  const { current } = useEngineData(["seenClients"], () => tavrek.mcp.seen(), {
    everyMs: clientSeenPollMs,
    isEnabled: !seen,
  });
  // The same rule as for events: an entry without an agentId passes as this agent's.
  const listed = current?.clients.find(
    (entry) => clientMatchesRow(entry.client ?? "", clientId) && (entry.agentId ?? agentId) === agentId,
  );
  // React allows a component to set its own state while rendering; the `!seen` check keeps this
  // from looping.
  if (listed && !seen)
    setSeen({ label: clientSeat(listed).label, what: listed.called ? "made a call" : "connected" });
  return { seen, otherClient };
}

function useIsPast(time: number | null): boolean {
  // Holds the time that was reached instead of a flag. When `time` changes, the comparison below
  // fails at once, with no reset needed.
  const [reached, setReached] = useState<number | null>(null);
  useEffect(() => {
    if (time === null) return;
    // A time already past gives a negative delay, and the timer then fires without waiting.
    const timer = setTimeout(() => setReached(time), time - Date.now());
    return () => clearTimeout(timer);
  }, [time]);
  return time !== null && reached === time;
}
