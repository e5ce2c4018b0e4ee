import type { AppConfig, ConfigPatch } from "#model/config/appConfig";
import { errorText } from "#model/values/errorText";
import { filterKeys } from "#model/values/filterKeys";
import { tavrek } from "#ui/bridge";
import { parseErrorCode } from "../toasts/friendlyError";

/** The keys to change, or how to make them from the newest configuration. */
export type ConfigChange = ConfigPatch | ((newest: AppConfig) => ConfigPatch);

let lastSent: Promise<unknown> = Promise.resolve();

/**
 * Changes the configuration; fails when the host refuses. A list that is written whole must be built from
 * the newest one, or a change that is still under way gets lost:
 * `changeConfig((newest) => ({ copyWallets: [...newest.copyWallets, wallet] }))`.
 */
export async function changeConfig(change: ConfigChange): Promise<AppConfig> {
  const sent = lastSent.then(async () => {
    if (typeof change !== "function") return { reply: tavrek.config.update(change) };
    const newest = await tavrek.config.get();
    const patch = change(newest);
    const builtFrom = filterKeys(newest, (key) => key in patch);
    return { reply: tavrek.config.update(patch, builtFrom) };
  });
  // The host stores a change before it handles the next request, but replies only once the engine has it.
  // So the next change waits until this one is sent, not for its reply.
  lastSent = sent.catch(() => undefined);
  try {
    return await (await sent).reply;
  } catch (error) {
    if (isOutdated(error)) return changeConfig(change);
    throw error;
  }
}

/** Another window has changed the same settings since they were read. */
function isOutdated(error: unknown): boolean {
  return parseErrorCode(errorText(error)).code === "settings_changed";
}
