import { createHash } from "node:crypto";
import { readFileSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { getPath } from "./folders";

/** Below the ports that systems give to outgoing connections. */
const FIRST_PORT = 20_000;
const PORT_COUNT = 12_000;

/** The same for each start with a data folder: browsers keep what pages store by address. */
export function preferredPort(): number {
  const hash = createHash("sha256").update(getPath("userData")).digest();
  return FIRST_PORT + (hash.readUInt32BE() % PORT_COUNT);
}

/** Later starts with the same data folder learn from it where the pages are. Only the user may read it. */
export function rememberAddress(address: string): void {
  writeFileSync(addressFile(), address, { mode: 0o600 });
}

export function recallAddress(): string {
  return readFileSync(addressFile(), "utf8");
}

function addressFile(): string {
  return join(getPath("userData"), "page-address");
}
