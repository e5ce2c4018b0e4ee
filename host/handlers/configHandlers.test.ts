/*
 * Tests the `config` and `profiles` handlers together with a real `FileSettingsStore` in a
 * temporary folder. Only the broadcast to the pages and the push to the engine are fakes, and both
 * write into `steps`, so a test can check the order of saving, showing and sending. The tests
 * cover failing writes, agent powers, presets and the import and export of profiles.
 */
import { mkdirSync, mkdtempSync, readFileSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { defaultAgent } from "#model/agents/agentRecord";
import { type ConfigPatch, defaultConfig } from "#model/config/appConfig";
import type { AppState } from "#model/state/appState";
import { FileSettingsStore } from "../settings/fileSettingsStore";
import { configHandlers } from "./configHandlers";
import type { HandlerCall } from "./handlerTable";
import { profileHandlers } from "./profileHandlers";

const { config } = configHandlers;
const { profiles } = profileHandlers;

let folder: string;
let host: HandlerCall;
/**
 * What happened after a change, in order: "pages" for a broadcast and "engine" for a push. Tests
 * that need a clean start midway assign a new list.
 */
let steps: string[];
const pushConfigToBackend = vi.fn<HandlerCall["pushConfigToBackend"]>();

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "tavrek-config-"));
  const settings = new FileSettingsStore({ dataFolder: folder, vaultPath: () => null });
  steps = [];
  // The reset drops the calls of earlier tests along with the behaviour, so the behaviour has to
  // be given again.
  pushConfigToBackend.mockReset().mockImplementation(async () => void steps.push("engine"));
  const broadcastState = (state: AppState) => {
    // Reads the file at the moment of the broadcast. If the state were shown before it was
    // written, the texts would differ and the step would get the other name. The two-space indent
    // has to match the store's own format.
    const isSaved = readFileSync(join(folder, "settings.json"), "utf8") === JSON.stringify(state, null, 2);
    steps.push(isSaved ? "pages" : "pages before the file");
  };
  host = { settings, broadcastState, pushConfigToBackend } as unknown as HandlerCall;
});

afterEach(() => rmSync(folder, { recursive: true }));

/**
 * A function, because each change puts another state in place; a value kept from earlier would be
 * out of date.
 */
const current = () => host.settings.getState().config;

test("settings are saved, then shown, then sent to the engine", async () => {
  await config.update(host, { maxOpenPositions: 7 });
  await config.replace(host, { maxOpenPositions: 8, accountMode: "live", mcpPort: 1 });
  await config.applyStrategy(host, "tavrek-edge");
  await config.reset(host);
  // Four changes with two steps each; "pages" also proves that the file was already written.
  expect(steps).toEqual(["pages", "engine", "pages", "engine", "pages", "engine", "pages", "engine"]);
  expect(current()).toEqual(defaultConfig);
  // An unknown preset gives back the very same config object, and the count of steps stays at 8,
  // so nothing was stored or sent.
  expect(await config.applyStrategy(host, "unknown")).toBe(current());
  expect(steps).toHaveLength(8);
});

test("what stops trading holds on a full disk, what starts it doesn't", async () => {
  const [agent] = defaultConfig.mcpAgents as [AppState["config"]["mcpAgents"][0]];
  // Two live agents, so that one can be changed and the other left out further down.
  const mcpAgents = [agent, { ...agent, id: "b" }].map((each) => ({ ...each, mode: "live" as const }));
  const copyWallets = ["0xa", "0xb"];
  const trading = { accountMode: "live", enableTrading: true, mcpTradeMode: "live", mcpAgents } as const;
  await config.update(host, { ...trading, copyWallets });
  // A folder with the name of the store's temporary file makes each write fail with EISDIR, much
  // as a broken disk would.
  const blocker = join(folder, "settings.json.tmp");
  mkdirSync(blocker);
  steps = [];
  // Nothing in this change stops trading, so it is dropped as a whole: the plain write error comes
  // through and no step follows.
  const change = { crypto15mEnabled: true, mcpLiveApproval: false, maxOpenPositions: 99 };
  expect(() => config.update(host, change)).toThrow("EISDIR");
  expect(steps).toEqual([]);
  // The same change with one stop in it. The stop takes effect in memory, and pages and engine
  // hear of it although the file is still the old one.
  expect(() => config.update(host, { ...change, enableTrading: false })).toThrow("Stopped until you quit");
  expect(steps).toEqual(["pages before the file", "engine"]);
  expect(() => config.update(host, { accountMode: "paper", mcpTradeMode: "off" })).toThrow();
  // The mode is "off" by now, so "paper" would allow more than before. It isn't kept, and the
  // plain write error shows.
  expect(() => config.update(host, { mcpTradeMode: "paper" })).toThrow("EISDIR");
  // Mixes a stop with other edits. The first agent goes from live to paper but keeps its old name,
  // and agent "b", absent from the new list, stays in it switched off.
  expect(() => config.update(host, { mcpAgents: [{ ...agent, name: "New" }] })).toThrow("Stopped until");
  // From 0xa and 0xb to 0xb and 0xc: removing 0xa is a stop and holds, adding 0xc isn't and
  // doesn't. That leaves 0xb.
  expect(() => config.update(host, { copyWallets: ["0xb", "0xc"] })).toThrow("Stopped until");
  expect(current().copyWallets).toEqual(["0xb"]);
  expect(current().mcpAgents).toMatchObject([
    { id: agent.id, name: agent.name, mode: "paper", enabled: true },
    { id: "b", mode: "live", enabled: false },
  ]);

  // Once writing works again, saving something unrelated also brings the held stops to the file.
  // The refused parts, such as 99 open positions, are not in it.
  rmSync(blocker, { recursive: true });
  host.settings.saveState({ ...host.settings.getState(), startMinimized: true });
  expect(JSON.parse(readFileSync(join(folder, "settings.json"), "utf8")).config).toEqual({
    ...defaultConfig,
    mcpTradeMode: "off",
    mcpAgents: current().mcpAgents,
    copyWallets: ["0xb"],
  });
});

test("a value that no page could have meant leaves the setting as it was", async () => {
  await config.update(host, { stopLossOnDay: -80 });
  // NaN is left out by itself: the day's limit stays at -80 while the valid 3 from the same patch
  // is taken.
  await config.update(host, { stopLossOnDay: Number.NaN, maxOpenPositions: 3 });
  expect(current()).toMatchObject({ stopLossOnDay: -80, maxOpenPositions: 3 });
});

// Each row lists changes that are made one after another, and whether the powers are still there
// at the end. The last row differs from the first by one step: with Autopilot on, the powers
// outlive switching MCP off, so it is switching it on again that takes them away.
test.each<[string, ConfigPatch[], hasPowers: boolean]>([
  ["stay while Autopilot is on", [{ mcpEnabled: false }], true],
  ["end with the last way in", [{ mcpEnabled: false }, { autopilotEnabled: false }], false],
  ["end with the last agent", [{ mcpAgents: [{ ...defaultAgent("live"), enabled: false }] }], false],
  ["aren't given to clients that are let in later", [{ mcpEnabled: false }, { mcpEnabled: true }], false],
])("the whole-account powers of agents %s", async (_, changes, hasPowers) => {
  await config.update(host, { mcpEnabled: true, autopilotEnabled: true });
  // Granted in an update of its own, after both ways in are open.
  await config.update(host, { mcpAllowLiveSwitches: true });
  for (const change of changes) await config.update(host, change);
  expect(current().mcpAllowLiveSwitches).toBe(hasPowers);
});

test("the engine drops the tokens of agents that are gone", async () => {
  const agent = (id: string) => ({ ...defaultConfig.mcpAgents[0], id }) as AppState["config"]["mcpAgents"][0];
  await config.update(host, { mcpAgents: [agent("a1"), agent("a2")] });
  await config.update(host, { mcpAgents: [agent("a2"), agent("a3")] });
  await config.update(host, { maxOpenPositions: 1 });
  // The second update leaves out "a1", so its tokens have to go; the third doesn't touch the
  // agents and asks for no pruning.
  const prunes = pushConfigToBackend.mock.calls.map(([options]) => options?.pruneAgentTokens);
  expect(prunes).toEqual([false, true, false]);
});

test("a profile changes the settings of its own engine and never its switch", async () => {
  await config.update(host, {
    crypto15mOrderSize: 9,
    crypto15mEnabled: true,
    perpsLevels: 3,
    accountMode: "live",
  });
  // The blanks around the name are cut off, as the message shows.
  const saved = profiles.save(host, " Night ", "  ", "crypto");
  expect(saved).toMatchObject({ ok: true, message: 'Saved crypto profile "Night"', data: { name: "Night" } });
  const id = host.settings.getState().activeCryptoProfileId ?? "";
  // Moves the settings away from the saved ones, so that applying the profile has something to
  // bring back.
  await config.update(host, { crypto15mOrderSize: 1, crypto15mEnabled: false, perpsLevels: 1 });

  const applied = await profiles.apply(host, id);
  expect(applied).toMatchObject({ ok: true, message: 'Applied crypto profile "Night"' });
  // The order size returns to 9. The switch stays off although it was on when the profile was
  // saved, and `perpsLevels` stays at 1 because it belongs to another engine.
  expect(current()).toMatchObject({
    crypto15mOrderSize: 9,
    crypto15mEnabled: false,
    perpsLevels: 1,
    accountMode: "live",
  });

  profiles.delete(host, id);
  // Deleting the active profile also clears the active id, which would otherwise point at nothing.
  expect(host.settings.getState()).toMatchObject({ customProfiles: [], activeCryptoProfileId: null });
  expect(await profiles.apply(host, id)).toEqual({ ok: false, message: "Profile not found" });
});

test("a preset applied as a profile resets the script limits, applied as a strategy it keeps them", async () => {
  const own = {
    scriptMaxOpen: 5,
    lifetimeLossLimitPct: 0.1,
    enableTrading: true,
    rules: [{ field: "edge", op: ">" as const, value: 1 }],
  };
  await config.update(host, own);
  await config.applyStrategy(host, "tavrek-edge");
  // The limits stay at 5 and 0.1 while the user's own rule is gone, since the strategy puts its
  // own list of rules in place.
  expect(current()).toMatchObject({ ...own, rules: [], minConfidenceMomentum: 40 });
  expect(host.settings.getState().activeProfileId).toBe("tavrek-edge");

  expect(await profiles.apply(host, "tavrek-aggressive")).toMatchObject({
    message: 'Applied "Tavrek Aggressive"',
  });
  // Here the limits go from 5 to 2 and from 0.1 to 0.5, but the trading switch is still left
  // alone.
  expect(current()).toMatchObject({ scriptMaxOpen: 2, lifetimeLossLimitPct: 0.5, enableTrading: true });
  expect(host.settings.getState().activeProfileId).toBe("tavrek-aggressive");
});

test("a profile can be copied, renamed and carried to another computer", async () => {
  await config.update(host, { maxOpenPositions: 3, enableTrading: true, aiModel: "own" });
  profiles.save(host, "Calm", undefined, "main");
  const { id = "" } = host.settings.getState().customProfiles[0] ?? {};
  // Both the id and the name are bad; the answer shows that the name is checked first.
  expect(profiles.rename(host, "gone", " ")).toEqual({ ok: false, message: "Name required" });
  expect(profiles.rename(host, id, " Calmer ").ok).toBe(true);
  expect(profiles.duplicate(host, id)).toMatchObject({ data: { name: "Calmer (copy)" } });

  const shared = profiles.export(host, id);
  // If the export failed, the empty text makes `JSON.parse` throw, and the test ends here.
  const file = JSON.parse((shared.ok && shared.data) || "");
  expect(file).toMatchObject({ tavrekTraderProfile: 1, profile: { config: { maxOpenPositions: 3 } } });
  // A shared profile must not carry switches, the account mode, the choice of AI model or the
  // agents of the computer it came from.
  for (const key of ["enableTrading", "perpsEnabled", "accountMode", "aiModel", "mcpAgents"])
    expect(file.profile.config).not.toHaveProperty(key);

  // Changes the file as someone could by hand: two settings that an export leaves out, and a text
  // where a number belongs.
  Object.assign(file.profile.config, { enableTrading: true, accountMode: "live", maxOpenPositions: "all" });
  const imported = profiles.import(host, JSON.stringify(file));
  expect(imported).toMatchObject({ ok: true, message: 'Imported "Calmer"' });
  const { customProfiles, activeProfileId } = host.settings.getState();
  // The original, its copy and the import all have different ids, although the file was made from
  // a profile that is still here.
  expect(new Set(customProfiles.map((profile) => profile.id)).size).toBe(3);
  // Importing only adds to the list; the profile that was active remains so.
  expect(activeProfileId).toBe(id);
  // The added settings have no effect, and "all" turns into 25, not into the 3 that was exported.
  expect(customProfiles[2]?.config).toMatchObject({
    enableTrading: false,
    accountMode: "paper",
    maxOpenPositions: 25,
  });
});

test.each([
  ["abc", "Invalid profile JSON: "],
  ["null", "Not a valid Tavrek Wendrel profile"],
  ['{"profile":{"name":"No id","config":{}}}', "Not a valid Tavrek Wendrel profile"],
])("%s is no profile", (text, message) => {
  const answer = profiles.import(host, text);
  expect(answer).toMatchObject({ ok: false, message: expect.stringContaining(message) });
  // A refused text reaches neither the pages nor the engine.
  expect(steps).toEqual([]);
});

test("a file too big for a profile isn't taken in", () => {
  // The one value alone has 1,048,576 characters, so the whole text is longer than that.
  const file = { profile: { id: "p", name: "Big", config: { later: "x".repeat(2 ** 20) } } };
  expect(profiles.import(host, JSON.stringify(file))).toMatchObject({ ok: false });
  expect(steps).toEqual([]);
});

test("lists within lists by the thousand don't come in with a profile", () => {
  // Valid JSON, 3000 levels deep, which code that calls itself for each level might not survive.
  // The unknown key is dropped and so is the rule with such a value, while the 7 beside them comes
  // in.
  const nested = "[".repeat(3000) + "]".repeat(3000);
  const config = `{"maxOpenPositions":7,"later":${nested},"rules":[{"field":"edge","value":${nested}}]}`;
  const answer = profiles.import(host, `{"profile":{"id":"p","name":"Deep","config":${config}}}`);
  expect(answer).toMatchObject({ ok: true, data: { config: { maxOpenPositions: 7, rules: [] } } });
  expect(answer).not.toHaveProperty("data.config.later");
});
