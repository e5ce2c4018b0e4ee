// @vitest-environment happy-dom

import { act, cleanup, fireEvent, screen, within } from "@testing-library/react";
import { useState } from "react";
import { afterEach, describe, expect, it, vi } from "vitest";
import type { DesktopBridge } from "#model/bridge/desktopBridge";
import type { ConfigPatch } from "#model/config/appConfig";
import type {
  ScriptAudit,
  ScriptBacktestReport,
  ScriptRecord,
  ScriptSaveResult,
  ScriptStatus,
  ShadowOrder,
} from "#model/engine/scripts";
import { failResult, okResult } from "#model/results/resultEnvelope";
import { SCRIPT_CHANGED_TEXT } from "#model/texts/scriptChangedText";
import { button } from "#ui/kit/testing/userActions";
import { requestAnchor } from "#ui/shell/pages/pageAnchors";
import { defaultBackendInfo } from "#ui/shell/store/appStoreValue";
import { renderInApp } from "#ui/shell/testing/renderInApp";
import type { ScriptEditorProps } from "./editor/ScriptEditor";
import { pendingChanges } from "./pendingChanges";
import { ScriptsPage } from "./ScriptsPage";
import { readStoredDrafts, scriptDrafts } from "./scriptDrafts";

// A plain textarea stands in for the real editor, so that tests can type through change events. It
// keeps `value` and `onChange`, hence drafts take their usual way through the store.
vi.mock("./editor/ScriptEditor", () => ({
  ScriptEditor: ({ value, onChange }: ScriptEditorProps) => (
    <textarea aria-label="Script code" value={value} onChange={({ target }) => onChange(target.value)} />
  ),
}));

afterEach(() => {
  // Unmounts before the stores are emptied, so no page still reacts to that. Both stores belong to
  // their modules and would carry drafts and awaited changes into the next test.
  cleanup();
  scriptDrafts.set({});
  pendingChanges.set([]);
});

/**
 * Its two critical findings are the source of "Risk (2)" and of the notices that tests look for.
 */
const flagged: ScriptAudit = {
  ok: false,
  summary: "Risky.",
  critical: 2,
  categories: ["network"],
  findings: [],
};

/**
 * With `n` 0 there are no trades to take rates from, though `tStat` and the drawdown hold figures;
 * the backtest test checks how each is shown.
 */
const report: ScriptBacktestReport = {
  scriptError: null,
  n: 0,
  windowsScanned: 9,
  winRate: 0,
  netEvCentsPerContract: 0,
  totalPnlUsd: 0,
  tStat: -2.3,
  maxDrawdownUsd: 4,
  byAsset: {},
  caveats: [],
};

/**
 * The code follows from the id, "# Alpha" for Alpha, so tests can tell by the editor's text which
 * script is shown. `rest` is spread last and so overrides the defaults.
 */
function script(id: string, rest?: Partial<ScriptRecord>): ScriptRecord {
  const blank = { assets: null, lastError: null, audit: null, stats: null, shadowStats: null };
  const status = { state: "running", detail: "" } as const;
  return { id, name: id, code: `# ${id}`, enabled: false, dryRun: true, status, ...blank, ...rest };
}

/**
 * Takes the page away and back while the app around it stays, unlike `unmount`, which ends the
 * whole app.
 */
function Visits() {
  const [isOpen, setIsOpen] = useState(true);
  return (
    <>
      <button type="button" onClick={() => setIsOpen(!isOpen)}>
        Leave or return
      </button>
      {isOpen && <ScriptsPage title="Scripts" onNav={() => {}} />}
    </>
  );
}

/** The page on an engine that keeps two scripts; `answers` replace its own. */
async function openPage(
  answers: Partial<DesktopBridge["scripts"]> = {},
  first?: Partial<ScriptRecord>,
  page = <ScriptsPage title="Scripts" onNav={() => {}} />,
) {
  // This map is what the engine has stored; the page learns of it through `list` and the answers.
  // `first` changes Alpha alone.
  const stored = new Map([script("Alpha", first), script("Beta")].map((each) => [each.id, each]));
  // Puts a new record in place of the old one, so records the page already holds don't change
  // under it. Tests also call this directly to play an agent whose change the page hasn't been
  // told of.
  const change = async (id: string, patch: Partial<ScriptRecord>) => {
    const changed = script(id, { ...stored.get(id), ...patch });
    stored.set(id, changed);
    return { script: changed };
  };
  const engine = {
    list: async () => ({ scripts: [...stored.values()] }),
    save: vi.fn<DesktopBridge["scripts"]["save"]>(async ({ id = "New", code = "" }) => ({
      // Engines may drop the white space around it.
      ...(await change(id, { code: code.trim() })),
      errors: [],
      warnings: [],
      audit: null,
      disarmed: false,
    })),
    delete: async (id: string) => ({ ok: stored.delete(id) }),
    setEnabled: vi.fn<DesktopBridge["scripts"]["setEnabled"]>((id, enabled) => change(id, { enabled })),
    setAssets: vi.fn<DesktopBridge["scripts"]["setAssets"]>((id, assets) => change(id, { assets })),
    setDryRun: vi.fn<DesktopBridge["scripts"]["setDryRun"]>((id, dryRun) => change(id, { dryRun })),
  };
  // `answers` are spread last, so a test can replace a single method and keep the rest of the
  // engine.
  const app = await renderInApp(page, {
    answers: { scripts: { ...engine, ...answers } },
  });
  // Appears once the list is read, a script is selected and the lazy editor has loaded. A test in
  // which no script can be shown must therefore render the page itself.
  await screen.findByLabelText("Script code");

  /** Holds the next save back until the returned function is called. */
  const holdSave = (result?: Partial<ScriptSaveResult>) => {
    // Taken before the held version is queued, so that the held call ends in the ordinary save.
    const save = engine.save.getMockImplementation() as typeof engine.save;
    // Gets its real value when the page sends the save. A release called before that does nothing,
    // and the save would then stay held.
    let release = () => {};
    engine.save.mockImplementationOnce(async (draft) => {
      await new Promise<void>((resolve) => {
        release = resolve;
      });
      // The code is stored at the release and not at the sending, so a list read in between still
      // has the old code. `result` then replaces fields of the answer, not of what is stored.
      return { ...(await save(draft)), ...result };
    });
    // `act` lets the page take in the answer and render before the test goes on.
    return () => act(async () => release());
  };
  return { ...app, engine, change, holdSave };
}

/**
 * The async `act` also lets promises that are settled at once run through, so a test can check the
 * result of a quick answer right after the click.
 */
const click = (element: HTMLElement) => act(async () => void fireEvent.click(element));
const press = (name: string | RegExp) => click(button(name));
const editor = () => screen.getByLabelText<HTMLTextAreaElement>("Script code");
const fill = (field: HTMLElement, value: string) => fireEvent.change(field, { target: { value } });
const enabledSwitch = () => screen.getByRole<HTMLInputElement>("switch", { name: "Enabled" });
const openTab = () => screen.getByRole("tab", { selected: true }).textContent;
const panelText = () => screen.getByRole("tabpanel").textContent;

/**
 * The second press needs the label for a script without unsaved edits; with edits the dialog's
 * button reads "Arm the saved version".
 */
async function arm() {
  await press("Shadow");
  await press("Arm for real orders");
}

describe("saving", () => {
  // Each row holds what the answer adds, the notice it must bring and the tab that is open
  // afterwards. A flagged audit opens the Risk tab, whereas failed validation alone leaves
  // Backtest open.
  it.each([
    [{}, "Script saved.", "Backtest"],
    [{ errors: ["bad"], disarmed: true }, /does not validate/, "Backtest"],
    [{ disarmed: true, audit: flagged }, /Saved and DISABLED/, "Risk (2)"],
    [{ audit: flagged }, "Saved. Risk audit: 2 critical finding(s).", "Risk (2)"],
  ])("says what became of the script: %j", async (result, notice, tab) => {
    const answer = (await openPage()).holdSave(result);
    fill(editor(), "x");
    await press("Save");
    // Set up after the press on Save, so that it counts just the scrolling that the answer causes.
    const scroll = vi.spyOn(Element.prototype, "scrollIntoView");
    await answer();
    screen.getByText(notice);
    expect(scroll).toHaveBeenCalledTimes(tab === "Backtest" ? 0 : 1);
    // The prototype is shared, so a spy left on it would reach into the tests that follow.
    scroll.mockRestore();
    expect([openTab(), button("Save").disabled]).toEqual([tab, true]);
  });

  it("is awaited under the edits' mark, also on the next visit", async () => {
    const answer = (await openPage({}, {}, <Visits />)).holdSave();
    fill(editor(), "sent");
    await press("Save");
    // The same button does both: the first press takes the page away, the second brings it back.
    for (const leaveOrReturn of ["Leave or return", "Leave or return"]) await press(leaveOrReturn);
    // Two marks, one in the list and one in the header.
    expect([screen.getAllByTitle("Unsaved changes").length, button("Saving…").disabled]).toEqual([2, true]);
    await answer();
    expect([screen.queryAllByTitle("Unsaved changes"), button("Save").disabled]).toEqual([[], true]);
  });

  it("leaves what was typed during a save unsaved, for the next one", async () => {
    const answer = (await openPage()).holdSave();
    fill(editor(), "sent");
    await press("Save");
    fill(editor(), "sent and more");
    // Discarding now would go back to a saved version that is just being replaced.
    expect(button("Discard changes").disabled).toBe(true);
    await answer();
    // The save has made "sent" the saved code, so the longer text still differs from it and can be
    // saved.
    expect([editor().value, button("Save").disabled]).toEqual(["sent and more", false]);
    await press("Save");
    expect([editor().value, button("Save").disabled]).toEqual(["sent and more", true]);
  });

  it("keeps the old code that an undo brings back during a save, also when the list is read meanwhile", async () => {
    const answer = (await openPage()).holdSave();
    fill(editor(), "sent");
    await press("Save");
    // This equals the saved code as the page knows it, and so looks like no edit at all. Once
    // "sent" is stored it is one, so the draft must not be dropped in the meantime.
    fill(editor(), "# Alpha");
    // Makes the page read the list while the save is held, which still gives "# Alpha".
    await click(screen.getByRole("switch", { name: "Enabled" }));
    await answer();
    expect([editor().value, button("Save").disabled]).toEqual(["# Alpha", false]);
  });

  it("recognises its own save whose answer came after the page was left", async () => {
    const { unmount, holdSave, engine } = await openPage();
    const answer = holdSave();
    fill(editor(), "sent");
    await press("Save");
    fill(editor(), "sent and more");
    unmount();
    await answer();
    // Clears the recorded calls and keeps the implementation, so that the check below sees the
    // second visit's save alone.
    engine.save.mockClear();
    // A new engine with a new map, hence `code` says what the first visit's save left behind.
    await openPage({ save: engine.save }, { code: "sent" });
    await press("Save");
    // The second argument is the saved code that the edits started from. It must be "sent", the
    // page's own save, and not the "# Alpha" from before it.
    expect(engine.save.mock.calls).toMatchObject([[{ code: "sent and more" }, { code: "sent" }]]);
  });

  it("overwrites what an agent saved meanwhile only at the second press", async () => {
    const { engine, change } = await openPage();
    fill(editor(), "mine");
    // Goes past the page, which still takes "# Alpha" for the saved code.
    await change("Alpha", { code: "by an agent" });
    engine.save.mockRejectedValueOnce(new Error(SCRIPT_CHANGED_TEXT));
    await press("Save");
    screen.getByText(SCRIPT_CHANGED_TEXT);
    expect(editor().value).toBe("mine");
    await press("Save");
    // The refusal made the page read the list again, so the second press names the agent's code as
    // the one it replaces. The draft is "mine" both times.
    expect(engine.save.mock.calls).toMatchObject([
      [{ code: "mine" }, { code: "# Alpha" }],
      [{ code: "mine" }, { code: "by an agent" }],
    ]);
  });

  it("shows edits as saved when only the answer was lost", async () => {
    const { engine, change } = await openPage();
    engine.save.mockImplementationOnce(async ({ code }) => {
      // Stores the code and then fails, as when a reply gets lost on its way. The page can find
      // out just by reading the list again.
      await change("Alpha", { code });
      throw new Error("Timed out.");
    });
    fill(editor(), "sent");
    await press("Save");
    expect([editor().value, button("Save").disabled]).toEqual(["sent", true]);
  });

  it("keeps a late reply away from the script that was selected meanwhile", async () => {
    const answer = (await openPage()).holdSave({ warnings: ["careful"], audit: flagged });
    fill(editor(), "sent");
    await press("Save");
    await press(/^Beta/);
    await answer();
    // The answer belongs to Alpha, so Beta's view gets neither its warning nor its Risk tab.
    expect([editor().value, openTab(), screen.queryByText("careful")]).toEqual(["# Beta", "Backtest", null]);
    await press(/^Alpha/);
    // Alpha has its saved code all the same, though it wasn't selected when the answer came.
    expect(editor().value).toBe("sent");
  });

  it("is awaited with its backtest when the user looks at another script and comes back", async () => {
    const answer = (await openPage({ backtest: async () => report })).holdSave({ warnings: ["careful"] });
    fill(editor(), "x");
    await press("Run backtest");
    await press(/^Beta/);
    // Beta doesn't claim to be replaying, yet its button is disabled while the other script's run
    // is under way.
    expect([screen.queryByText(/^Replaying/), button("Run backtest").disabled]).toEqual([null, true]);
    await press(/^Alpha/);
    button("Replaying…");
    await answer();
    screen.getByText("careful");
    // The backtest followed the save by itself, without another press after coming back.
    expect(panelText()).toMatch(/^Last 30 days/);
  });

  it("saves edits before a backtest, which shows no rates without trades", async () => {
    const backtest = vi.fn(async () => report);
    const answer = (await openPage({ backtest })).holdSave();
    fill(editor(), "x");
    await press("7d");
    await press("Run backtest");
    // The save is still held, so the engine must not have been asked for a backtest: it would
    // replay the old code.
    expect([backtest.mock.calls, button("Replaying…").disabled]).toEqual([[], true]);
    await answer();
    expect(backtest.mock.calls).toEqual([[{ id: "Alpha", sinceDays: 7 }]]);
    // Without trades the win rate, the edge and the total show a dash and not a zero. The t-stat
    // of -2.3 is shown and called significant-ish, so its size counts and not its sign.
    expect(panelText()).toContain(
      "Win rate—Edge / contract—Total P&L—t-stat-2.30significant-ishMax drawdown$4.00",
    );
    // Choosing another period doesn't relabel the report on show, which was made over 7 days.
    await press("60d");
    expect(panelText()).toMatch(/^Last 7 daysTrades/);
    fill(editor(), "y");
    expect(panelText()).toMatch(/^Last 7 days · The code in the editor is not the code that was replayed/);
  });
});

it.each(["paper", "live"] as const)(
  "asks before a backtest puts changes live only in Live: %s",
  async (mode) => {
    const { engine } = await openPage({}, { dryRun: false });
    // The script is armed and the master switch is on in both rows, so the account's mode alone
    // decides whether the page asks.
    await act(() => window.tavrek.config.update({ accountMode: mode, scriptsLiveEnabled: true }));
    fill(editor(), "half-done");
    await press("Run backtest");
    // In Live the first press just opens the question and must not have saved yet. In paper that
    // press saves straight away.
    if (mode === "live") {
      expect(engine.save).not.toHaveBeenCalled();
      await press("Save and run");
    }
    expect(engine.save).toHaveBeenCalledOnce();
  },
);

describe("unsaved edits", () => {
  it("outlast another selection and a visit elsewhere, until they are discarded", async () => {
    const { unmount } = await openPage();
    fill(editor(), "precious");
    await press(/^Beta/);
    expect([editor().value, button("Save").disabled]).toEqual(["# Beta", true]);
    within(button(/^Alpha/)).getByTitle("Unsaved changes");

    // Drafts reach the storage some time after the typing, so the test waits for them there.
    unmount();
    // As after a restart of the application.
    await vi.waitFor(() => expect(readStoredDrafts()).toHaveProperty("Alpha.code", "precious"));
    // Puts what was stored in place of the drafts in memory, so the next page knows the text from
    // the storage alone.
    scriptDrafts.set(readStoredDrafts());
    await openPage();
    expect([editor().value, button("Save").disabled]).toEqual(["precious", false]);
    await press("Discard changes");
    await press("Discard");
    expect([editor().value, button("Save").disabled]).toEqual(["# Alpha", true]);
  });

  it("count as saved when their save went through after the page was left", async () => {
    const { unmount, holdSave } = await openPage();
    const answer = holdSave();
    fill(editor(), "sent");
    await press("Save");
    unmount();
    await answer();
    // The new engine starts with the code that the late save stored. The draft is the same text,
    // so nothing is left to save.
    await openPage({}, { code: "sent" });
    expect([editor().value, button("Save").disabled]).toEqual(["sent", true]);
  });

  it("don't pass their clean scan off as that of the saved code", async () => {
    const audit = { ...flagged, ok: true, critical: 0, summary: "Clean." };
    await openPage(
      { validate: async () => ({ ok: true, errors: [], warnings: [], audit }) },
      { audit: flagged },
    );
    fill(editor(), "harmless");
    // The edits haven't been scanned, so the button and the panel still give the findings on the
    // saved code.
    await press("Risk (2)");
    expect(panelText()).toMatch(/^Risky.*this scan covers what is saved/);
    await press("Validate");
    // Validate scans the editor's text, and the panel has to say that this result is not about the
    // saved code.
    expect(panelText()).toMatch(/^Clean.This scan covers your unsaved changes/);
    await press("Discard changes");
    await press("Discard");
    // With the draft gone its scan no longer applies, and the saved code's findings come back.
    expect(panelText()).toMatch(/^Risky.Scripts run/);
  });

  it("are neither saved nor armed by arming, and the dialog says so", async () => {
    const { engine } = await openPage();
    fill(editor(), "draft");
    await press("Shadow");
    screen.getByText(/This arms the saved version, not the code you see/);
    await press("Arm the saved version");
    screen.getByText(/Unsaved changes to an ARMED script/);
    // No save was sent, and the draft is still in the editor: the engine armed the code it had.
    expect([engine.save.mock.calls, editor().value]).toEqual([[], "draft"]);
  });

  it("are not called unsaved by the arming question while their save is on its way", async () => {
    const { holdSave } = await openPage();
    const releaseSave = holdSave();
    fill(editor(), "draft");
    await press("Save");
    await press("Shadow");
    // The code in the editor is the code being saved, so the label speaks of no saved version,
    // neither now nor after the answer.
    button("Arm for real orders");
    await releaseSave();
    button("Arm for real orders");
  });

  it("let a script start only by their code while their save is on its way", async () => {
    const { holdSave, engine } = await openPage({}, { dryRun: false });
    const releaseSave = holdSave();
    fill(editor(), "new");
    await press("Save");
    fill(editor(), "new and more");
    await click(enabledSwitch());
    // The start names the code on its way, "new": neither the older "# Alpha" nor the later
    // typing. This script is armed, and no `dryRun` is expected; the table further down expects
    // `dryRun: true` for one in shadow.
    expect(engine.setEnabled).toHaveBeenCalledWith("Alpha", true, { code: "new", assets: null });
    await releaseSave();
  });

  it("end with their save, also when the engine stores other white space", async () => {
    const { engine } = await openPage();
    fill(editor(), "sent\n");
    await press("Save");
    // The engine trims the code, so "sent\n" comes back as "sent". The editor has to take that
    // over, or the script would look edited right after its save.
    expect([editor().value, button("Save").disabled]).toEqual(["sent", true]);
    fill(editor(), "more");
    await press("Save");
    // The next save must name the code in the engine's form, "sent", as the one it replaces.
    expect(engine.save.mock.lastCall?.[1]).toMatchObject({ code: "sent" });
  });
});

// Each row gives the request it leads to and the presses that make it.
it.each<[change: string, request: "setEnabled" | "setAssets" | "setDryRun", make: () => Promise<void>]>([
  ["a start", "setEnabled", () => click(enabledSwitch())],
  ["a coin", "setAssets", () => press("BTC")],
  ["an arming", "setDryRun", arm],
])(
  "sends %s with what its user saw, and is told when an agent has changed that",
  async (_, request, make) => {
    const { engine, change } = await openPage();
    // Opens the coin chips, which the BTC row needs; the other rows work without them.
    await press("Coins: all");
    await change("Alpha", { code: "by an agent" });
    engine[request].mockRejectedValueOnce(new Error(SCRIPT_CHANGED_TEXT));
    await make();
    screen.getByText(SCRIPT_CHANGED_TEXT);
    // After the refusal the page shows the agent's code, and the arming question has closed, as it
    // was about code that is no longer there.
    expect([editor().value, screen.queryByRole("dialog")]).toEqual(["by an agent", null]);
    await make();
    // An arming sends no `dryRun`, the very thing it changes. Spreading false adds nothing to the
    // object.
    const shown = { assets: null, ...(request !== "setDryRun" && { dryRun: true }) };
    // The first try names the code the user had on screen, the second the one shown after the
    // refusal.
    expect(engine[request].mock.calls.map((sent) => sent[2])).toEqual([
      { ...shown, code: "# Alpha" },
      { ...shown, code: "by an agent" },
    ]);
  },
);

it("shows a script as armed when only the answer to its arming was lost", async () => {
  const { engine, change } = await openPage();
  // Arms the script and then loses the answer; the list read afterwards is what shows it as LIVE.
  engine.setDryRun.mockImplementationOnce(async (id, dryRun) => {
    await change(id, { dryRun });
    throw new Error("Timed out.");
  });
  await arm();
  screen.getByText("LIVE");
});

it("keeps the question until a script is known to be armed, then disables and disarms it though answers are still awaited", async () => {
  const sent: string[] = [];
  const { host, engine, change } = await openPage({
    setEnabled: (id, enabled) => {
      sent.push(enabled ? "enable" : "disable");
      // The start is stored but its answer never comes, whereas a stop is answered. The arming
      // below works the same way.
      return change(id, { enabled }).then((reply) => (enabled ? new Promise(() => {}) : reply));
    },
  });
  engine.setDryRun.mockImplementation(async (id, dryRun) => {
    sent.push(dryRun ? "disarm" : "arm");
    const reply = await change(id, { dryRun });
    return dryRun ? reply : new Promise(() => {});
  });
  // Any status push makes the page read the list again, which brings what the engine has stored.
  const listAgain = () => act(async () => host.push("scripts", "onStatus", { id: "Alpha", enabled: true }));
  await click(enabledSwitch());
  await arm();
  // Nothing has confirmed the arming yet, so the question stays; the list that follows does, and
  // closes it.
  screen.getByRole("dialog");
  await listAgain();
  expect(screen.queryByRole("dialog")).toBeNull();
  await click(enabledSwitch());
  await press("Live");
  // Both stops went out although the start and the arming were still unanswered.
  expect(sent).toEqual(["enable", "arm", "disable", "disarm"]);
});

it.each<[answer: string, reply: () => ReturnType<DesktopBridge["scripts"]["setDryRun"]>]>([
  ["yet to be answered", () => new Promise(() => {})],
  ["answered unreadably", () => Promise.reject(new Error("[bad_reply] Empty."))],
])(
  "disarms a script again when its question is cancelled after an arming that was %s",
  async (_answer, reply) => {
    const { engine } = await openPage();
    engine.setDryRun.mockImplementationOnce(reply);
    await arm();
    await press("Cancel");
    expect(screen.queryByRole("dialog")).toBeNull();
    await arm();
    // `false` arms and `true` disarms. The page can't know whether the first request took effect,
    // so Cancel has to send the `true` between the two armings.
    expect(engine.setDryRun.mock.calls.map(([, dryRun]) => dryRun)).toEqual([false, true, false]);
  },
);

it("leads to the button that arms the script for which it was opened, also when the last list lacks it", async () => {
  const scripts = [script("Alpha")];
  // Asks for the script before the page opens and before the engine lists it, so the page begins
  // with Alpha.
  requestAnchor("scripts", "New");
  const { host } = await openPage({ list: async () => ({ scripts: [...scripts] }) });
  expect(editor().value).toBe("# Alpha");
  // `list` copies this array at each call, so the next reading includes the new script.
  scripts.push(script("New"));
  await act(async () => host.push("scripts", "onStatus", { id: "New", enabled: false }));
  // The wish for "New" has outlasted the first list: the script is selected, and its mode button
  // has the focus.
  expect([editor().value, document.activeElement]).toEqual(["# New", button("Shadow")]);
});

it("sends each press that stops a script, also while the answer to the last one is awaited", async () => {
  const sent: string[] = [];
  // Notes the request and never answers it, so nothing confirms that the script has stopped.
  const takeSilently = (stop: string) => () => {
    sent.push(stop);
    return new Promise<never>(() => {});
  };
  await openPage(
    { setEnabled: takeSilently("disable"), setDryRun: takeSilently("disarm") },
    { enabled: true, dryRun: false },
  );
  // The second round works because the switch and the mode button still offer the stop after an
  // unanswered first one.
  for (let round = 0; round < 2; round++) {
    await click(enabledSwitch());
    await press("Live");
  }
  expect(sent).toEqual(["disable", "disarm", "disable", "disarm"]);
});

it("shows at once what the engine has answered or told, however long the next list takes", async () => {
  const scripts = [script("Alpha", { enabled: true }), script("Beta", { enabled: true })];
  const list = vi.fn(async () => ({ scripts }));
  const { host } = await openPage({ list }, { enabled: true });
  // From here on the list stays unanswered, so what follows can come just from answers and pushes.
  list.mockReturnValue(new Promise(() => {}));
  await click(enabledSwitch());
  expect(enabledSwitch().checked).toBe(false);
  await press("Delete script");
  await press("Confirm delete");
  // The deleted Alpha is gone without a new list, and Beta has taken its place.
  expect([editor().value, enabledSwitch().checked]).toEqual(["# Beta", true]);
  // The push itself carries the new state and the error, which the page has to merge into the
  // record it holds.
  const crash = { id: "Beta", enabled: false, lastError: "Too slow." };
  await act(async () => host.push("scripts", "onStatus", crash));
  screen.getByText("Last error: Too slow.");
  expect(enabledSwitch().checked).toBe(false);
});

it("doesn't say that a script is back in shadow which the engine reports as armed", async () => {
  const { engine } = await openPage({}, { dryRun: false });
  // The answer contradicts the request: it reports the script as still armed. The notice must go
  // by the answer.
  engine.setDryRun.mockResolvedValueOnce({ script: script("Alpha", { dryRun: false }) });
  await press("Live");
  expect(screen.queryByText(/Back to shadow/)).toBeNull();
});

it("shows a start as on before it is answered, and sends its stop at once, also on the next visit", async () => {
  const { engine, change } = await openPage({}, { dryRun: false }, <Visits />);
  let answer = () => {};
  engine.setEnabled.mockImplementationOnce(async (id) => {
    await new Promise<void>((resolve) => (answer = resolve));
    // The start's answer comes after the stop and tells of a script that is off, so the switch
    // must stay off.
    return change(id, { enabled: false });
  });
  await click(enabledSwitch());
  expect(enabledSwitch().checked).toBe(true);
  // The start is still unanswered during the visit elsewhere, so its state has to be kept outside
  // the page.
  await press("Leave or return");
  await press("Leave or return");
  expect(enabledSwitch().checked).toBe(true);
  await click(enabledSwitch());
  expect(enabledSwitch().checked).toBe(false);
  await act(async () => answer());
  expect(enabledSwitch().checked).toBe(false);
  expect(engine.setEnabled.mock.calls.map(([, enabled]) => enabled)).toEqual([true, false]);
});

it("shows a script as armed on the next visit while the engine is slow to arm it, and disarms it at once", async () => {
  const { engine } = await openPage({}, {}, <Visits />);
  // The arming is never answered, and the engine's map still has the script in shadow. "Live" on
  // the next visit therefore comes from the awaited change.
  engine.setDryRun.mockReturnValueOnce(new Promise(() => {}));
  await arm();
  await press("Leave or return");
  await press("Leave or return");
  await press("Live");
  button("Shadow");
  expect(engine.setDryRun.mock.calls.map(([, dryRun]) => dryRun)).toEqual([false, true]);
});

it("asks before arming, stays in shadow when refused, and disarms at once", async () => {
  const { engine, change } = await openPage();
  await press("Shadow");
  expect(screen.getByRole("dialog").textContent).toContain("No risk audit has read this script");
  await press("Cancel");
  // Changed behind the page's back. The next question must show these figures, so it can't rest on
  // the record read at the start.
  await change("Alpha", { audit: flagged, shadowStats: { n: 3, wins: 2, losses: 1, pnlUsd: 1.5 } });
  await press("Shadow");
  expect(screen.getByRole("dialog").textContent).toMatch(
    /3 order\(s\), 2W \/ 1L, simulated \$1\.50.*2 critical finding\(s\): network\./,
  );
  await press("Cancel");
  // Two questions were opened and cancelled, and none of that reached the engine.
  expect(engine.setDryRun).not.toHaveBeenCalled();

  await press("Shadow");
  engine.setDryRun.mockRejectedValueOnce(new Error("Not now."));
  await press("Arm for real orders");
  screen.getByText("Not now.");
  // The refusal leaves the script in shadow and the question open, so the next press can try again
  // directly.
  expect(screen.queryByText("LIVE")).toBeNull();
  await press("Arm for real orders");
  await press("Live");
  // The refused arming, the accepted one, and the disarming, which went out without a question.
  expect(engine.setDryRun.mock.calls.map(([, dryRun]) => dryRun)).toEqual([false, false, true]);
  expect(screen.queryByRole("dialog")).toBeNull();
});

it("names beside the master switch the scripts that it lets trade in Live", async () => {
  const scripts = [
    script("Alpha", { enabled: true, dryRun: false }),
    script("Beta", { enabled: true }),
    script("Gamma", { enabled: true, dryRun: false }),
  ];
  await openPage({ list: async () => ({ scripts }) });
  // While the account isn't live the names are left out, even with armed and enabled scripts.
  expect(screen.queryByText(/would let them trade/)).toBeNull();
  await act(() => window.tavrek.config.update({ accountMode: "live" }));
  // Beta is enabled but in shadow, so it is not named. The `$` makes sure that nothing follows
  // Gamma.
  screen.getByText(/would let them trade: Alpha, Gamma$/);
});

// Both the account's mode and the master switch must be on for real orders; the last two rows each
// lack one of them.
it.each<[ConfigPatch, RegExp]>([
  [{ accountMode: "live", scriptsLiveEnabled: true }, /now places real orders/],
  [{ accountMode: "paper", scriptsLiveEnabled: true }, /needs Live and "Scripts live" to trade/],
  [{ accountMode: "live", scriptsLiveEnabled: false }, /needs Live and "Scripts live" to trade/],
])("arming with %j says what the script does from then on", async (config, notice) => {
  await openPage();
  await act(() => window.tavrek.config.update(config));
  await arm();
  screen.getByText(notice);
});

it("asks the engine again what the scripts do when the app goes live, or the limits let no order pass", async () => {
  const list = vi.fn(async () => {
    const { accountMode, scriptMaxContracts } = await window.tavrek.config.get();
    // The text is made from the config at the time of the call, so a new text on the page proves a
    // new request.
    const detail = `In ${accountMode}, up to ${scriptMaxContracts}`;
    return { scripts: [script("Alpha", { status: { state: "running", detail } })] };
  });
  await openPage({ list });
  screen.getByText(/^In paper/);
  await act(() => window.tavrek.config.update({ accountMode: "live" }));
  screen.getByText(/^In live/);
  await act(() => window.tavrek.config.update({ scriptMaxContracts: 2 }));
  screen.getByText("In live, up to 2");
});

it("calls no script off whose state it doesn't know", async () => {
  // A state outside the known ones, hence the cast. Its own name has to serve as the label.
  const status = { state: "trading", detail: "" } as unknown as ScriptStatus;
  await openPage({ list: async () => ({ scripts: [script("Alpha", { dryRun: false, status })] }) });
  // Two places show the state: the list's row and the card.
  expect([screen.getAllByText("trading").length, screen.queryByText("off")]).toEqual([2, null]);
});

it("warns that an armed script won't run while the master switch is off", async () => {
  await openPage({}, { dryRun: false });
  await click(screen.getByRole("switch", { name: "Enabled" }));
  screen.getByText(/it is ARMED and the master/);
});

it("deletes on the second press only, down to an empty page", async () => {
  await openPage();
  await press("Delete script");
  // Going to Beta drops the first press, so Beta's own deletion in the loop takes both presses
  // again.
  await press(/^Beta/);
  // With Beta deleted, Alpha is the next one selected; after Alpha none is left.
  for (const code of ["# Beta", "# Alpha"]) {
    expect(editor().value).toBe(code);
    await press("Delete script");
    await press("Confirm delete");
  }
  screen.getByText("Select or create a script");
});

it("doesn't claim that there are no scripts when they can't be listed", async () => {
  const list = () => Promise.reject(new Error("Not now."));
  // Rendered directly, because `openPage` would wait for an editor that never appears here.
  const { host } = await renderInApp(<ScriptsPage title="Scripts" onNav={() => {}} />, {
    answers: { scripts: { list } },
  });
  await screen.findByText("Not loaded: Not now.");
  expect(screen.queryByText(/No scripts yet/)).toBeNull();
  // A stopped engine is another reason for a missing list, and must not read as having no scripts
  // either.
  await act(async () => host.push("backend", "onInfo", { ...defaultBackendInfo, status: "stopped" }));
  screen.getByText(/shows again when the trading engine runs/);
  expect(screen.queryByText(/No scripts yet/)).toBeNull();
});

it("shows at the next visit what was changed at the last one, though the engine has crashed since", async () => {
  const { host } = await openPage({}, {}, <Visits />);
  await arm();
  await press("Leave or return");
  // Comes while the page is closed, so the page can't have kept the script by itself.
  await act(async () => host.push("backend", "onInfo", { ...defaultBackendInfo, status: "crashed" }));
  await press("Leave or return");
  screen.getByText("LIVE");
});

it("applies each of two quick clicks on coins", async () => {
  await openPage();
  await press("Coins: all");
  // Not awaited, so that the second click comes before the answer to the first.
  fireEvent.click(button("BTC"));
  await press("ZEC");
  // From all coins, BTC and ZEC are gone. Had the second click started from the old list, BTC
  // would be back.
  button("Coins: ETH, SOL, XRP, DOGE, HYPE, BNB");
});

it("keeps the last coin of an armed script, which would trade all without it", async () => {
  await openPage({}, { assets: ["BTC"], dryRun: false });
  await press("Coins: BTC");
  // Without its last coin the script would have no restriction, so the press changes nothing while
  // it is armed.
  await press("BTC");
  button("Coins: BTC");
  await press("Live");
  await press("BTC");
  // In shadow the same press goes through, and the empty choice turns into "all".
  button("Coins: all");
});

it("follows pushes until the page is left", async () => {
  const { host, change, unmount } = await openPage({}, { enabled: true });
  // Longer than the notice allows: it shows the first 140 characters.
  const lastError = "e".repeat(300);
  await change("Alpha", { enabled: false, lastError, status: { state: "error", detail: "" } });
  await act(async () => {
    host.push("scripts", "onStatus", { id: "Alpha", enabled: false, lastError });
    // Of the 250 lines the log keeps the last 200, #50 to #249. The line for Beta must not show up
    // among them.
    host.push("scripts", "onLog", { id: "Alpha", lines: Array.from({ length: 250 }, (_, n) => `#${n}`) });
    host.push("scripts", "onLog", { id: "Beta", lines: ["other"] });
  });
  screen.getByText(`Script disabled: ${"e".repeat(140)}`);
  within(button(/^Alpha/)).getByText("ERROR");
  await click(screen.getByRole("tab", { name: "Script log (200)" }));
  expect(panelText()).toMatch(/^#50\n.*#249$/s);
  unmount();
  // Leaving ends each subscription to the host, or pushes would go on reaching a page that is
  // gone.
  expect(host.subscriptionCount).toBe(0);
});

it("keeps unsaved edits while the engine is down, and shows nothing as running, nor as off once it is back", async () => {
  const list = vi.fn(async () => ({ scripts: [script("Alpha", { enabled: true })] }));
  const { host } = await openPage({ list });
  fill(editor(), "precious");
  // An empty list must not take the edited script away while the engine is down.
  list.mockResolvedValue({ scripts: [] });
  await act(async () => host.push("backend", "onInfo", { ...defaultBackendInfo, status: "stopped" }));
  await press("Shadow");
  expect([editor().value, screen.queryByText("RUNNING")]).toEqual(["precious", null]);
  list.mockReturnValue(new Promise(() => {}));
  const restarted = { ...defaultBackendInfo, status: "running", startedAt: "later" } as const;
  await act(async () => host.push("backend", "onInfo", restarted));
  // The engine runs again but its list is still awaited, so the script is neither known to run nor
  // to be off.
  expect(screen.getAllByText("starting…")).not.toEqual([]);
});

it("sums up the shadow ledger without its refused rows", async () => {
  // The time has its own offset and appears in the table as written, 05:06, whatever the zone of
  // the machine that runs the test.
  const order = {
    at: "2025-03-04T05:06:07+09:00",
    ticker: "T",
    side: "up",
    contracts: 5,
    entryCents: 81,
    note: "too dear",
    reason: "late",
  };
  // A win of 0.95, a loss without an amount, and a refused order that is marked as won all the
  // same.
  const orders: ShadowOrder[] = [
    { ...order, id: "1", asset: "BTC", refused: false, resolved: true, won: true, pnlUsd: 0.95 },
    { ...order, id: "2", refused: false, resolved: true, won: false, pnlUsd: null },
    { ...order, id: "3", refused: true, resolved: true, won: true, pnlUsd: null },
  ];
  await openPage({ shadowOrders: async () => ({ orders }) });
  await click(screen.getByRole("tab", { name: "Shadow (3)" }));
  // The tab counts all 3 rows, the sums just the 2 that weren't refused: one win, one loss and
  // +$0.95 in total. The refused row gets its own count.
  expect(panelText()).toContain("2 would-be order(s)2 settled · 1W/1Lsimulated +$0.951 refused by rails");
  expect(
    screen
      .getAllByRole("row")
      .slice(1)
      .map((row) => row.textContent),
  ).toEqual([
    "03-04 05:06BTCUP581cwon+$0.95late",
    "03-04 05:06TUP581clost—late",
    "03-04 05:06TUP——refused—too dear",
  ]);
});

// The rows give the typed text and the patches it must lead to. The same text can differ by field:
// an empty Max entry stores 0, an empty Daily loss stop stores nothing. A loss typed as -80 is
// stored as 80, and a word stores nothing.
it.each([
  ["Max entry", "-3", [{ scriptMaxEntryCents: 0 }]],
  ["Max entry", "", [{ scriptMaxEntryCents: 0 }]],
  ["Max entry", "97", []],
  ["Max entry", "many", []],
  ["Max spread", "2.5", [{ scriptMarketMaxSpreadCents: 2.5 }]],
  ["Daily loss stop", "", []],
  ["Daily loss stop", "0", [{ scriptDailyLossUsd: 0 }]],
  ["Daily loss stop", "-80", [{ scriptDailyLossUsd: 80 }]],
])("stores the rail %s typed as %j", async (label, typed, stored) => {
  const { patches } = await openPage();
  const field = screen.getByRole("spinbutton", { name: new RegExp(label) });
  // The value is stored when the field loses the focus, so the field must have it first.
  field.focus();
  fill(field, typed);
  await act(async () => field.blur());
  expect(patches).toEqual(stored);
});

it("imports a file also while a new script is awaited", async () => {
  const { holdSave, engine } = await openPage({ importFile: async () => okResult("imported") });
  const answer = holdSave();
  await press("New script");
  await press("Import");
  await answer();
  // The import sends code without an id, as a script of its own, and isn't blocked by the held
  // one.
  expect(engine.save.mock.lastCall?.[0]).toEqual({ code: "imported" });
});

it("stays with the script that took a deleted one's place, whoever gets its id", async () => {
  const { host, change } = await openPage();
  await press(/^Alpha/);
  await press("Delete script");
  await press("Confirm delete");
  // Alpha is no longer in the map, so this makes a new record under the old id and puts it at the
  // end.
  await change("Alpha", { code: "by an agent" });
  // Makes the page read the list that holds an Alpha again; the selection must have moved on to
  // Beta for good.
  await act(async () => host.push("scripts", "onStatus", { id: "Beta", enabled: false }));
  expect(editor().value).toBe("# Beta");
});

it("says nothing of a canceled import, and exports unsaved edits", async () => {
  const exportFile = vi.fn(async () => failResult("Disk full"));
  await openPage({ importFile: async () => failResult("canceled"), exportFile });
  await press("Import");
  fill(editor(), "unsaved");
  await press(/^Export this script/);
  // The file gets the editor's text, although the engine still has "# Alpha".
  expect(exportFile.mock.calls).toEqual([["Alpha", "unsaved"]]);
  screen.getByText("Disk full");
  // The user canceled the import on purpose, so it is passed over, while the failed export is
  // reported.
  expect(screen.queryByText(/canceled/)).toBeNull();
});

it("fetches the context pack until it has one, and keeps an AI's reply until it is saved", async () => {
  // Fails at the first request and succeeds from the second on.
  const contextPack = vi
    .fn()
    .mockRejectedValueOnce(new Error("No pack."))
    .mockResolvedValue({ text: "p".repeat(2500) });
  const { engine, holdSave } = await openPage({ contextPack });
  // Looks beside the tabs, so that the same words elsewhere on the page aren't matched.
  const openDialog = () =>
    click(within(screen.getByRole("tablist").parentElement as HTMLElement).getByText("AI Context Pack"));
  const close = () => click(within(screen.getByRole("dialog")).getByRole("button", { name: "Close" }));
  await openDialog();
  expect(button("Generating…").disabled).toBe(true);
  fill(screen.getByLabelText("Paste the AI's reply"), "Sure!\n```python\nx = 1\n```");
  // The first reopening asks again after the failure; the second finds the pack already there.
  // That makes two requests for three openings.
  for (let round = 0; round < 2; round++) {
    await close();
    await openDialog();
  }
  // The pack's 2500 characters are rounded up to 3k.
  screen.getByText(/^3k chars/);
  expect(contextPack).toHaveBeenCalledTimes(2);

  engine.save.mockRejectedValueOnce(new Error("Not saved."));
  await press("Import as script");
  const answer = holdSave();
  // Works because the failed import before it has left the pasted reply in the field.
  await press("Import as script");
  fill(screen.getByLabelText("Paste the AI's reply"), "the next one");
  await answer();
  // Just the code between the fences became the script, and the dialog closed at the answer.
  expect([screen.queryByRole("dialog"), editor().value]).toEqual([null, "x = 1"]);
  await openDialog();
  // Typed while the import was awaited, this text belongs to the next one, so the success must not
  // clear it.
  screen.getByDisplayValue("the next one");
});
