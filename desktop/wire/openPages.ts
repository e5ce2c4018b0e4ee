import type { HostMessage } from "./messages";

export interface OpenPage {
  send(message: HostMessage): void;
}

/** Every page that a browser shows now. */
export const openPages = new Set<OpenPage>();

export function tellPages(message: HostMessage): void {
  for (const page of openPages) page.send(message);
}
