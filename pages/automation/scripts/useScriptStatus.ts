import { findIdleReason } from "#model/engine/idleReason";
import type { ScriptRecord, ScriptStatus } from "#model/engine/scripts";
import { useConfig } from "#ui/shell/store/useConfig";

/** What the engine says of a script, unless the limits of all scripts refuse its every order. */
export function useScriptStatus({ status }: ScriptRecord): ScriptStatus | undefined {
  const idleReason = useConfig((config) => findIdleReason("scripts", config, null));
  return idleReason && status?.state === "running"
    ? { state: "blocked", detail: `Every order is refused: ${idleReason}.` }
    : status;
}
