/*
 * Feeds raw replies to `readReply` and pins down how they come out: unreadable, refused, mended or
 * unchanged. The tables go through `read`, which keeps the result alone; the count of lost rows is
 * checked on `readReply` directly. The shapes are the real ones of `replyShapes`, so a change to a
 * method's shape can fail a row here.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from "vitest";
import { EngineError, UnreadableReplyError } from "#model/engine/engineError";
import type { EngineMethod } from "#model/engine/protocol";
import { readReply } from "./readReply";

type Row = [method: EngineMethod, reply: unknown];

/**
 * The empty default for `params` matters to `terminalFlattenWallet`, whose shape depends on
 * whether `preview` is among them.
 */
const read = (method: EngineMethod, reply: unknown, params = {}) => readReply(method, params, reply).result;

beforeEach(() => {
  vi.spyOn(console, "error").mockImplementation(() => {});
});
afterEach(() => {
  vi.restoreAllMocks();
});

describe("a reply that can't be read fails the request, and is no refusal", () => {
  // An order id of 2 ** 53 is one above the largest safe integer, so it counts as missing. That
  // was the sole row, and a list that loses all its rows is unreadable.
  it.each<Row>([
    ["positions", null],
    ["positions", [{ position_id: 1 }, { position_id: 2 }]],
    ["signals", {}],
    ["account", {}],
    ["account", [1]],
    ["terminalPortfolio", { cashUsd: 5 }],
    ["terminalPortfolio", { walletReadable: true, positions: [{ condition_id: "0x1" }] }],
    ["terminalOrders", { orders: null, note: null }],
    ["terminalOrders", { orders: [{ conditionId: "0x1", orderId: 2 ** 53 }] }],
    ["terminalBook", { bids: [], asks: {} }],
    ["terminalPreview", { costUsd: 5, warnings: [] }],
    ["terminalPlace", { ok: "yes", message: "Filled." }],
    ["terminalSellPosition", undefined],
    ["terminalCancel", { message: "Cancelled." }],
    ["terminalFlattenWallet", { ok: true, sold: 1 }],
    ["terminalStanding", { error: null }],
    ["mcpDecide", true],
    ["mcpStatus", { running: "no" }],
    ["aiScoreboard", { rows: 7 }],
    ["crypto15mStatus", { running: "no" }],
    ["cancelAllOpen", { canceled: null }],
    ["scriptSave", { script: { name: "no id" } }],
    ["scriptSetDryRun", { script: { id: "s1", code: "", enabled: true } }],
  ])("%s answering %j", (method, reply) => {
    expect(() => read(method, reply)).toThrow(UnreadableReplyError);
  });
});

it("doesn't claim that no order waits for an engine whose status has no such list", () => {
  expect(read("mcpStatus", { running: true })).not.toHaveProperty("pendingApprovals", []);
});

describe("a refusal", () => {
  // A message that is a record is turned into words: its `error` text if it has one, else its
  // JSON, as for the code 7.
  it.each<[...Row, object]>([
    ["terminalFlattenWallet", { ok: false, message: "Offline." }, { ok: false, results: [] }],
    ["dataHolders", { ok: false, message: "Offline." }, { message: "Offline.", holders: [] }],
    ["terminalStanding", { error: "Too many." }, { error: "Too many.", instructions: [] }],
    ["terminalPlace", { ok: false, message: { error: "No balance." } }, { message: "No balance." }],
    ["terminalPlace", { ok: false, message: { code: 7 } }, { message: '{"code":7}' }],
    ["terminalCancel", { ok: false }, { message: "The trading engine gave no reason." }],
  ])("of %s is a sound reply: %j", (method, reply, expected) => {
    expect(read(method, reply)).toMatchObject(expected);
  });

  // `setConfig` has the shape `anything` and throws all the same, since `readReply` looks at `ok`
  // before it lets such a reply through.
  it.each<EngineMethod>(["terminalPreview", "setConfig", "setCredentials"])(
    "of %s, which has no field for one, fails the request with its reason",
    (method) => {
      expect(() => read(method, { ok: false, message: "Locked." })).toThrow(new EngineError("Locked."));
    },
  );
});

describe("what is odd in a reply is put right", () => {
  // Of the five positions just the one with an id stays, and its null title with it, since the
  // shape of `positions` doesn't name that field.
  it.each<[...Row, unknown]>([
    ["positions", [null, { id: 1, title: null }, {}, 5, { title: "no id" }], [{ id: 1, title: null }]],
    [
      "terminalSearch",
      { rows: [null, { conditionId: "0x1", title: null, sources: null, outcomes: null }] },
      { rows: [{ conditionId: "0x1", title: "0x1", sources: {}, unknowns: [] }] },
    ],
    ["terminalPortfolio", { walletReadable: false }, { walletReadable: false, positions: [] }],
    ["terminalPreview", { blockers: "Closed.", warnings: null }, { blockers: ["Closed."], warnings: [] }],
    [
      "testCredentials",
      { issues: null, fatalIssues: [null, { message: "No allowance." }] },
      { issues: [], fatalIssues: ["No allowance."], region: null },
    ],
    ["scannerStats", { whales: null }, { whales: {}, momentum: {} }],
  ])("%s answering %j", (method, reply, expected) => {
    expect(read(method, reply)).toEqual(expected);
  });
});

it("counts the rows that a list lacks, but not what is missing within a row", () => {
  // The null in `unknowns` is dropped too, but its loss goes to a list that `readRows` keeps to
  // itself. The 2 are the null and the empty record beside this row.
  const held = { conditionId: "0x1", sources: {}, unknowns: [null, { field: "fee" }] };
  const { lostRows } = readReply(
    "terminalPortfolio",
    {},
    { walletReadable: true, positions: [held, null, {}] },
  );
  expect(lostRows).toBe(2);
});

// An empty list is no empty reply, and `autopilotStatus` may send an empty record. The null in
// `[1, null]` stays, since `values` drops just those directly in its list.
it.each<Row>([
  ["setConfig", null],
  ["signals", []],
  ["autopilotStatus", {}],
  ["terminalMarket", { market: null }],
  ["terminalHistory", { points: [{ t: 0, p: null }], unheardOf: [null] }],
  ["dataUserPnl", { ok: true, series: [[1, null]] }],
])("a sound reply of %s passes as it came: %j", (method, reply) => {
  // Records are changed in place, so without the clone the reply would be compared with itself.
  expect(read(method, structuredClone(reply))).toEqual(reply);
});

it("expects positions of a flatten's preview, where the flatten itself has results", () => {
  const preview = { ok: true, message: "2 to sell.", positions: [] };
  expect(read("terminalFlattenWallet", preview, { preview: true })).toEqual(preview);
  expect(() => read("terminalFlattenWallet", preview)).toThrow("no results");
});
