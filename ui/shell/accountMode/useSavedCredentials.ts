import type { CredentialsByNetwork } from "#model/engine/credentials";
import { useApp } from "../store/useApp";
import { useEngineAnswer } from "../store/useEngineAnswer";

/** Null while they are unknown. */
export function useSavedCredentials(): CredentialsByNetwork | null {
  return useEngineAnswer(useApp(({ credentialsAll }) => credentialsAll));
}
