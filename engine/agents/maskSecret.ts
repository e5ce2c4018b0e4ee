const KEPT_CHARACTERS = 4;

/** All that is ever kept of a key or a token: enough to tell two of them apart. */
export function maskSecret(secret: string): string {
  return `…${secret.slice(-KEPT_CHARACTERS)}`;
}

/** What the user reads after saving a key or a token. */
export function describeSavedSecret(name: string): string {
  return `${name} accepted for practice: only its last ${KEPT_CHARACTERS} characters are kept.`;
}
