/*
 * Checks how requests that change a script behave when they overlap, when the script has changed
 * since its user saw it, and when the engine gives no answer. A fake engine keeps one script,
 * `stored`, and merges into it the parameters that a change sends. `holdAnswer` keeps a request
 * under way so that others can overtake it, and `changes` shows what reached the engine, without
 * the lists read for comparison. Stops take priority: one ends a start under way and, if lost, is
 * repeated, while a deletion goes out once at most.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from "vitest";
import { EngineError, UnreadableReplyError } from "#model/engine/engineError";
import type { ScriptRecord } from "#model/engine/scripts";
import { SCRIPT_CHANGED_TEXT } from "#model/texts/scriptChangedText";
import { FakeHost } from "../testing/fakeHost";
import { scriptHandlers } from "./scriptHandlers";

vi.mock("electron", () => ({}));

/**
 * What the user saw, passed as the last argument of a request. The engine's copy below lists the
 * same assets in another order, which must not count as a change.
 */
const shown = { code: "old", dryRun: true, assets: ["BTC", "ETH"] };
/**
 * `on` is the value that starts a script. For the dry run that is false, so the same tests run
 * with the values turned round.
 */
const switches = [
  {
    member: "scripts.setEnabled",
    on: true,
    start: { id: "s1", enabled: true },
    stop: { id: "s1", enabled: false },
  },
  {
    member: "scripts.setDryRun",
    on: false,
    start: { id: "s1", dryRun: false },
    stop: { id: "s1", dryRun: true },
  },
];

let host: FakeHost;
let stored: Partial<ScriptRecord>;
/** The requests that change something, in the order in which the engine gets them. */
const changes = () => host.sent.flatMap(([method, params]) => (method === "scriptsList" ? [] : [params]));

beforeEach(() => {
  host = new FakeHost(scriptHandlers);
  stored = { ...shown, id: "s1", assets: ["ETH", "BTC"] };
  host.reply = async (method: string, params: Partial<ScriptRecord>) => {
    // A copy, so that a list already handed out doesn't change along with `stored`.
    if (method === "scriptsList") return { scripts: [{ ...stored }] };
    // Engines may store code with other white space.
    return { script: Object.assign(stored, params, params.code && { code: `${params.code}\n` }) };
  };
});

/** Holds the engine's next answer back until the returned function is called. */
function holdAnswer(): (error?: Error) => void {
  const reply = host.reply as (...request: unknown[]) => Promise<unknown>;
  // Does nothing until a request arrives and puts its own resolver here, so a test must let the
  // request go out before it releases it.
  let release = (_error?: Error) => {};
  host.reply = async (...request: unknown[]) => {
    // Only one request is held; the next ones are answered as before.
    host.reply = reply;
    const error = await new Promise<Error | undefined>((resolve) => (release = resolve));
    if (error) throw error;
    // The held request changes `stored` only now, after those that overtook it.
    return reply(...request);
  };
  // Wrapped in a function, because `release` gets its real value later than this return.
  return (error) => release(error);
}

it.each<[member: string, args: unknown[]]>([
  ["scripts.save", [{ id: "s1", code: "new" }]],
  ["scripts.setAssets", ["s1", null]],
  ["scripts.setEnabled", ["s1", true]],
  ["scripts.setDryRun", ["s1", false]],
])("%s goes through only while the script is what its user saw", async (member, args) => {
  // Each round differs from `shown` in one field, which is enough to refuse the request before any
  // change is sent.
  for (const change of [{ code: "by an agent" }, { dryRun: false }, { assets: null }]) {
    stored = { ...shown, id: "s1", ...change };
    await expect(host.ask(member, ...args, shown)).rejects.toThrow(SCRIPT_CHANGED_TEXT);
  }
  expect(changes()).toEqual([]);
  // `enabled` isn't among the fields shown, so the request goes through whatever its value.
  stored = { ...shown, id: "s1", assets: ["ETH", "BTC"], enabled: true };
  await host.ask(member, ...args, shown);
  expect(changes()).toHaveLength(1);
});

it("an armed script starts by the code whose save is on its way, and not at all when that fails", async () => {
  for (const error of [undefined, new EngineError("Disk full.")]) {
    stored = { id: "s1", code: "old" };
    host.sent.length = 0;
    const answer = holdAnswer();
    const saved = host.ask("scripts.save", { id: "s1", code: "new" });
    // The start names the code "new", which the engine doesn't have until the save is done, so it
    // has to wait. The engine then stores that code with a line break added, which must not count
    // as a change.
    const started = host.ask("scripts.setEnabled", "s1", true, { code: "new" });
    await Promise.resolve();
    expect(changes()).toHaveLength(1);
    answer(error);
    const outcomes = await Promise.allSettled([saved, started]);
    expect(outcomes.map(({ status }) => status)).toEqual(Array(2).fill(error ? "rejected" : "fulfilled"));
    // The save goes out in both rounds; the start follows only if the save succeeded.
    expect(changes()).toHaveLength(error ? 1 : 2);
  }
});

it.each(switches)("$member: a stop also ends the start that is still on its way", async (row) => {
  const { member, on, start, stop } = row;
  // While the script is compared, it isn't started at all.
  let answer = holdAnswer();
  let started = host.ask(member, "s1", on, shown);
  await vi.waitFor(() => expect(host.sent).toEqual([["scriptsList", {}]]));
  await host.ask(member, "s1", !on);
  answer();
  expect(await started).toEqual({ script: expect.objectContaining(stop) });
  // The first stop is the user's; the second goes out in place of the start that it overtook.
  expect(changes()).toEqual([stop, stop]);

  // An engine may take the start up after the stop, or answer it unreadably.
  for (const error of [undefined, new UnreadableReplyError("Empty.")]) {
    host.sent.length = 0;
    answer = holdAnswer();
    started = host.ask(member, "s1", on);
    await vi.waitFor(() => expect(changes()).toEqual([start]));
    await host.ask(member, "s1", !on);
    answer(error);
    expect(await started).toEqual({ script: expect.objectContaining(stop) });
    // On release the fake engine carries out the start after the stop, which would leave the
    // script started; the second stop undoes that. An unreadable answer leaves open whether the
    // start took effect, so it is followed by a stop as well.
    expect(changes()).toEqual([start, stop, stop]);
  }
});

it.each(switches)("$member: the last of several quick presses wins", async ({ member, on, start }) => {
  const answer = holdAnswer();
  // With `on` true the wishes are true, false, true: the first is held while the others come in,
  // and the script must end up as the third asked.
  const presses = [on, !on, on].map((wish) => host.ask(member, "s1", wish));
  await Promise.resolve();
  answer();
  await Promise.all(presses);
  expect(stored).toMatchObject(start);
});

const stops: [member: string, args: unknown[]][] = [
  ["scripts.setEnabled", ["s1", false]],
  ["scripts.setDryRun", ["s1", true]],
];

describe("without an answer", () => {
  beforeEach(() => void vi.useFakeTimers());
  afterEach(() => void vi.useRealTimers());
  // A minute of fake time, long enough for a lost stop to go out again.
  const wait = () => vi.advanceTimersByTimeAsync(60_000);

  it.each(stops)("%s(%j) goes again until the next engine has answered", async (member, args) => {
    // An engine that ends on the request: it throws instead of answering and no longer counts as
    // running.
    host.reply = () => {
      host.isRunning = false;
      throw new Error("backend exited");
    };
    await expect(host.ask(member, ...args)).rejects.toThrow("backend exited");
    // Takes the first request out of the record, so that only the repeats are compared below.
    const [stop] = host.sent.splice(0);
    // No engine runs during this wait, so nothing is sent.
    await wait();
    // The next engine ends at once, too.
    host.isRunning = true;
    await wait();
    host.reply = {};
    host.isRunning = true;
    await wait();
    // One repeat went to the engine that ended at once, and one to the engine that answered, with
    // no third in the rest of that minute.
    expect(host.sent).toEqual([stop, stop]);
  });

  it("a deletion goes once; the script is disabled, until its user enables it", async () => {
    host.reply = () => new Error("RPC timed out after 30000ms");
    await expect(host.ask("scripts.delete", "s1")).rejects.toThrow("timed out");
    await wait();
    // A deletion that timed out may or may not have happened, so it isn't sent again; disabling
    // the script is repeated instead. How often isn't fixed here: only the first and the last of
    // the repeats are compared.
    const [deletion, ...others] = changes();
    const disabling = { id: "s1", enabled: false };
    expect([deletion, others[0], others.at(-1)]).toEqual([{ id: "s1" }, disabling, disabling]);

    host.reply = {};
    // The user's start withdraws the pending disabling, which would otherwise switch the script
    // off again.
    await host.ask("scripts.setEnabled", "s1", true);
    host.sent.length = 0;
    await wait();
    expect(host.sent).toEqual([]);
  });

  // A refusal or an unreadable answer still shows that the engine replied, so the two stops and
  // the deletion stay three requests even after a minute.
  it.each<[string, Error]>([
    ["a refusal", new EngineError("No such script.")],
    ["an answer that can't be read", new UnreadableReplyError("Empty.")],
  ])("nothing counts as lost after %s", async (_, reply) => {
    host.reply = reply;
    for (const [member, args] of [...stops, ["scripts.delete", ["s1"]] as const]) {
      await expect(host.ask(member, ...args)).rejects.toThrow(reply.message);
    }
    await wait();
    expect(host.sent).toHaveLength(3);
  });

  it("a stop that no engine was there for reaches the next one, a deletion doesn't", async () => {
    host.isRunning = false;
    for (const [member, args] of [["scripts.delete", ["s1"]] as const, ...stops]) {
      await expect(host.ask(member, ...args)).rejects.toThrow("Backend not running");
    }
    host.isRunning = true;
    await wait();
    // Nothing was sent while the engine was down, so these are the first changes that it gets:
    // each stop once, and no deletion, which would carry the id alone.
    expect(changes()).toEqual([
      { id: "s1", enabled: false },
      { id: "s1", dryRun: true },
    ]);
  });
});
