/*
 * Sends faulty events, lines and replies through the real readers and collects what `reportFault`
 * prints. The tests share its module-wide set of told kinds, which nothing here resets, so a kind
 * told in one test stays silent in the next.
 */
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { routeEngineEvent } from "../events/routeEngineEvent";
import type { HostServices } from "../hostServices";
import { EngineState } from "../supervisor/engineState";
import { readEngineLine } from "../supervisor/readEngineLine";
import { readReply } from "./readReply";
import { reportFault } from "./reportFault";

let told: string[];

beforeEach(() => {
  told = [];
  // Keeps just the part after the fixed opening of the message, up to a further colon and space.
  vi.spyOn(console, "error").mockImplementation((text: string) => void told.push(text.split(": ")[1] ?? ""));
});
afterEach(() => {
  vi.restoreAllMocks();
});

/**
 * Longer than the 40 characters that `printableName` lets through, so as a name it is told as "of
 * another form".
 */
const SECRET = "0x41722a621b64a7d76e3b1e1648d6c78fd7457b50260fd9d158f37c8ffd9ebfb4";

it("names each kind of what is ignored once, and prints nothing of what it holds", () => {
  const send = (name: string, data: unknown) => routeEngineEvent({} as HostServices, name, data);
  const engine = new EngineState();
  const logged: string[] = [];
  engine.logs.add(({ msg }) => logged.push(msg));
  const print = (line: string) => engine.handleOutput(readEngineLine(line));
  const fault = (line: object) => print(JSON.stringify(line));
  // The second pass repeats each fault with another amount, and must add nothing. The lost rows go
  // from ×1 to ×2, which is why `readReply` gives their kind apart from the text.
  for (const amount of [1, 2]) {
    const row = { key: SECRET, amount };
    send("positon:update", row);
    send(SECRET, row);
    send("position:update", row);
    send("mcp:configPatch", row);
    fault({ type: "evnt", ...row });
    fault({ type: row });
    fault({ type: "rpc", ok: true, result: row });
    print(`{"type": "rpc", "id": "r1", "ok": true, "result": {"key": "${SECRET}", "amount": NaN}}`);
    print("Not a record: {}");
    readReply("positions", {}, [{ id: 1 }, ...Array.from({ length: amount }, () => row)]);
    expect(() => readReply("signals", {}, [row])).toThrow();
  }
  expect(told).toEqual([
    'an event whose name is "positon:update"',
    "an event whose name is of another form",
    "the data of the event position:update (no id)",
    "the data of the event mcp:configPatch (no patch)",
    'a line whose type is "evnt"',
    "a line whose type is of another form",
    "an answer without the id of its request",
    "a line that begins like a record but isn't JSON, as with NaN (the log has it)",
    "rows of the answer to positions (no id, ×1)",
    "the answer to signals (no id)",
  ]);
  expect(logged).toHaveLength(4);
});

it("falls silent before an engine that makes up ever new names", () => {
  // On its own this loop prints 51 lines, 50 faults and the closing one; kinds told before it
  // leave room for fewer.
  for (let name = 0; name < 1000; name++) reportFault(`an event whose name is "${name}"`);
  expect(told.length).toBeLessThan(60);
  expect(told.at(-1)).toBe("more than is listed here");
});
