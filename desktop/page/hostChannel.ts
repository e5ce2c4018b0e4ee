/*
 * Carries typed messages between a page and its host over WebSockets. Incoming frames pass through
 * an unpacker to the listener for their kind, and outgoing messages are packed into parts first. A
 * message of one part shares the lasting socket, while one of several parts gets a temporary
 * socket.
 */
import type { HostMessage, PageMessage } from "../ipc/messages";
import { createUnpacker, type MessageParts, packMessage } from "../ipc/packMessage";

type Listeners = {
  [Kind in HostMessage["kind"]]: (message: Extract<HostMessage, { kind: Kind }>) => void;
};

/** Carries this page's messages to the host and back. */
export class HostChannel {
  readonly #listeners: Listeners;
  readonly #socket: WebSocket;

  constructor(listeners: Listeners, onClose: () => void) {
    this.#listeners = listeners;
    this.#socket = connect((message) => this.#dispatch(message));
    this.#socket.addEventListener("close", onClose);
  }

  /** False when the host is gone. */
  send(message: PageMessage): boolean {
    // A socket that is still connecting passes, since its state is below OPEN: `sendParts` then
    // waits for the opening.
    if (this.#socket.readyState > WebSocket.OPEN) return false;
    const parts = packMessage(message);
    if (parts.length === 1) sendParts(this.#socket, parts);
    else this.#sendOnOwnSocket(parts);
    return true;
  }

  /** Long recordings take seconds; on a socket of their own they hold up nothing else. */
  #sendOnOwnSocket(parts: MessageParts): void {
    const socket = connect((message) => {
      // Other kinds are dropped here; the first answer or failure is dispatched and ends this
      // socket.
      if (message.kind !== "answer" && message.kind !== "failure") return;
      this.#dispatch(message);
      socket.close();
    });
    sendParts(socket, parts);
  }

  #dispatch(message: HostMessage): void {
    this.#listeners[message.kind](message as never);
  }
}

function connect(onMessage: (message: HostMessage) => void): WebSocket {
  // For "/abc/desktop/tray" the split gives "", "abc", "desktop", "tray", so the key is "abc".
  const [, key] = location.pathname.split("/");
  const socket = new WebSocket(`ws://${location.host}/${key}/`);
  // The default is Blob, which `new Uint8Array(data)` below could not wrap.
  socket.binaryType = "arraybuffer";
  const unpack = createUnpacker((message) => onMessage(message as HostMessage));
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
