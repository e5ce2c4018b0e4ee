/*
 * Feeds a supervisor through a fake engine's output and compares the time with that of JSON.parse
 * on the same data. Two loads are tried, many short event lines and one very large reply, both
 * written in chunks. One supervisor serves all rounds, so its start is over before anything is
 * timed.
 */
import { setFlagsFromString } from "node:v8";
import { runInNewContext } from "node:vm";
import { BackendSupervisor } from "#host/supervisor/backendSupervisor";
import { FakeEngine } from "#host/supervisor/testing/fakeEngine";
import type { BenchResult } from "./benchResult";

const CHUNK_BYTES = 64 * 1024;
const LINE_BYTES = 300;
const LINE_COUNT = 100_000;
const REPLY_BYTES = 20_000_000;
const ROUNDS = 10;

// What one round leaves in memory must not slow the next.
setFlagsFromString("--expose-gc");
/**
 * The function is only found in contexts created after the flag was set, hence the new one.
 */
const collectGarbage = runInNewContext("gc") as () => void;

/** What the supervisor costs beside the bare parsing of the same bytes. */
export async function benchSupervisor(): Promise<BenchResult[]> {
  const engine = new FakeEngine(1);
  const supervisor = await startSupervisor(engine);

  const lines = makeLines();
  const linesCost = await compareCost(
    () => receiveEvents(supervisor, LINE_COUNT, () => sendInChunks(engine, lines)),
    () => parseLines(lines),
  );

  const reply = makeReply();
  const replyText = `{${reply}`;
  const replyCost = await compareCost(
    () => {
      const answered = supervisor.request("signals", { limit: 1 });
      // The reply must carry the id of the request, so the request goes out first and the opening
      // of the reply is written once its id is known.
      engine.stdout.write(`{"type":"rpc","ok":true,"id":"${engine.takeRequests()[0]?.id}",`);
      sendInChunks(engine, reply);
      return answered;
    },
    () => JSON.parse(replyText),
  );

  await supervisor.stop();
  engine.exit(0);
  // The first figure is turned into a speed: lines that take 1.6 times as long as bare parsing
  // give 0.625 and pass. The second stays a ratio of times, so lower is better.
  return [
    {
      name: "Engine lines a second, against bare parsing",
      value: 1 / linesCost,
      limit: 0.6,
      mustBe: "above",
    },
    { name: "A reply of 20 MB, against bare parsing", value: replyCost, limit: 1.5, mustBe: "below" },
  ];
}

async function startSupervisor(engine: FakeEngine): Promise<BackendSupervisor> {
  const supervisor = new BackendSupervisor({
    dataFolder: ".",
    appVersion: "bench",
    isPackaged: false,
    resourcesFolder: ".",
    workingFolder: ".",
    hostFolder: ".",
    configStatus: () => ({ isLive: false, isModePending: false, isRefused: false }),
    beforeLaunch: () => {},
    notifyCrashed: () => {},
    launch: () => engine.asChildProcess(),
  });
  // Any file will do: the engine is looked for, but `launch` brings another one.
  const { TAVREK_ENGINE = "" } = process.env;
  process.env.TAVREK_ENGINE = process.execPath;
  await supervisor.start();
  process.env.TAVREK_ENGINE = TAVREK_ENGINE;
  // The ready event is consumed here, so it isn't counted among the timed lines.
  await receiveEvents(supervisor, 1, () => engine.write({ type: "event", name: "backend:ready" }));
  return supervisor;
}

function receiveEvents(supervisor: BackendSupervisor, count: number, send: () => void): Promise<void> {
  return new Promise((resolve) => {
    let received = 0;
    // The listener is in place before send runs, so events that are delivered at once are counted
    // too.
    const leave = supervisor.onEvent(() => {
      received += 1;
      if (received < count) return;
      leave();
      resolve();
    });
    send();
  });
}

function makeLines(): Buffer {
  const lines = Array.from({ length: LINE_COUNT }, (_, id) => {
    const title = `Will the practice market ${id} close above its opening price?`;
    const event = {
      type: "event",
      name: "signal:new",
      data: { id, title, price: id / LINE_COUNT, note: "" },
    };
    // Pads each line to exactly 300 bytes: an event of 130 characters gets a note of 169, and the
    // newline is the last byte. The text is ASCII, so characters equal bytes.
    event.data.note = "x".repeat(LINE_BYTES - 1 - JSON.stringify(event).length);
    return `${JSON.stringify(event)}\n`;
  });
  return Buffer.from(lines.join(""));
}

/** Without its opening brace, so that the id can be put in front. */
function makeReply(): Buffer {
  const row = {
    id: 1,
    title: "Will the practice market close above its opening price?",
    direction: "yes",
    price: 0.5,
    tags: ["a", "b"],
  };
  // The commas between rows aren't counted, so the reply comes out a little above 20 MB.
  const count = Math.ceil(REPLY_BYTES / JSON.stringify(row).length);
  return Buffer.from(`"result":${JSON.stringify(Array(count).fill(row))}}\n`);
}

function sendInChunks(engine: FakeEngine, bytes: Buffer): void {
  for (let start = 0; start < bytes.length; start += CHUNK_BYTES) {
    // Chunks ignore line ends: the first 65,536 bytes hold 218 lines of 300 bytes and 136 bytes of
    // the next, so the receiver has to join the halves.
    engine.stdout.write(bytes.subarray(start, start + CHUNK_BYTES));
  }
}

/** In pieces of whole lines: one string of all of them would slow the baseline down. */
function parseLines(lines: Buffer): void {
  // 218 whole lines fit in a chunk, so a piece is 65,400 bytes and ends on a newline. This holds
  // only while each line is exactly LINE_BYTES long.
  const pieceBytes = LINE_BYTES * Math.floor(CHUNK_BYTES / LINE_BYTES);
  for (let start = 0; start < lines.length; start += pieceBytes) {
    const piece = lines.toString("utf8", start, start + pieceBytes);
    for (const line of piece.split("\n")) if (line) JSON.parse(line);
  }
}

/** The ratio of `run` to `baseline`, from the fastest round of each. */
async function compareCost(run: () => unknown, baseline: () => unknown): Promise<number> {
  let runMs = Number.POSITIVE_INFINITY;
  let baselineMs = Number.POSITIVE_INFINITY;
  for (let round = 0; round < ROUNDS; round++) {
    // Taking turns spreads disturbances over both sides. The two minima may come from different
    // rounds.
    runMs = Math.min(runMs, await measureMs(run));
    baselineMs = Math.min(baselineMs, await measureMs(baseline));
  }
  return runMs / baselineMs;
}

async function measureMs(work: () => unknown): Promise<number> {
  // Runs before the clock starts, so this collection isn't part of the figure.
  collectGarbage();
  const start = performance.now();
  await work();
  return performance.now() - start;
}
