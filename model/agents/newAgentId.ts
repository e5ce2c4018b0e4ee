/*
 * Draws random ids of eight lower-case letters and digits until one is neither taken, reserved nor
 * the default agent's.
 */
import { reservedAgentIds } from "./agentId";
import { DEFAULT_AGENT_ID } from "./agentRecord";

const ALPHABET = "abcdefghijklmnopqrstuvwxyz0123456789";
const ID_LENGTH = 8;

/** An id that no agent has. */
export function newAgentId(takenIds: readonly string[] = []): string {
  const taken = new Set([DEFAULT_AGENT_ID, ...reservedAgentIds, ...takenIds]);
  let id = drawId();
  while (taken.has(id)) id = drawId();
  return id;
}

function drawId(): string {
  const bytes = crypto.getRandomValues(new Uint8Array(ID_LENGTH));
  // The remainder keeps the index inside the alphabet: 40 % 36 = 4 gives "e".
  return Array.from(bytes, (byte) => ALPHABET[byte % ALPHABET.length]).join("");
}
