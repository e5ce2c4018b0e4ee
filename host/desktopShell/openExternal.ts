import { shell } from "electron";

const WEB_ADDRESS = /^https?:/i;
const WEB_OR_MAIL_ADDRESS = /^(https?|mailto):/i;

/** Opens a link that a page followed in the user's browser; other schemes go nowhere. */
export function openWebLink(address: string): void {
  if (WEB_ADDRESS.test(address)) shell.openExternal(address).catch(() => {});
}

/** Opens what a page asked for in the program that the system has for it; other schemes go nowhere. */
export async function openWebOrMailAddress(address: unknown): Promise<void> {
  if (typeof address === "string" && WEB_OR_MAIL_ADDRESS.test(address)) await shell.openExternal(address);
}
