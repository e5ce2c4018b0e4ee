/*
 * Plays Discord's side of the local socket and checks what the presence client sends. Each test
 * has its own runtime folder, where the server listens under a name the client looks for. Frames
 * are built and read by the helpers at the end.
 */
import { once } from "node:events";
import { mkdtempSync, rmSync } from "node:fs";
import { createServer, type Socket } from "node:net";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { startDiscordPresence, stopDiscordPresence } from "./discordPresence";

let folder: string;
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "discord-"));
  vi.stubEnv("XDG_RUNTIME_DIR", folder);
  vi.stubEnv("TAVREK_DISCORD_APP_ID", "12345");
});
afterEach(() => {
  stopDiscordPresence();
  vi.unstubAllEnvs();
  rmSync(folder, { recursive: true });
});

it.skipIf(process.platform === "win32")("shows the activity while it is on, then clears it", async () => {
  // A start that finds nobody listening, followed by a stop, must not prevent a later start.
  await startDiscordPresence();
  stopDiscordPresence();

  // Number 3 makes the client search past the lower numbers, where nothing listens.
  const discord = createServer().listen(join(folder, "discord-ipc-3"));
  const connected = once(discord, "connection");
  void startDiscordPresence();
  const [socket] = (await connected) as [Socket];
  expect(await nextFrame(socket)).toEqual([0, { v: 1, client_id: "12345" }]);

  const ready = frame(1, { cmd: "DISPATCH", evt: "READY" });
  // Five bytes end inside the 8-byte header, after the opcode and one byte of the length. The rest
  // arrives joined to a ping, so the client must both wait for missing bytes and split frames.
  socket.write(ready.subarray(0, 5));
  socket.write(Buffer.concat([ready.subarray(5), frame(3, { beat: 1 })]));
  const [opcode, { cmd, args }] = await nextFrame(socket);
  expect([opcode, cmd, args?.pid]).toEqual([1, "SET_ACTIVITY", process.pid]);
  expect(args?.activity).toMatchObject({ details: "Auto-trading on Polymarket", buttons: [{}, {}] });
  // A ping, opcode 3, is answered by opcode 4 with the same content.
  expect(await nextFrame(socket)).toEqual([4, { beat: 1 }]);

  stopDiscordPresence();
  expect((await nextFrame(socket))[1].args?.activity).toBeNull();
  discord.close();
});

it.skipIf(process.platform === "win32")("turns to nobody whom another user runs", async () => {
  const discord = createServer().listen(join(folder, "discord-ipc-0"));
  await once(discord, "listening");
  const connected = vi.fn();
  discord.on("connection", connected);
  // The socket belongs to the user running the test, so another user id makes it look foreign.
  const getuid = vi.spyOn(process, "getuid").mockReturnValue(54321);
  await startDiscordPresence();
  getuid.mockRestore();
  discord.close();
  expect(connected).not.toHaveBeenCalled();
});

type SentFrame = [opcode: number, content: { cmd?: string; args?: { pid: number; activity: object | null } }];

/**
 * Opcode and length are little-endian 32-bit numbers: {"beat":1} travels as 8 bytes of header and
 * 10 of JSON.
 */
async function nextFrame(socket: Socket): Promise<SentFrame> {
  const header = await read(socket, 8);
  const json = await read(socket, header.readUInt32LE(4));
  return [header.readUInt32LE(0), JSON.parse(json.toString())];
}

async function read(socket: Socket, bytes: number): Promise<Buffer> {
  for (;;) {
    // Gives null until that many bytes are buffered, and leaves any surplus for the next frame.
    const chunk = socket.read(bytes);
    if (chunk) return chunk;
    await once(socket, "readable");
  }
}

function frame(opcode: number, content: object): Buffer {
  const json = Buffer.from(JSON.stringify(content));
  const header = Buffer.alloc(8);
  header.writeUInt32LE(opcode, 0);
  // The length counts bytes, not characters, hence the buffer's length.
  header.writeUInt32LE(json.length, 4);
  return Buffer.concat([header, json]);
}
