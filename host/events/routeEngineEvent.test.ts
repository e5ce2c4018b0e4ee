/*
 * Runs routeEngineEvent against a small fake host that writes down its effects in one list,
 * `done`. Because saves, engine pushes, notices and window pushes share that list, the tests can
 * check their order as well as their content. Two switches, `saveFails` and `configError`, make
 * the fake host fail to save or report settings that the engine refused.
 */
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { type ConfigPatch, defaultConfig } from "#model/config/appConfig";
import { type AppState, defaultAppState } from "#model/state/appState";
import type { DesktopNotice } from "#model/texts/desktopNotice";
import type { HostServices } from "../hostServices";
import { routeEngineEvent } from "./routeEngineEvent";

/** What the host did, in order. */
let done: unknown[][];
/**
 * Replaced by each successful patch, so expectations that spread `config` after the call see the
 * saved values.
 */
let config: typeof defaultConfig;
let saveFails: boolean;
let configError: string | undefined;

/**
 * Only the members that the tested paths use exist here, which is why the cast goes through
 * unknown.
 */
const host = {
  settings: {
    // State is built anew on each call but holds the current `config` object itself, so a test may
    // also change a setting directly.
    getState: (): AppState => ({ ...defaultAppState, config }),
    patchConfig(patch: ConfigPatch): AppState {
      // Throwing before the assignment leaves the old configuration in place, as a failed write
      // would.
      if (saveFails) throw new Error("disk full");
      config = { ...config, ...patch };
      return host.settings.getState();
    },
  },
  engine: { info: () => ({ configError }) },
  broadcastState: (state: AppState) => done.push(["state", state.config]),
  pushConfigToBackend: async () => void done.push(["engine"]),
  // Null is passed for "no notice" and must leave no entry, or the counts of notices would be
  // wrong.
  showNotice: (notice: DesktopNotice | null) => notice && done.push(["notice", notice.title]),
  pushToWindows: (push: string, payload: unknown) => done.push([push, payload]),
} as unknown as HostServices;

beforeEach(() => {
  done = [];
  // The copy keeps a test that changes a setting from altering the shared defaults. Both switches
  // start on, so that turning them off is a real change.
  config = { ...defaultConfig, enableTrading: true, crypto15mEnabled: true };
  saveFails = false;
  configError = undefined;
  vi.spyOn(console, "error").mockImplementation(() => {});
});
afterEach(() => {
  vi.restoreAllMocks();
});

it("saves what an engine may change, shows it and sends it to the engine, but forwards no event", () => {
  routeEngineEvent(host, "mcp:configPatch", { patch: { enableTrading: false, mcpTradeMode: "live" } });
  // One key of the patch passes and the other is dropped. The exact list also proves that the
  // patch event itself never reaches the pages.
  expect(done).toEqual([["state", { ...config, enableTrading: false }], ["engine"]]);
  expect(config.mcpTradeMode).toBe(defaultConfig.mcpTradeMode);
});

it("saves nothing when an engine asks for what is set already, however often", () => {
  config = { ...config, enableTrading: false };
  routeEngineEvent(host, "mcp:configPatch", { patch: { enableTrading: false } });
  // There is no "state" entry, so nothing was saved, yet the engine is still sent the
  // configuration, as its own copy may differ.
  expect(done).toEqual([["engine"]]);
});

it("does nothing when no key of a patch may pass, the patch is missing or the event is unknown", () => {
  routeEngineEvent(host, "mcp:configPatch", { patch: { mcpTradeMode: "live" } });
  routeEngineEvent(host, "script:configPatch", null);
  // "toString" is inherited by ordinary objects, so a plain lookup in the route table would find a
  // function for it.
  routeEngineEvent(host, "toString", {});
  expect(done).toEqual([]);
});

it("switches the crypto engine off before the pages get the event, which they also do when that can't be saved", () => {
  const event = { gained: 12, target: 10 };
  routeEngineEvent(host, "crypto15m:autoOff", event);
  // The "state" entry before the event shows that the pages learn of the new setting first and
  // don't see a stop while the switch still looks on.
  expect(done).toEqual([
    ["state", { ...config, crypto15mEnabled: false }],
    ["engine"],
    ["crypto15m:autoOff", event],
  ]);

  done = [];
  // The switch is already off from the first event, but this route doesn't compare values first,
  // so the save is tried again and fails. Neither "state" nor "engine" may then appear.
  saveFails = true;
  routeEngineEvent(host, "crypto15m:autoOff", event);
  expect(done).toEqual([
    ["notice", "Tavrek Wendrel — settings not saved"],
    ["crypto15m:autoOff", event],
  ]);
});

it("tells of a stop that the engine doesn't take, as no page may be open", async () => {
  configError = "No answer yet.";
  routeEngineEvent(host, "crypto15m:autoOff", {});
  // This notice follows the asynchronous push to the engine, so it isn't there yet when the call
  // returns and has to be waited for.
  await vi.waitFor(() => expect(done.at(-1)).toEqual(["notice", "Tavrek Wendrel — settings not applied"]));
});

it("shows at most one notice for an agent's order", () => {
  const update = { mode: "live", agentName: "Rex", status: "matched" };
  // Both notice functions run for each update. With an approval id the first speaks and the second
  // must stay silent; without one it is the other way round.
  routeEngineEvent(host, "mcp:order", { ...update, approvalId: 7 });
  routeEngineEvent(host, "mcp:order", update);
  expect(done.filter(([kind]) => kind === "notice").map(([, title]) => title)).toEqual([
    "An AI agent is asking to place a LIVE order",
    "Rex: LIVE order filled",
  ]);
});

it("keeps standing instructions quiet when the user wants no notifications, but not from the pages", () => {
  const event = { kind: "stopLoss", title: "Rain", priceCents: 40 };
  routeEngineEvent(host, "terminal:standing", event);
  // The first event gives a notice and a push, the second a push alone, hence three entries.
  config.terminalNotifications = false;
  routeEngineEvent(host, "terminal:standing", event);
  expect(done.map(([kind]) => kind)).toEqual(["notice", "terminal:standing", "terminal:standing"]);
});

it("sends the configuration to an engine that announces itself", () => {
  routeEngineEvent(host, "backend:ready", null);
  expect(done).toEqual([["engine"]]);
});

// An empty expected list means that the event is dropped as unusable. The other rows show repairs:
// a null direction becomes a dash, a null signal leaves the batch, null lines become an empty
// list, and an error object is reduced to its text.
it.each([
  ["account:update", {}, []],
  ["position:update", null, []],
  ["signal:new", { title: "no id" }, []],
  ["signal:new", { id: 1, direction: null }, [["data:signal", { id: 1, direction: "—" }]]],
  [
    "signal:batch",
    { signals: [null, { id: 1 }] },
    [["data:signalBatch", { signals: [{ id: 1, direction: "—" }] }]],
  ],
  ["script:log", { id: "a", lines: null }, [["scripts:log", { id: "a", lines: [] }]]],
  ["mcp:order", { message: { error: "Too big." } }, [["mcp:order", { message: "Too big." }]]],
])("drops or mends %s with the odd data %j", (name, data, pushes) => {
  routeEngineEvent(host, name, data);
  expect(done).toEqual(pushes);
});
