// @vitest-environment happy-dom

import { act, cleanup, fireEvent, screen, within } from "@testing-library/react";
import { afterEach, beforeAll, describe, expect, it, vi } from "vitest";
import type { ConfigPatch } from "#model/config/appConfig";
import type { AiStatus, ProviderCheck } from "#model/engine/ai";
import { setGlassQuality } from "#ui/glass/glassState";
import { button } from "#ui/kit/testing/userActions";
import type { Answers } from "#ui/shell/testing/fakeBridge";
import { renderInApp } from "#ui/shell/testing/renderInApp";
import { SettingsPage } from "./SettingsPage";

beforeAll(() => setGlassQuality("frost"));
afterEach(cleanup);

const status: AiStatus = {
  enabled: true,
  provider: "anthropic",
  model: "",
  webSearch: false,
  offline: false,
  models: { anthropic: ["large", "small"] },
  keys: { openai: true },
  capabilities: {
    anthropic: { label: "Claude", local: false, needsKey: true, catalogue: "curated", webSearch: true },
    ollama: { label: "Ollama", local: true, needsKey: false, catalogue: "open", webSearch: false },
  },
};

const open = (config: ConfigPatch, answers: Answers = {}) =>
  renderInApp(<SettingsPage title="Settings" onNav={() => undefined} />, {
    config,
    answers: {
      ...answers,
      paper: { status: async () => null, ...answers.paper },
      ai: { status: async () => status, ...answers.ai },
    },
  });
const click = (element: HTMLElement) => act(async () => void fireEvent.click(element));
const confirm = (name: string) => click(within(screen.getByRole("dialog")).getByRole("button", { name }));
const field = (name: string) => screen.getByLabelText<HTMLInputElement>(name, { selector: "input" });

async function enter(name: string, value: string) {
  fireEvent.focus(field(name));
  fireEvent.change(field(name), { target: { value } });
  await act(async () => void fireEvent.blur(field(name)));
}

describe("the account", () => {
  it("changes its mode only through the checklist or the confirmation", async () => {
    const { patches } = await open({ accountMode: "live" });
    await click(button("Live"));
    expect(screen.queryByRole("dialog")).toBeNull();
    await click(button("Paper"));
    expect(patches).toEqual([]);
    await confirm("Switch to Paper");
    await click(button("Go live…"));
    screen.getByText("Go live — trade real money");
    expect(patches).toEqual([{ accountMode: "paper" }]);
  });

  it("names the balance that a reset leads to, also one stored after the question", async () => {
    await open({});
    await click(button("Reset paper"));
    await enter("Paper starting balance", "777");
    screen.getByText(/paper cash goes back to \$777/);
  });

  it("reads the paper line again after a new balance, a reset and a reset of all data", async () => {
    let cashUsd = 10;
    const reset = vi.fn(async () => ({ ok: false as const, message: "The book is locked." }));
    const paperStatus = async () => (cashUsd ? { cashUsd, equityUsd: 12, openPositions: 2 } : null);
    const { host, patches } = await open({}, { paper: { status: paperStatus, reset } });
    screen.getByText("Paper cash $10.00 · equity $12.00 · 2 open");

    cashUsd = 20;
    await enter("Paper starting balance", "0");
    expect(patches).toEqual([{ terminalPaperBankrollUsd: 1 }]);
    screen.getByText(/^Paper cash \$20/);

    cashUsd = 0;
    await click(button("Reset paper"));
    screen.getByText(/paper cash goes back to \$1\.00\./);
    expect(reset).not.toHaveBeenCalled();
    await confirm("Reset paper");
    screen.getByText("The book is locked.");
    screen.getByText(/can’t report the paper account/);

    cashUsd = 30;
    await act(async () => host.push("app", "onDataReset", {}));
    screen.getByText(/^Paper cash \$30/);
  });
});

describe("the AI provider", () => {
  it("checks only a local one unasked, and carries no model, key or late answer over to another", async () => {
    let answer: (check: ProviderCheck) => void;
    const checkProvider = vi.fn(() => new Promise<ProviderCheck>((resolve) => (answer = resolve)));
    const { patches } = await open({ aiModel: "small", aiWebSearch: true }, { ai: { checkProvider } });
    await click(button("Claude"));
    expect(button("Test connection").disabled).toBe(true);
    await enter("Claude API key", "sk-ant-secret");

    await click(button(/^OpenAI/));
    expect(patches).toEqual([{ aiProvider: "openai", aiModel: "" }]);
    expect(field("OpenAI API key").value).toBe("");

    await click(button(/Ollama/));
    screen.getByRole("switch", { name: "Let the model search the web", checked: false });
    await click(button(/^OpenAI/));
    await act(async () => answer({ ok: true, provider: "ollama", message: "Up.", models: ["tiny"] }));
    expect(checkProvider.mock.calls).toEqual([["ollama"]]);
    expect(screen.queryByText("Up.")).toBeNull();
    expect(field("Model").placeholder).toBe("default: —");
    expect(button("Test connection").disabled).toBe(false);
  });

  it("warns of a model without tools, and stores a typed model only when it differs", async () => {
    const checkProvider = async (): Promise<ProviderCheck> => ({
      ok: true,
      provider: "ollama",
      message: "Up.",
      tools: false,
    });
    const { patches } = await open({ aiProvider: "ollama", aiModel: "tiny" }, { ai: { checkProvider } });
    screen.getByText(/^Up\. This model cannot call tools/);
    await enter("Model", " tiny ");
    await enter("Model", " big ");
    expect(patches).toEqual([{ aiModel: "big" }]);
  });

  it.each([
    ["", ["(provider default)", "large", "small"]],
    ["retired", ["retired", "large", "small"]],
    ["small", ["large", "small"]],
  ])("lists the ranked models around the stored one, %j", async (aiModel, entries) => {
    await open({ aiModel });
    expect(screen.getAllByRole("option").map(({ textContent }) => textContent)).toEqual(entries);
  });

  it("keeps a refused key in its field", async () => {
    await open({}, { ai: { setKey: async () => ({ ok: false, message: "" }) } });
    await enter("Claude API key", "sk-ant-typo");
    await act(async () => void fireEvent.submit(field("Claude API key")));
    screen.getByText("The key was not saved.");
    expect(field("Claude API key").value).toBe("sk-ant-typo");
  });
});
