import type { CredentialsByNetwork } from "#model/engine/credentials";
import { useApp } from "../store/useApp";

/** Null while they are unknown. For a stopped engine the host answers that there is no wallet, whatever is saved. */
export function useSavedCredentials(): CredentialsByNetwork | null {
  return useApp(({ backend, credentialsAll }) => (backend.status === "running" ? credentialsAll : null));
}
