import type { HostMessage } from "./messages";

export interface ConnectedPage {
  send(message: HostMessage): void;
}

/** Every page that a browser shows now. */
export const connectedPages = new Set<ConnectedPage>();

export function broadcast(message: HostMessage): void {
  for (const page of connectedPages) page.send(message);
}
