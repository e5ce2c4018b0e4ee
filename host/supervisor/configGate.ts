import type { EngineMethod, EngineParams } from "#model/engine/protocol";

/** How far the running engine is with the settings that pages show. */
export interface ConfigStatus {
  isLive: boolean;
  /** The engine may still be in the other account mode. */
  isModePending: boolean;
  /** It refuses the newest settings, or is slow to take them. */
  isRefused: boolean;
}

type Requests = { [Method in EngineMethod]?: (params: EngineParams<Method>) => boolean };

const always = () => true;

const scriptStarts: Requests = {
  scriptSetEnabled: ({ enabled }) => enabled,
  scriptSetDryRun: ({ dryRun }) => !dryRun,
};

const instructionArmings: Requests = {
  terminalStanding: (request) => request.action === "add" || (request.action === "arm" && request.armed),
};

/** They resume what a loss limit has stopped. */
const deletions: Requests = { clearHistory: always, factoryReset: always };

/**
 * All that ever waits, since it would spend or arm in the wrong account, or go by older limits. In Live no way out is
 * among it.
 */
const waiting: { isLive: boolean; while: "isModePending" | "isRefused"; requests: Requests }[] = [
  {
    isLive: false,
    while: "isModePending",
    requests: {
      ...instructionArmings,
      ...scriptStarts,
      ...deletions,
      // An armed one would trade by them.
      scriptSave: ({ id }) => id !== undefined,
      scriptSetAssets: always,
      terminalSellPosition: always,
      perpsFlatten: always,
      perpsLink: always,
      setCredentials: always,
      autopilotRunNow: always,
    },
  },
  { isLive: true, while: "isModePending", requests: instructionArmings },
  { isLive: true, while: "isRefused", requests: { ...scriptStarts, ...deletions, autopilotRunNow: always } },
];

const awaited = { isModePending: "the change of mode", isRefused: "the settings" };

/** Why a request isn't sent yet; null for what may go. */
export function findRefusal<Method extends EngineMethod>(
  method: Method,
  params: EngineParams<Method>,
  status: ConfigStatus,
): string | null {
  const row = waiting.find(
    (row) => row.isLive === status.isLive && status[row.while] && row.requests[method]?.(params),
  );
  return row ? `Waiting for the engine to take ${awaited[row.while]}. Nothing was sent.` : null;
}
