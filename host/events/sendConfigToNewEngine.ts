import type { HostServices } from "../hostServices";

const ATTEMPTS = 3;
const PAUSE_MS = 2000;

/** An engine that has just announced itself may still refuse settings, so it is asked more than once. */
export async function sendConfigToNewEngine({ engine, settings }: HostServices): Promise<void> {
  for (let attempt = 1; attempt <= ATTEMPTS; attempt++) {
    try {
      await engine.request("setConfig", { config: settings.getState().config });
      return;
    } catch (error) {
      if (attempt === ATTEMPTS) console.error(`config re-push failed after ${ATTEMPTS} attempts:`, error);
      else await new Promise((resolve) => setTimeout(resolve, PAUSE_MS));
    }
  }
}
