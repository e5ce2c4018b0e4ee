// @vitest-environment happy-dom
import { act, cleanup, fireEvent, screen } from "@testing-library/react";
import { afterEach, beforeAll, expect, it, vi } from "vitest";
import { type AgentRules, defaultAgent, emptyAgentRules } from "#model/agents/agentRecord";
import { type ConfigPatch, withDefaultConfig } from "#model/config/appConfig";
import { setGlassQuality } from "#ui/glass/glassState";
import { renderInApp } from "#ui/shell/testing/renderInApp";
import { AgentEditor, type AgentEditorProps } from "./AgentEditor";

interface Setup {
  rules?: Partial<AgentRules>;
  config?: ConfigPatch;
  otherNames?: string[];
}

beforeAll(() => setGlassQuality("frost"));
afterEach(cleanup);

/**
 * Shared by the tests in this file, so calls left over from an earlier test could upset the counts
 * below.
 */
const onClose = vi.fn();

/**
 * `void` drops the boolean that fireEvent returns, and the async act lets pending promises settle
 * before the next line.
 */
const pressEscape = () => act(async () => void fireEvent.keyDown(document.body, { key: "Escape" }));

/**
 * Opens an existing agent called Sam on the default config, with the given rules laid over empty
 * ones. The save mock it returns gives undefined unless a test says otherwise, which counts as a
 * successful save.
 */
async function open({ rules, config = {}, otherNames = [] }: Setup = {}) {
  const onSave = vi.fn<AgentEditorProps["onSave"]>();
  const agent = { ...defaultAgent(), name: "Sam", rules: { ...emptyAgentRules, ...rules } };
  const props = { agent, config: withDefaultConfig(config), otherNames, onSave, onClose };
  await renderInApp(<AgentEditor isNew={false} {...props} />);
  return onSave;
}
/**
 * The selector narrows the match to the element that carries the aria-label itself.
 */
const field = (name: string) => screen.getByLabelText<HTMLInputElement>(name, { selector: "[aria-label]" });
/**
 * Sets the whole value in one change event; no key events are fired.
 */
const type = (name: string, value: string) => fireEvent.change(field(name), { target: { value } });
const click = (role: string, name: string) =>
  act(async () => void fireEvent.click(screen.getByRole(role, { name })));
const messages = () => screen.queryAllByRole("alert").map(({ textContent }) => textContent);

it("shows a message once its field has changed or a save was tried, and saves nothing invalid", async () => {
  // Both faults exist from the start, but only the category conflict shows at once. The name clash
  // stays quiet until a save is tried.
  const onSave = await open({
    otherNames: ["Sam"],
    rules: { categoriesAllow: ["world"], categoriesDeny: ["world"] },
  });
  const conflict = "A category cannot be both allowed and blocked.";
  expect(messages()).toEqual([conflict]);
  // Within the range but not a whole number, so it is the fraction that is refused.
  type("Max open positions", "1.5");
  expect(messages()).toEqual([conflict, "A whole number from 0 to 200."]);
  expect(screen.queryByText("Fix the fields marked in red.")).toBeNull();

  await click("button", "Save");
  // The alerts come in document order, so index 0 is the topmost one, and the focus goes to that
  // same field.
  expect(messages()[0]).toBe("Another agent already has this name.");
  expect(screen.getByText("Fix the fields marked in red.")).toBeTruthy();
  expect(document.activeElement).toBe(field("Name"));
  expect(onSave).not.toHaveBeenCalled();
});

it("closes without a question unless something was typed", async () => {
  await open();
  await pressEscape();
  expect(onClose).toHaveBeenCalledOnce();
  // onClose is a mock and unmounts nothing, so the same editor is still open for the rest of the
  // test.
  type("Name", "Samira");
  await pressEscape();
  await click("button", "Keep editing");
  // Still one call: the second Escape brought up the question instead of closing.
  expect(onClose).toHaveBeenCalledOnce();
  expect(field("Name").value).toBe("Samira");
  await click("button", "Cancel");
  await click("button", "Discard");
  expect(onClose).toHaveBeenCalledTimes(2);
});

it("ends a field with Enter, and leaves the line break and the save button theirs", async () => {
  await open();
  // fireEvent returns false when a handler prevented the default action. So false means the editor
  // took the key over, and true that the browser's own action goes ahead.
  const pressEnter = (element: HTMLElement) => {
    element.focus();
    return fireEvent.keyDown(element, { key: "Enter" });
  };
  for (const name of ["Name", "Max per order ($)"]) {
    // Its default action would submit the form.
    expect(pressEnter(field(name))).toBe(false);
    expect(document.activeElement).not.toBe(field(name));
  }
  expect(pressEnter(screen.getByLabelText("Guide", { selector: "textarea" }))).toBe(true);
  expect(pressEnter(screen.getByRole("button", { name: "Save" }))).toBe(true);

  field("Name").focus();
  // While text is being composed with an input method, Enter confirms the composition, so the
  // field must keep the focus.
  fireEvent.keyDown(field("Name"), { key: "Enter", isComposing: true });
  expect(document.activeElement).toBe(field("Name"));
});

it("saves once at a time, and keeps the form after a failure", async () => {
  const onSave = await open();
  let fail = (_: Error) => {};
  onSave.mockReturnValueOnce(new Promise((_, reject) => (fail = reject)));
  type("Name", "Samira");
  await click("button", "Save");
  // Submits without the button, so a second save has to be turned away whatever state the button
  // is in.
  fireEvent.submit(field("Name"));
  expect(onSave).toHaveBeenCalledOnce();

  await act(async () => fail(new Error("The disk is full.")));
  expect(screen.getByText("The disk is full.")).toBeTruthy();
  await click("button", "Save");
  // The second call still carries the typed name, which shows that the failure did not reset the
  // form.
  expect(onSave.mock.calls[1]?.[0].name).toBe("Samira");
});

// The smaller cap wins: against the global $25, 10 gives $10 and 30 gives $25. A global 0 means no
// cap, while a typed 0 is a real cap of $0. The minimum edge goes the other way and takes the
// larger: 2 against 3 gives 3¢, and "4,5" is read as 4.5¢.
it.each<[string, ConfigPatch, string, string]>([
  ["Max per order ($)", {}, "10", "Enforced: $10.00 (this agent)"],
  ["Max per order ($)", {}, "30", "Enforced: $25.00 (global $25.00)"],
  ["Max per order ($)", { mcpMaxOrderUsd: 0 }, "30", "Enforced: $30.00 (this agent)"],
  ["Max per order ($)", { mcpMaxOrderUsd: 0 }, "", "Enforced: no cap (global)"],
  ["Max per order ($)", { mcpMaxOrderUsd: 0 }, "0", "Enforced: $0.00 (this agent)"],
  ["Max spend per day ($)", {}, "", "Enforced: $100.00 (global $100.00, shared by all agents)"],
  ["Minimum edge (¢)", {}, "2", "Used: 3¢ (global — an agent value can only raise it)."],
  ["Minimum edge (¢)", {}, "4,5", "Used: 4.5¢ (this agent's)."],
])("tells what is enforced: %s under %j with %j typed", async (name, config, typed, hint) => {
  await open({ config });
  type(name, typed);
  expect(field(name).closest("label")?.textContent).toContain(hint);
});

// Each row holds a config, what the question must say under it, and the note shown once the agent
// is set to live. The question comes in all three cases, even where the agent would not trade real
// money yet.
it.each<[ConfigPatch, RegExp, RegExp]>([
  [{ accountMode: "live", mcpTradeMode: "live" }, /applies as soon as you save/, /^LIVE: its orders spend/],
  [
    { accountMode: "live", mcpTradeMode: "off" },
    /is not Live right now/,
    /is off right now, so it trades nothing/,
  ],
  [
    { accountMode: "paper", mcpTradeMode: "live" },
    /is in Paper right now/,
    /is in Paper, so it trades paper/,
  ],
])(
  "asks before live but not before paper, and says what follows under %j",
  async (config, question, note) => {
    const onSave = await open({ config });
    // Each use presses Save and so adds a call to onSave; the mode is read from the latest one.
    const savedMode = async () => {
      await click("button", "Save");
      return onSave.mock.lastCall?.[0].mode;
    };
    await click("tab", "Live");
    // The editor has a Cancel button too; the last one in the document is the dialog's. The mode
    // then stays on paper.
    fireEvent.click(screen.getAllByRole("button", { name: "Cancel" }).at(-1) as HTMLElement);
    expect(await savedMode()).toBe("paper");

    await click("tab", "Live");
    expect(screen.getByRole("dialog", { name: "Let Sam trade real money?" }).textContent).toMatch(question);
    await click("button", "Set to live");
    expect(screen.getByText(note)).toBeTruthy();
    // Confirming changes only the form: the single call so far is the earlier save on paper.
    expect(onSave).toHaveBeenCalledOnce();
    expect(await savedMode()).toBe("live");

    // No dialog has to be answered on the way back, so the very next save carries paper.
    await click("tab", "Paper");
    expect(await savedMode()).toBe("paper");
  },
);
