import { type ConfigWord, configWords, type WordKey } from "#model/config/configWords";
import type { Choice } from "../fields/Choices";

type WordDetails = Omit<Choice<unknown>, "id"> & { label: string };

/** An option for each word that the setting knows. */
export function wordOptions<Key extends WordKey>(key: Key, details: Record<ConfigWord<Key>, WordDetails>) {
  const words: readonly ConfigWord<Key>[] = configWords[key];
  return words.map((id) => ({ id, ...details[id] }));
}
