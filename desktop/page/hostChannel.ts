import type { HostMessage, PageMessage } from "../wire/messages";
import { createUnpacker, type MessageParts, packMessage } from "../wire/packMessage";

type Listeners = {
  [Kind in HostMessage["kind"]]: (message: Extract<HostMessage, { kind: Kind }>) => void;
};

/** Carries this page's messages to the host and back. */
export class HostChannel {
  readonly #listeners: Listeners;
  readonly #socket: WebSocket;

  constructor(listeners: Listeners, onEnd: () => void) {
    this.#listeners = listeners;
    this.#socket = connect((message) => this.#hear(message));
    this.#socket.addEventListener("close", onEnd);
  }

  /** False when the host is gone. */
  send(message: PageMessage): boolean {
    const parts = packMessage(message);
    if (parts.length === 1) sendParts(this.#socket, parts);
    else this.#sendApart(parts);
    return this.#socket.readyState <= WebSocket.OPEN;
  }

  /** Long recordings take seconds; on a socket of their own they hold up nothing else. */
  #sendApart(parts: MessageParts): void {
    const socket = connect((message) => {
      if (message.kind !== "answer" && message.kind !== "failure") return;
      this.#hear(message);
      socket.close();
    });
    sendParts(socket, parts);
  }

  #hear(message: HostMessage): void {
    this.#listeners[message.kind](message as never);
  }
}

function connect(hear: (message: HostMessage) => void): WebSocket {
  const socket = new WebSocket(`ws://${location.host}`);
  socket.binaryType = "arraybuffer";
  const unpack = createUnpacker((message) => hear(message as HostMessage));
  socket.addEventListener("message", ({ data }: MessageEvent<string | ArrayBuffer>) => {
    unpack(typeof data === "string" ? data : new Uint8Array(data));
  });
  return socket;
}

function sendParts(socket: WebSocket, parts: MessageParts): void {
  if (socket.readyState === WebSocket.CONNECTING) {
    socket.addEventListener("open", () => sendParts(socket, parts));
    return;
  }
  for (const part of parts) socket.send(typeof part === "string" ? part : new Blob([part]));
}
