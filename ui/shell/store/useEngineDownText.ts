import { backendDownText } from "#model/texts/backendDownText";
import { useEngineStarting } from "./useEngineStarting";

/** What a page says in place of `what` while no engine runs. */
export function useEngineDownText(what: string): string {
  return useEngineStarting() ? "The trading engine is starting." : backendDownText(what);
}
