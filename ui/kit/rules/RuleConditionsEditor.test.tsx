// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen, waitFor } from "@testing-library/react";
import { useState } from "react";
import { afterEach, beforeEach, expect, it } from "vitest";
import { type AppConfig, type ConfigPatch, defaultConfig } from "#model/config/appConfig";
import { ToastProvider } from "../toasts/ToastProvider";
import { RuleConditionsEditor } from "./RuleConditionsEditor";

let stored: AppConfig;
let isRefusing: boolean;
/**
 * Page sets this to its state setter at each render. Calling it stands for the host's news of a
 * change; until then the editor keeps its old `config` prop, however much `stored` has moved on.
 */
let pushConfig: (config: AppConfig) => void;

const host = {
  get: async () => stored,
  // Throws before it touches `stored`, so a refused patch leaves no trace. A success builds a new
  // object, which React sees as a new state when it is pushed.
  update: async (patch: ConfigPatch) => {
    if (isRefusing) throw new Error("The disk is full");
    stored = { ...stored, ...patch };
    return stored;
  },
};

function Page() {
  const [config, setConfig] = useState(stored);
  pushConfig = setConfig;
  return (
    <RuleConditionsEditor
      config={config}
      fields={[
        { key: "confidence", label: "Confidence", dflt: 60 },
        { key: "edge", label: "Edge", dflt: 5 },
      ]}
      useRulesKey="useRules"
      rulesKey="rules"
      label="Custom rules"
    />
  );
}

beforeEach(() => {
  stored = { ...defaultConfig, useRules: true, rules: [{ field: "confidence", op: ">=", value: 60 }] };
  isRefusing = false;
  Object.assign(window, { tavrek: { config: host } });
  render(<Page />, { wrapper: ToastProvider });
});
afterEach(cleanup);

const choose = (label: string, value: string) =>
  fireEvent.change(screen.getByLabelText(label), { target: { value } });

// Nothing is pushed between the steps, so both edits start from a row drawn as confidence >= 60.
// The second one sends only `op`, which is merged into the stored row that already has the field
// edge. Sending the whole drawn row would bring confidence back.
it("keeps changes that follow each other before the page hears of the first", async () => {
  choose("Signal", "edge");
  choose("Comparison", "<");
  fireEvent.click(screen.getByText("+ Add condition"));
  await waitFor(() =>
    expect(stored.rules).toEqual([
      { field: "edge", op: "<", value: 60 },
      { field: "confidence", op: ">=", value: 60 },
    ]),
  );
});

it("removes one condition for a double click", async () => {
  fireEvent.click(screen.getByText("+ Add condition"));
  await waitFor(() => expect(stored.rules).toHaveLength(2));
  act(() => pushConfig(stored));
  // `detail` is the browser's click count, 2 for the second half of a double click. Both rows hold
  // confidence >= 60, so a second removal would match the row that is left and empty the list.
  const removeFirst = (detail: number) =>
    act(async () => {
      fireEvent.click(screen.getAllByLabelText("Remove condition")[0] as HTMLElement, { detail });
      pushConfig(stored);
    });
  await removeFirst(1);
  await removeFirst(2);
  expect(stored.rules).toHaveLength(1);
});

it("warns that a rule set without conditions never trades", async () => {
  fireEvent.click(screen.getByTitle("Remove condition"));
  await waitFor(() => expect(stored.rules).toEqual([]));
  // The warning is drawn from the `config` prop, so the page must first hear of the empty list.
  act(() => pushConfig(stored));
  expect(screen.getByText(/an empty rule-set never trades/)).toBeTruthy();
});

it("shows the stored value again when the host refuses, and says why", async () => {
  isRefusing = true;
  const value = screen.getByLabelText<HTMLInputElement>("Value");
  value.focus();
  fireEvent.change(value, { target: { value: "99" } });
  act(() => value.blur());
  expect(await screen.findByText("The disk is full")).toBeTruthy();
  // No new config was pushed: the 60 comes from the prop that the editor had all along.
  expect(value.value).toBe("60");
});
