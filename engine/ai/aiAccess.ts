/*
 * Works out which AI provider and model the settings choose and whether that provider could be
 * asked, from the tables in `providers` and without sending anything. `findObstacle` is the common
 * gate: `listModels` and `check` ask it before they answer, and it reads the masked keys that
 * `setKey` writes. `status` gathers the same facts for all providers at once. The config is read
 * on each call, so a changed setting counts from the next call on.
 */
import type { AiProviderId } from "#model/ai/aiProviderId";
import { aiProviderIds } from "#model/ai/aiProviderId";
import type { AiKeyResult, AiModelList, AiStatus, ProviderCheck } from "#model/engine/ai";
import { describeSavedSecret, maskSecret } from "../agents/maskSecret";
import type { World } from "../world/world";
import { type PracticeModel, type PracticeProvider, providers } from "./providers";

/** Which AI the settings choose, and what stands in its way. */
interface AiAccess {
  status(): AiStatus;
  /** The provider and model in use. */
  current(): { id: AiProviderId; provider: PracticeProvider; model: PracticeModel };
  /** Why the provider can't be asked, and how to mend it; null when all is well. */
  findObstacle(id: AiProviderId): { reason: string; fix: string } | null;
  /**
   * An empty key removes the stored one. Any other key is refused by a provider that needs none.
   */
  setKey(id: AiProviderId, key: string): AiKeyResult;
  listModels(id: AiProviderId): AiModelList;
  check(id: AiProviderId): ProviderCheck;
}

const inSettings = "in Settings → AI analysis.";

export function createAiAccess(world: World): AiAccess {
  /** Masked: the keys themselves are never kept. */
  const keys = world.saved.section(
    "aiKeys",
    { masked: {} as Partial<Record<AiProviderId, string>> },
    { masked: { "*": "string" } },
  );
  const listIds = (id: AiProviderId) => providers[id].models.map((model) => model.id);

  // Held in a constant so that the methods can call one another without `this` and still work when
  // taken off the object.
  const access: AiAccess = {
    status() {
      const { aiEnabled, aiWebSearch, terminalOfflineMode } = world.config;
      const { id: provider, model } = access.current();
      // `Object.fromEntries` forgets which keys it was given. The cast holds because the list of
      // ids covers each provider.
      const describeAll = <Value>(describe: (id: AiProviderId) => Value) =>
        Object.fromEntries(aiProviderIds.map((id) => [id, describe(id)])) as Record<AiProviderId, Value>;
      // Prices are listed by model id across all providers. A model without a price gets no entry,
      // and if two providers share an id, the later one's price stands.
      const models = Object.values(providers).flatMap((row) => row.models);
      return {
        enabled: aiEnabled,
        provider,
        model: model.id,
        webSearch: aiWebSearch,
        offline: terminalOfflineMode,
        models: describeAll(listIds),
        keys: describeAll((id) => {
          // A removed key is `undefined` here and becomes null, so that `present` is false for it.
          const masked = keys.value.masked[id] ?? null;
          return { present: masked !== null, masked, needsKey: providers[id].needsKey };
        }),
        capabilities: describeAll((id) => {
          const { models: _, ...capability } = providers[id];
          return capability;
        }),
        prices: Object.fromEntries(models.flatMap(({ id, price }) => (price ? [[id, price]] : []))),
      };
    },

    current() {
      const { aiProvider: id, aiModel } = world.config;
      const provider = providers[id];
      // Searches the chosen provider's models alone, so the id of another provider's model counts
      // as typed.
      const known = provider.models.find((model) => model.id === aiModel);
      // Any model id can be typed; nothing is known of its price.
      const typed = { id: aiModel, price: null, tools: true };
      const recommended = provider.models[0] ?? typed;
      // With Ollama chosen, "typed-model" matches nothing and is used as it stands, with no price
      // and with tools assumed; an empty setting gives the provider's first model. The order of a
      // provider's models therefore decides the default.
      return { id, provider, model: known ?? (aiModel ? typed : recommended) };
    },

    findObstacle(id) {
      const { label, local, needsKey } = providers[id];
      // Comes before the key, so a cloud provider without one reports offline mode first. Local
      // providers skip this.
      if (world.config.terminalOfflineMode && !local) {
        const reason = "Offline mode is on, so nothing is sent to a cloud provider.";
        return { reason, fix: "Switch it off in Settings → Data & privacy." };
      }
      // The masked text stands for the key: its presence is the whole test.
      if (!needsKey || keys.value.masked[id]) return null;
      return { reason: `No ${label} API key is stored.`, fix: `Add one ${inSettings}` };
    },

    setKey(id, key) {
      const { label, needsKey } = providers[id];
      const { masked } = keys.value;
      // Handled ahead of `needsKey`, so removing succeeds for any provider, even when nothing was
      // stored.
      if (key === "") {
        // `undefined` overrides the old entry from the spread, and readers treat it as no key.
        keys.save({ masked: { ...masked, [id]: undefined } });
        return { ok: true, message: `${label} key removed.` };
      }
      if (!needsKey) return { ok: false, message: "That AI provider does not take a key." };
      keys.save({ masked: { ...masked, [id]: maskSecret(key) } });
      return { ok: true, message: describeSavedSecret(`${label} key`), models: listIds(id) };
    },

    listModels(id) {
      const obstacle = access.findObstacle(id);
      if (obstacle) return { ok: false, models: [], message: `${obstacle.reason} ${obstacle.fix}` };
      return { ok: true, models: listIds(id), message: "The practice engine's own list." };
    },

    check(id) {
      const obstacle = access.findObstacle(id);
      if (obstacle) return { ok: false, provider: id, message: `${obstacle.reason} ${obstacle.fix}` };
      const { label, models } = providers[id];
      // What an empty `aiModel` comes to, whichever model is configured now.
      const [model] = models;
      return {
        ok: true,
        provider: id,
        message: `Practice: ${label} counts as connected, with ${models.length} model(s). Nothing was sent.`,
        models: listIds(id),
        modelInfo: models.map(({ id: modelId, tools }) => ({ id: modelId, tools })),
        model: model?.id ?? null,
        tools: model?.tools ?? null,
      };
    },
  };
  return access;
}
