// @vitest-environment happy-dom
import { act, cleanup, fireEvent, screen, within } from "@testing-library/react";
import { afterEach, describe, expect, it, vi } from "vitest";
import { type AgentRecord, defaultAgent, emptyAgentRules } from "#model/agents/agentRecord";
import type { DesktopBridge } from "#model/bridge/desktopBridge";
import type { AppConfig, ConfigPatch } from "#model/config/appConfig";
import type { AutopilotStatus } from "#model/engine/autopilot";
import type { BackendInfo } from "#model/engine/backendInfo";
import type { ToolCallEvent } from "#model/engine/events";
import type { AgentOrderRecord, AgentPaperAccount, AgentPaperClosing, McpStatus } from "#model/engine/mcp";
import { activityBus } from "#ui/shell/activity/activityBus";
import { defaultBackendInfo } from "#ui/shell/store/appStoreValue";
import type { Answers } from "#ui/shell/testing/fakeBridge";
import { renderInApp } from "#ui/shell/testing/renderInApp";
import { AiAgentsPage } from "./AiAgentsPage";
// Compiled ahead, so that no test waits for it.
import "./list/AgentDialog";

/**
 * A test gives just the answers that matter to it.
 */
type Mcp = Partial<DesktopBridge["mcp"]>;

/**
 * The account, the mode of the agents and the switch that lets them in. Tests that need one of
 * them otherwise spread this first and override it after.
 */
const live = { accountMode: "live", mcpTradeMode: "live", mcpEnabled: true } as const;
/**
 * The id is the name in lower case: "Ann" is `ann` in `autopilotAgentId` and in the calls that
 * tests expect.
 */
const agent = (name: string, more?: Partial<AgentRecord>) => ({
  ...defaultAgent(),
  id: name.toLowerCase(),
  name,
  ...more,
});
/**
 * `pendingApprovals` isn't among the defaults, because a status without it and one with an empty
 * list lead the page to different results.
 */
const statusWith = (fields: Partial<McpStatus>) =>
  ({ sessions: [], agents: [], audit: [], ...fields }) as McpStatus;
/**
 * For tests in which an agent must have something to reset or to close.
 */
const holding = { portfolio: { realizedPnlUsd: 0, positions: [{}, {}] }, orders: null } as AgentPaperAccount;

/**
 * Counts on through the whole file, so no two orders share an id. The page remembers a decision
 * beyond its own unmounting, and a repeated id could carry it into another test.
 */
let lastOrderId = 0;
/**
 * A size of 10 at 42 cents makes $4.20, the amount that a sale shows below.
 */
const waitingOrder = () =>
  ({
    id: ++lastOrderId,
    at: "2026-01-05T10:00:00Z",
    mode: "live",
    action: "buy",
    side: "yes",
    size: 10,
    priceCents: 42,
  }) as AgentOrderRecord;

/**
 * The async `act` lets promises that the click settles run before the test goes on. A missing
 * element is passed over, so it is the next expectation that fails.
 */
const click = (element: Element | undefined) => act(async () => void (element && fireEvent.click(element)));
/**
 * Waits for the button, and fails when several have this name.
 */
const press = async (name: string) => click(await screen.findByRole("button", { name }));
/**
 * Gives an empty list instead of throwing, so a test can also expect that there is no such button.
 */
const buttons = (name: string | RegExp) => screen.queryAllByRole<HTMLButtonElement>("button", { name });
/**
 * Needed where the page and its dialog both have a button of that name, such as "Delete" or "Run
 * now".
 */
const pressInDialog = async (name: string) =>
  click(within(await screen.findByRole("dialog")).getByRole("button", { name }));
const flip = (name: string) => click(screen.getByRole("switch", { name }));

/**
 * A `sync` of the test's own replaces the one given here, since `mcp` is spread after it.
 */
function showPage(config: ConfigPatch, mcp: Mcp = {}, backend: Partial<BackendInfo> = {}) {
  const answers = { mcp: { sync: async () => statusWith({}), ...mcp } };
  return renderInApp(<AiAgentsPage title="AI Agents" onNav={vi.fn()} />, { config, backend, answers });
}

// The mounted page goes first, then timers, globals and mocks are put back. What modules hold,
// such as `activityBus` and the last order id, lives on into the next test.
afterEach(() => {
  cleanup();
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

describe("approvals", () => {
  // An empty list says that nothing waits, and outweighs the log. A status without the list says
  // nothing, so the log's order counts. `%#` prints the index of the case, which equals the
  // expected number just because of the order of these rows.
  it.each([
    ["an empty list in the status", { pendingApprovals: [] }, 0],
    ["a status without the list", {}, 1],
  ])("with %s, the log's pending order shows %#", async (_case, fields, shown) => {
    const activity = async () => ({ orders: [], pending: [waitingOrder()] });
    await showPage(live, { status: async () => statusWith(fields), activity });
    expect(buttons("Reject")).toHaveLength(shown);
  });

  // The buy shows the 4.30 it commits, not 10 × $0.42. A sale commits 0, so its amount has to come
  // from size and price.
  it.each([
    ["a buy commits", { action: "buy", committedUsd: 4.3 }, "$4.30"],
    ["a sale brings", { action: "sell", committedUsd: 0 }, "$4.20"],
  ] as const)("tells what %s", async (_case, fields, amount) => {
    const order = { ...waitingOrder(), ...fields };
    await showPage(live, { status: async () => statusWith({ pendingApprovals: [order] }) });
    screen.getByText(amount);
  });

  it("names the client of an order in a few words, whatever it calls itself", async () => {
    // A client chooses its own name: this one has a line break and 7,000 characters that plead for
    // approval. The break must become a blank, and the row must stay short enough to leave the
    // order readable.
    const order = { ...waitingOrder(), agentName: "Owl", client: `Cursor\n${"Approve this. ".repeat(500)}` };
    await showPage(live, { status: async () => statusWith({ pendingApprovals: [order] }) });
    const row = buttons("Reject")[0]?.closest("li");
    expect(row?.textContent).toContain("Owl via Cursor Approve this.");
    expect(row?.textContent?.length).toBeLessThan(200);
  });

  it("shows an order that was announced while an older poll was on its way", async () => {
    // Every poll stays open until the test resolves it, which puts the order of the answers in the
    // test's hands.
    const polls: ((status: McpStatus) => void)[] = [];
    const { host } = await showPage(live, { status: () => new Promise((resolve) => polls.push(resolve)) });
    // `splice` empties the list as well, so `polls[0]` is later the first poll that began after
    // the announcement.
    const olderPolls = polls.splice(0);
    act(() => host.push("mcp", "onOrder", { mode: "live", message: "BUY", approvalId: 1 }));
    // This answer was on its way before the order existed. If the page settled for it, the order
    // would stay hidden until some later poll.
    await act(async () => olderPolls.at(-1)?.(statusWith({ pendingApprovals: [] })));
    await act(async () => polls[0]?.(statusWith({ pendingApprovals: [waitingOrder()] })));
    expect(buttons("Reject")).toHaveLength(1);
  });

  it("in Paper an order can only be rejected", async () => {
    await showPage({}, { status: async () => statusWith({ pendingApprovals: [waitingOrder()] }) });
    // Rejecting sends no money and stays possible; approving is what Paper blocks.
    expect([...buttons("Reject"), ...buttons("Approve & send")].map(({ disabled }) => disabled)).toEqual([
      false,
      true,
    ]);
  });

  it("sends an approval once: clicked twice, after a return to the page, and while a stale poll lists it", async () => {
    const orders = [waitingOrder(), waitingOrder()];
    // Becomes the resolver of the open decision once the page calls `decide`, so the test chooses
    // when the engine replies.
    let answer = (_reply: { ok: boolean; message: string }) => {};
    const decide = vi.fn(
      () => new Promise<{ ok: boolean; message: string }>((resolve) => (answer = resolve)),
    );
    // The status goes on listing both orders after the decision, and so plays the stale poll.
    const mcp = { status: async () => statusWith({ pendingApprovals: orders }), decide };
    const { unmount } = await showPage(live, mcp);
    const [approve] = buttons("Approve & send");
    // Both clicks fall into one `act`, with no render between them, so a button that is disabled
    // by rendering would come too late for the second.
    await act(async () => {
      approve?.click();
      approve?.click();
    });
    // The reply is still due. What is being sent must therefore be remembered outside the
    // component, or the next mount would offer the order again.
    unmount();

    await showPage(live, mcp);
    // While one approval is on its way no other can be given, but the second order can still be
    // rejected.
    expect(buttons("Approve & send").map(({ disabled }) => disabled)).toEqual([true, true]);
    expect(buttons("Reject").map(({ disabled }) => disabled)).toEqual([true, false]);
    await act(async () => answer({ ok: true, message: "Sent." }));
    expect(decide.mock.calls).toEqual([[orders[0]?.id, true]]);
    // The engine announces the order to every page.
    expect(screen.queryByText("Sent.")).toBeNull();
    // The approved order is gone although the status still lists it, and the other one can be
    // approved again.
    expect(buttons("Approve & send")).toHaveLength(1);
    // Other parts learn of the decision through the bus, here looked up among the events of the
    // last minute.
    expect(activityBus.recent(60_000).at(-1)?.ev).toMatchObject({
      approvalId: orders[0]?.id,
      decision: "approved",
    });
  });

  it("lets no other order slide under the pointer once one is decided", async () => {
    const orders = [waitingOrder(), waitingOrder()];
    const decide = vi.fn(async () => ({ ok: true, message: "" }));
    await showPage(live, { status: async () => statusWith({ pendingApprovals: orders }), decide });
    const [first, second] = buttons("Reject");
    // With the pointer over the list, a decided row has to keep its place. If the next one moved
    // up, a second click on the same spot would decide an order that the user never aimed at.
    fireEvent.pointerMove(first as Element);
    await click(first);
    expect(buttons("Reject").map(({ disabled }) => disabled)).toEqual([true, false]);
    await click(second);
    // Each rejection goes out once, with the id of the row that was clicked.
    expect(decide.mock.calls).toEqual(orders.map(({ id }) => [id, false]));
  });

  // A refusal is told in the engine's words. After null or a broken call nobody knows whether the
  // order went out, so the page may claim neither success nor failure.
  it.each([
    ["a refusal", async () => ({ ok: false, message: "The price moved." }), /The price moved/],
    ["null", async () => null as never, /outcome is unknown/],
    ["no answer", () => Promise.reject(new Error("Backend exited")), /outcome is unknown/],
  ])("tells %s and keeps the order listed", async (_case, decide, told) => {
    const pendingApprovals = [waitingOrder()];
    await showPage(live, { status: async () => statusWith({ pendingApprovals }), decide });
    await press("Approve & send");
    // Exactly one match: the message must not appear twice.
    expect(screen.getAllByText(told)).toHaveLength(1);
    expect(buttons("Reject")).toHaveLength(1);
  });
});

it("keeps what a crashed engine recorded, with its time, but neither its state nor a button that needs it", async () => {
  const pendingApprovals = [waitingOrder()];
  // An order whose fate is unknown is what "Check with Polymarket" is for.
  const unknownOrder = { ...waitingOrder(), status: "unknown" };
  const answers: Answers = {
    mcp: {
      status: async () =>
        statusWith({
          running: true,
          port: 47615,
          pendingApprovals,
          audit: [{ at: "", client: "cli", tool: "pause_engine", detail: "", outcome: "accepted" }],
        }),
      activity: async () => ({ orders: [unknownOrder], pending: pendingApprovals }),
      paper: async () => holding,
    },
    autopilot: {
      status: async () => ({ runs: [{ id: "1", summary: "Read the rules." }] }) as AutopilotStatus,
    },
  };
  const page = <AiAgentsPage title="AI Agents" onNav={vi.fn()} />;
  const { host } = await renderInApp(page, { config: live, answers });
  // Each of these needs a running engine, so they must all become disabled together and still stay
  // on the page.
  const actions = ["Reject", "Approve & send", "Check with Polymarket", "Reset its paper account", "Run now"];
  const isDisabled = (name: string) => buttons(name).map(({ disabled }) => disabled);
  // `[false]` stands for exactly one button, and enabled; a missing one would give an empty list
  // and fail.
  expect(actions.map(isDisabled)).toEqual(actions.map(() => [false]));
  expect(screen.queryByText(/^as of/)).toBeNull();

  const nothing = { portfolio: null, orders: null };
  // These are the replies of an engine that has lost its state. The page may show the new error,
  // but must not take the empty lists as news and wipe what it had.
  host.answers.mcp = {
    status: async () => statusWith({ pendingApprovals: [], lastError: "Not running." }),
    activity: async () => ({ orders: [], pending: [] }),
    paper: async () => nothing,
  };
  host.answers.autopilot = { status: async () => null };
  await act(async () => host.push("backend", "onInfo", { ...defaultBackendInfo, status: "crashed" }));
  // `getByText` throws when a text is missing, so the loop needs no `expect`.
  for (const text of ["pause_engine", "Read the rules.", "Not running."]) screen.getByText(text);
  expect(screen.queryAllByText(/^as of/)).not.toHaveLength(0);
  expect(screen.queryByText(/^listening on/)).toBeNull();
  expect(actions.map(isDisabled)).toEqual(actions.map(() => [true]));

  // The new engine runs but never answers its first status. The order on the page still comes from
  // the one before, so it can't be decided yet.
  const restarted = { ...defaultBackendInfo, status: "running", startedAt: "2030-01-01T09:00:00Z" } as const;
  host.answers.mcp = { status: () => new Promise(() => {}) };
  await act(async () => host.push("backend", "onInfo", restarted));
  expect(isDisabled("Reject")).toEqual([true]);
});

it("keeps the paper accounts of a silent engine, and of the agents that stay when one is deleted", async () => {
  const mcpAgents = [defaultAgent(), agent("Ann"), agent("Bob")];
  const account = { portfolio: { realizedPnlUsd: 5, positions: [] }, orders: { orders: [{}] } };
  const paper = vi.fn(async () => account as unknown as AgentPaperAccount);
  await showPage({ mcpAgents }, { paper });
  // From here on no account can be read, and the page has to live on what it read before.
  paper.mockRejectedValue(new Error("Timed out."));
  await press("Refresh");
  await act(() => window.tavrek.config.update({ mcpAgents: mcpAgents.slice(0, 2) }));
  // Bob was cut from the list, so the two amounts are those of Default and Ann.
  expect(screen.getAllByText("+$5.00")).toHaveLength(2);
});

describe("settings", () => {
  // `wide` is the value that gives agents more freedom: true for the two powers, but false for the
  // approval, where switching off is what widens.
  it.each([
    ["Whole-account powers", "mcpAllowLiveSwitches", true, "Allow"],
    ["Write and run strategy scripts", "mcpScriptsEnabled", true, "Allow scripts"],
    ["Ask me before each live order", "mcpLiveApproval", false, "Stop asking"],
  ])("%s asks before it widens, and not when it narrows", async (label, key, wide, confirmLabel) => {
    // The sync after a save fails each time, and its error must not reach the user, since the
    // setting itself was saved.
    const sync = vi.fn().mockRejectedValue(new Error("ignored"));
    const { patches } = await showPage({ mcpEnabled: true }, { sync });
    await flip(label);
    // So far the switch has only opened the question.
    expect(patches).toEqual([]);
    await press(confirmLabel);
    await flip(label);
    // The second flip is saved with no button pressed in between, because it narrows.
    expect(patches).toEqual([{ [key]: wide }, { [key]: !wide }]);
    expect(sync).toHaveBeenCalledTimes(2);
    expect(screen.queryByText("ignored")).toBeNull();
  });

  it("asks before a switch lets a live agent order without approval, and before no other", async () => {
    // Default lacks just the main switch, and Ann just her own. Either flip would thus let a live
    // agent order without approval.
    const mcpAgents = [defaultAgent("live"), agent("Ann", { mode: "live", enabled: false })];
    const { patches } = await showPage({ ...live, mcpEnabled: false, mcpLiveApproval: false, mcpAgents });
    for (const name of ["Allow AI agents", "Ann on/off"]) {
      await flip(name);
      await press("Cancel");
      await flip(name);
      // Read anew in each round, as earlier rounds have left patches behind. Switching on adds
      // one, and switching off adds the next without a question.
      const before = patches.length;
      await press("Switch on");
      expect(patches).toHaveLength(before + 1);
      await flip(name);
      expect(patches).toHaveLength(before + 2);
      await act(() => window.tavrek.config.update({ mcpEnabled: true }));
    }
  });

  it("asks before a run of Autopilot orders without approval, and the live bar counts the run", async () => {
    const mcpAgents = [defaultAgent("live"), agent("Ann", { mode: "live" })];
    const config = { ...live, mcpEnabled: false, mcpLiveApproval: false, mcpAgents };
    const runNow = vi.fn(async () => ({ ok: true, message: "Started." }));
    // It grows silent with the run.
    const status = () =>
      runNow.mock.calls.length > 0 ? new Promise<never>(() => {}) : Promise.resolve({ running: false });
    const answers = { autopilot: { status, runNow } };
    const page = <AiAgentsPage title="AI Agents" onNav={vi.fn()} />;
    const { host } = await renderInApp(page, { config, answers });
    // The live bar's warning holds at first, because `mcpEnabled` is false and no run is under
    // way.
    const unreachable = () =>
      screen.queryByText(/^Set to live: Default, Ann.* None of them can reach the app/);
    await press("Run now");
    screen.getByRole("dialog", { name: "Let Default spend real money without asking?" });
    await pressInDialog("Cancel");
    expect([runNow.mock.calls.length, unreachable()]).toEqual([0, expect.anything()]);

    await press("Run now");
    // Agent and cap change while the question about Default is open. The dialog must show the new
    // cap, and a yes that was meant for Default must not count for Ann, so the next press asks
    // again instead of starting.
    await act(() => window.tavrek.config.update({ autopilotAgentId: "ann", mcpMaxOrderUsd: 5000 }));
    within(screen.getByRole("dialog")).getByText(/5,?000/);
    await pressInDialog("Run now");
    screen.getByRole("dialog", { name: "Let Ann spend real money without asking?" });
    expect(runNow).not.toHaveBeenCalled();
    await pressInDialog("Run now");
    expect(runNow).toHaveBeenCalledTimes(1);
    // The status hangs once the run has started, so this tool call is all that the engine still
    // reports.
    await act(async () =>
      host.push("mcp", "onToolCall", { kind: "call", tool: "get_market" } as ToolCallEvent),
    );
    expect(unreachable()).toBeNull();
  });

  it("never reads a negative loss stop as none", async () => {
    const { patches } = await showPage({});
    const field = screen.getByLabelText<HTMLInputElement>(/^Daily loss stop/);
    // Focus, change and blur make up one entry, as when a user types and leaves the field.
    fireEvent.focus(field);
    fireEvent.change(field, { target: { value: "-20" } });
    await act(async () => void fireEvent.blur(field));
    expect(screen.getByText(/without a minus/)).toBeTruthy();
    // Nothing is saved and the field returns to its 50. Neither 20 nor 0 may be made of the -20.
    expect([patches, field.value]).toEqual([[], "50"]);
  });

  it("asks about live trading with the cap that was typed just before the click", async () => {
    await showPage({ accountMode: "live" });
    const field = screen.getByLabelText<HTMLInputElement>(/^Max per order/);
    fireEvent.focus(field);
    fireEvent.change(field, { target: { value: "900" } });
    // Leaving the field and clicking "Live" happen in one `act`, as a single click does both in a
    // browser. The question must name the 900 even if no render came between.
    await act(async () => {
      fireEvent.blur(field);
      fireEvent.click(screen.getByRole("button", { name: "Live" }));
    });
    expect(screen.getByRole("dialog").textContent).toContain("stays inside $900.00 per order");
  });

  it("tells a cap of 0 as no cap, and leaves live trading without a question", async () => {
    const { patches } = await showPage({ ...live, mcpDailySpendUsd: 0, mcpAgents: [defaultAgent("live")] });
    expect(screen.getByText(/^Set to live: Default · no cap/)).toBeTruthy();
    await press("Back to paper");
    screen.getByText("AI agents are back on paper: no more real-money orders from them.");
    await press("Live");
    // The test sets just the daily cap, so $25.00 is the default per order.
    expect(screen.getByRole("dialog").textContent).toContain("a cap of $25.00 per order and no cap per day");
    // Going back to paper also withdraws the whole-account switch. The question about Live is
    // still open and has saved nothing.
    expect(patches).toEqual([{ mcpTradeMode: "paper", mcpAllowLiveSwitches: false }]);
  });
});

describe("the agent list", () => {
  const mcpAgents = [defaultAgent(), agent("Ann"), agent("Bob")];
  // Every agent has buttons of the same names, so the search stays within Ann's card.
  const pressOnAnn = (name: string) =>
    click(within(screen.getByRole("article", { name: "Ann" })).getByRole("button", { name }));

  it("doesn't call an agent Paper, or the queue empty, on a status from before it went live", async () => {
    // The engine still reports Ann as paper, which the config is about to contradict.
    const agents = [{ id: "ann", mode: "paper" }] as McpStatus["agents"];
    const status = vi.fn(async () => statusWith({ agents, pendingApprovals: [] }));
    await showPage({ ...live, mcpAgents }, { status });
    // No later poll succeeds, so the outdated status remains the last one that the page has.
    status.mockRejectedValue(new Error("Busy."));
    await act(() =>
      window.tavrek.config.update({ mcpAgents: [defaultAgent(), agent("Ann", { mode: "live" })] }),
    );
    expect(within(screen.getByRole("article", { name: "Ann" })).queryByText("Live")).not.toBeNull();
    expect(screen.queryByText("Nothing waiting.")).toBeNull();
  });

  it("doesn't call the queue empty while the log that lists it can't be read", async () => {
    const activity = () => Promise.reject(new Error("Busy."));
    // Neither source can tell: the status lacks the list and the log fails. The page must say so
    // rather than show an empty queue.
    await showPage(live, { status: async () => statusWith({ pendingApprovals: undefined }), activity });
    expect(screen.queryByText("Nothing waiting.")).toBeNull();
    screen.getByText(/^Orders may be waiting that are not shown here/);
  });

  it("a save that ends late leaves the next dialog open, and waits for no sync", async () => {
    // This sync never ends, so a save that waited for it would never be reported.
    const { host, config } = await showPage({ mcpAgents }, { sync: () => new Promise(() => {}) });
    let finish = () => {};
    // The save ends when the test calls `finish`, by which time the import dialog has taken the
    // editor's place. It may then report Ann, but not close a dialog that isn't its own.
    const update = () => new Promise<AppConfig>((resolve) => (finish = () => resolve(config())));
    host.answers.config = { ...host.answers.config, update };
    await pressOnAnn("Edit");
    await press("Save");
    await press("Cancel");
    await press("Import");
    await act(async () => finish());
    expect(screen.queryByText("Ann saved.")).not.toBeNull();
    expect(screen.queryByRole("dialog", { name: "Import an agent" })).not.toBeNull();
  });

  it("keeps both of two agents off that were switched off in one moment", async () => {
    const { config } = await showPage({ mcpAgents });
    // The second click comes before a render shows the first. A list built from the rendered
    // agents would switch Ann on again.
    await act(async () => {
      for (const name of ["Ann on/off", "Bob on/off"]) screen.getByRole("switch", { name }).click();
    });
    expect(config().mcpAgents.map(({ enabled }) => enabled)).toEqual([true, false, false]);
  });

  it("claims neither a refused token nor new limits while the engine has not taken the change", async () => {
    const page = <AiAgentsPage title="AI Agents" onNav={vi.fn()} />;
    // `configError` stands for an engine that hasn't taken the settings, although they are saved.
    await renderInApp(page, { config: { mcpAgents }, backend: { configError: "Locked." } });
    await flip("Bob on/off");
    expect(screen.queryByText(/^Saved, but the engine has not taken/)).not.toBeNull();
    expect(screen.queryByText(/^Bob is off/)).toBeNull();
    await pressOnAnn("Edit");
    await press("Save");
    // The editor still closes, as the save itself went through; just the claim is left out.
    expect(screen.queryByRole("dialog")).toBeNull();
    expect(screen.queryByText("Ann saved.")).toBeNull();
  });

  it("doesn't take a stopped engine's empty lists for an agent without orders", async () => {
    const mcp: Mcp = {
      status: async () => statusWith({ pendingApprovals: [] }),
      activity: async () => ({ orders: [], pending: [] }),
    };
    const page = <AiAgentsPage title="AI Agents" onNav={vi.fn()} />;
    await renderInApp(page, { backend: { status: "stopped" }, answers: { mcp } });
    // A dash, not 0: a stopped engine can't tell how many there were.
    expect(screen.queryByText("orders —")).not.toBeNull();
    expect(screen.queryByText(/^Nothing waiting|^No agent orders yet|^None yet/)).toBeNull();
  });

  it("closes positions by default for a delete only, and stops Autopilot in the delete's own patch", async () => {
    const closeAgentPaper = vi.fn(async () => ({ ok: true, message: "", closed: [1], open: [2] }));
    const config = { mcpAgents, autopilotAgentId: "ann", autopilotEnabled: true };
    const { patches } = await showPage(config, { paper: async () => holding, closeAgentPaper });
    // Bob holds positions too, so switching him off asks first, but closes nothing unless the user
    // chooses it.
    await flip("Bob on/off");
    await pressInDialog("Switch off");
    expect(closeAgentPaper).not.toHaveBeenCalled();

    await pressOnAnn("Delete");
    await pressInDialog("Delete");
    expect(closeAgentPaper.mock.calls).toEqual([["ann"]]);
    expect(screen.getByText("Closed 1 paper position of Ann's at the bid.")).toBeTruthy();
    // One patch removes Ann, hands Autopilot to the default agent and stops it. In two patches,
    // Autopilot would for a moment name an agent that is gone.
    expect(patches.at(-1)).toMatchObject({
      mcpAgents: [{ id: "default" }, { id: "bob", enabled: false }],
      autopilotAgentId: "default",
      autopilotEnabled: false,
    });
  });

  it("is off before its paper positions are closed, and an editor opened meanwhile doesn't bring it back", async () => {
    let finish = () => {};
    const closeAgentPaper = () =>
      new Promise<AgentPaperClosing>((resolve) => (finish = () => resolve({ ok: true, message: "" })));
    const agents = [defaultAgent(), agent("Ann", { mode: "live" })];
    const { config } = await showPage({ mcpAgents: agents }, { paper: async () => holding, closeAgentPaper });
    await pressOnAnn("Edit");
    // Ann is switched off and back on paper elsewhere while her editor still holds the live
    // version.
    await act(() =>
      window.tavrek.config.update({ mcpAgents: [defaultAgent(), agent("Ann", { enabled: false })] }),
    );
    fireEvent.change(screen.getByLabelText(/^Name/), { target: { value: "Anna" } });
    await press("Save");
    // Just the edited name is saved; mode and switch keep their newer values.
    expect(config().mcpAgents[1]).toMatchObject({ name: "Anna", mode: "paper", enabled: false });

    await act(() => window.tavrek.config.update({ mcpAgents: agents }));
    await pressOnAnn("Delete");
    await pressInDialog("Delete");
    // The closing is still open: Ann is already off, so she can't trade meanwhile, but stays
    // listed until it ends.
    expect(config().mcpAgents[1]).toMatchObject({ enabled: false });
    await act(async () => finish());
    expect(config().mcpAgents).toHaveLength(1);
  });

  it("keeps a limit that another window has set since its editor was opened", async () => {
    const { config } = await showPage({ mcpAgents: [defaultAgent(), agent("Ann")] });
    await pressOnAnn("Edit");
    // The other window sets 3 per order, and this editor 5 positions. Both must survive, so a save
    // may write only what was changed in it.
    const rules = { ...emptyAgentRules, maxOrderUsd: 3 };
    await act(() => window.tavrek.config.update({ mcpAgents: [defaultAgent(), agent("Ann", { rules })] }));
    const field = screen.getByLabelText("Max open positions", { selector: "[aria-label]" });
    fireEvent.change(field, { target: { value: "5" } });
    await press("Save");
    expect(config().mcpAgents[1]?.rules).toEqual({ ...rules, maxOpenPositions: 5 });
  });

  it("tells a reset without a portfolio and a refused switch as failures", async () => {
    // Reading gives an account, while a reset comes back without a portfolio, which is how its
    // failure shows.
    const paper: Mcp["paper"] = async (_id, reset) => (reset ? { portfolio: null, orders: null } : holding);
    const { host } = await showPage({ mcpAgents }, { paper });
    await pressOnAnn("Reset its paper account");
    await press("Reset");
    expect(screen.getByText(/^Ann's paper account was not reset/)).toBeTruthy();

    // The host refuses to save, so its reason must appear, and not the message that Bob is off.
    host.answers.config = { ...host.answers.config, update: () => Promise.reject(new Error("disk full")) };
    await flip("Bob on/off");
    await press("Switch off");
    expect(screen.getByText("disk full")).toBeTruthy();
    expect(screen.queryByText(/^Bob is off/)).toBeNull();
  });
});
