import { randomUUID } from "node:crypto";
import { once } from "node:events";
import { statSync } from "node:fs";
import { connect, type Socket } from "node:net";
import { join } from "node:path";

interface Frame {
  opcode: number;
  json: string;
}

/** Each running Discord listens on one of these numbers. */
const SOCKET_COUNT = 10;

/** A frame is its opcode and the length of its JSON, two little-endian 32-bit numbers, then the JSON. */
const HEADER_BYTES = 8;
const opcodes = { handshake: 0, message: 1, ping: 3, pong: 4 };

/**
 * Hands the activity to the Discord application on this computer and keeps it shown until the signal is aborted
 * or Discord ends. Fails when Discord is not running.
 */
export async function showDiscordActivity(
  applicationId: string,
  describeActivity: () => object,
  signal: AbortSignal,
): Promise<void> {
  const socket = await connectToDiscord();
  const send = (opcode: number, json: string) => socket.write(encodeFrame({ opcode, json }));
  const setActivity = (activity: object | null) => {
    const command = { cmd: "SET_ACTIVITY", args: { pid: process.pid, activity }, nonce: randomUUID() };
    send(opcodes.message, JSON.stringify(command));
  };
  const stop = () => {
    setActivity(null);
    socket.end();
  };
  if (signal.aborted) return stop();
  signal.addEventListener("abort", stop);
  send(opcodes.handshake, JSON.stringify({ v: 1, client_id: applicationId }));
  for await (const { opcode, json } of readFrames(socket)) {
    if (opcode === opcodes.ping) send(opcodes.pong, json);
    if (opcode === opcodes.message && JSON.parse(json).evt === "READY") setActivity(describeActivity());
  }
}

async function connectToDiscord(): Promise<Socket> {
  for (let index = 0; index < SOCKET_COUNT; index++) {
    const path = socketPath(index);
    if (!isOwn(path)) continue;
    const socket = connect(path);
    try {
      await once(socket, "connect");
      socket.on("error", () => {});
      return socket;
    } catch {
      // Nobody listens there.
    }
  }
  throw new Error("Discord is not running.");
}

function socketPath(index: number): string {
  if (process.platform === "win32") return `\\\\?\\pipe\\discord-ipc-${index}`;
  const { XDG_RUNTIME_DIR, TMPDIR } = process.env;
  return join(XDG_RUNTIME_DIR || TMPDIR || "/tmp", `discord-ipc-${index}`);
}

/** In a folder that all users share, another one may listen in Discord's place, and freeze us with what he sends. */
function isOwn(path: string): boolean {
  const uid = process.getuid?.();
  return uid === undefined || statSync(path, { throwIfNoEntry: false })?.uid === uid;
}

function encodeFrame({ opcode, json }: Frame): Buffer {
  const header = Buffer.alloc(HEADER_BYTES);
  header.writeUInt32LE(opcode, 0);
  header.writeUInt32LE(Buffer.byteLength(json), 4);
  return Buffer.concat([header, Buffer.from(json)]);
}

async function* readFrames(socket: Socket): AsyncGenerator<Frame> {
  let received = Buffer.alloc(0);
  for await (const chunk of socket) {
    received = Buffer.concat([received, chunk]);
    while (received.length >= HEADER_BYTES) {
      const end = HEADER_BYTES + received.readUInt32LE(4);
      if (received.length < end) break;
      yield { opcode: received.readUInt32LE(0), json: received.toString("utf8", HEADER_BYTES, end) };
      received = received.subarray(end);
    }
  }
}
