import type { AppConfig, ConfigPatch } from "#model/config/appConfig";
import { tavrek } from "#ui/bridge";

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
    const patch = typeof change === "function" ? change(await tavrek.config.get()) : change;
    return { reply: tavrek.config.update(patch) };
  });
  // The host stores a change before it handles the next request, but replies only once the engine has it.
  // So the next change waits until this one is sent, not for its reply.
  lastSent = sent.catch(() => undefined);
  return (await sent).reply;
}
