/** All that is ever kept of a key or a token: enough to tell two of them apart. */
export function maskSecret(secret: string): string {
  return `…${secret.slice(-4)}`;
}
