import type { AutopilotStatus } from "#model/engine/autopilot";
import { tavrek } from "#ui/bridge";

/** Fails where the host answers null: the engine is down, silent, or too old for Autopilot. */
export async function readAutopilotStatus(): Promise<AutopilotStatus> {
  const status = await tavrek.autopilot.status();
  if (!status) throw new Error("Autopilot could not be read.");
  return status;
}
