/*
 * Hands out the store's credentials only while there is a running engine; otherwise they count as
 * unknown.
 */
import type { CredentialsByNetwork } from "#model/engine/credentials";
import { runningEngine } from "../store/appStoreValue";
import { useApp } from "../store/useApp";

/** Null while they are unknown. */
export function useSavedCredentials(): CredentialsByNetwork | null {
  return useApp((app) => (runningEngine(app) === null ? null : app.credentialsAll));
}
