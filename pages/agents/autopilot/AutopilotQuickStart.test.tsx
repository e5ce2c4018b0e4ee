// @vitest-environment happy-dom

import { act, cleanup, fireEvent, screen } from "@testing-library/react";
import { afterEach, beforeAll, expect, it, vi } from "vitest";
import { defaultAgent } from "#model/agents/agentRecord";
import type { AiProviderId } from "#model/ai/aiProviderId";
import type { ConfigPatch } from "#model/config/appConfig";
import type { AiKeyResult, AiStatus, ProviderCheck } from "#model/engine/ai";
import { setGlassQuality } from "#ui/glass/glassState";
import { button } from "#ui/kit/testing/userActions";
import { defaultBackendInfo } from "#ui/shell/store/appStoreValue";
import type { Answers } from "#ui/shell/testing/fakeBridge";
import { renderInApp } from "#ui/shell/testing/renderInApp";
import { AutopilotQuickStart } from "./AutopilotQuickStart";

beforeAll(() => setGlassQuality("frost"));
// `screen` searches the whole document, so a wizard left over from one test would be found by the
// next.
afterEach(cleanup);

/**
 * The default answer of the engine. Keys are saved for three cloud providers, so a test can go
 * straight to "Test connection", and "large" is the one model with a known price.
 */
const status: AiStatus = {
  enabled: false,
  provider: "anthropic",
  model: "",
  webSearch: false,
  offline: false,
  models: { anthropic: ["large"] },
  keys: { anthropic: true, openrouter: true, gemini: true },
  prices: { large: { inPerMTok: 3, outPerMTok: 15 } },
};
const connected = (provider: AiProviderId): ProviderCheck => ({ ok: true, provider, message: "Fine." });

/**
 * Sets the whole value with a single change event, which serves the text boxes as well as the
 * model list.
 */
const type = (label: RegExp, value: string) =>
  fireEvent.change(screen.getByLabelText(label), { target: { value } });
/**
 * Each click gets its own async act, so the updates and promises it sets off are flushed before
 * the next button is looked up. The next step's button may not exist earlier.
 */
async function press(...names: (string | RegExp)[]) {
  for (const name of names) await act(async () => void fireEvent.click(button(name)));
}

/**
 * The answers under `ai` are merged method by method, so a test that replaces checkProvider alone
 * keeps the default status. `ai` has to come after the spread of the answers, or the unmerged one
 * would win.
 */
function open(config: ConfigPatch = {}, answers: Answers = {}) {
  const ai: Answers["ai"] = {
    status: async () => status,
    checkProvider: async (id) => connected(id),
    ...answers.ai,
  };
  return renderInApp(
    <AutopilotQuickStart onDone={vi.fn()} onSkip={vi.fn()} hasTypedMission={{ current: false }} />,
    {
      config,
      answers: { ...answers, ai },
    },
  );
}
/**
 * Leaves the provider step, tests the connection, then passes the connection, the mission and the
 * limits without changing them.
 */
const goToReview = () => press("Continue", "Test connection", "Continue", "Continue", "Continue");

it("writes every choice in one patch, on paper, and warns before it takes live agents there", async () => {
  const mcpAgents = [defaultAgent(), { ...defaultAgent(), id: "owl", name: "Owl" }];
  // Starts from the riskiest settings, so that both warnings show up and the patch has something
  // to turn off.
  const live = { accountMode: "live", mcpTradeMode: "live", mcpAllowLiveSwitches: true } as const;
  const { patches } = await open({ ...live, mcpAgents, aiModel: "old" });
  await press("Continue", "Test connection", "Continue");
  // Spaces alone don't count as a mission. The text typed next has spaces around it, and the patch
  // below expects them to be gone.
  type(/The mission/, "  ");
  expect(button("Continue").disabled).toBe(true);
  type(/The mission/, " Read the rules. ");
  await press("Continue", /^Heavy/, "Continue");
  type(/Run as agent/, "owl");

  // For scale, 3 million tokens cost $9 at the input price of $3 and $45 at the output price of
  // $15, so $12.60 supposes mostly input.
  for (const text of [
    "Claude · large",
    "Your own",
    /\$12\.60 a day on large/,
    "Agent trading is LIVE right now.",
    "Agents have whole-account powers.",
  ]) {
    screen.getByText(text);
  }
  // Nothing may be written while the user is still going through the steps.
  expect(patches).toEqual([]);
  const turnOn = button("Turn on Autopilot (paper)");
  // Both clicks fall into one act, before the button is drawn again as busy. The single patch
  // expected below shows that the second click has to be ignored by more than the disabled state.
  await act(async () => {
    turnOn.click();
    turnOn.click();
  });
  screen.getByText("Autopilot is on");
  // Compares the whole list, so a second patch or an additional setting would fail as well.
  expect(patches).toEqual([
    {
      aiProvider: "anthropic",
      aiModel: "",
      autopilotMission: "Read the rules.",
      autopilotIntervalMin: 60,
      autopilotMaxRunsPerDay: 12,
      autopilotDailyTokenBudget: 3_000_000,
      autopilotMaxSteps: 20,
      mcpTradeMode: "paper",
      autopilotEnabled: true,
      autopilotAgentId: "owl",
      mcpAllowLiveSwitches: false,
    },
  ]);
});

// No provider or agent is picked on the way, so the values in the patch can come only from the
// configuration.
it("starts from the configured provider and agent, also when the configuration arrives late", async () => {
  const { patches } = await open({ aiProvider: "gemini", autopilotAgentId: "owl" });
  await goToReview();
  await press("Turn on Autopilot (paper)");
  expect(patches).toMatchObject([{ aiProvider: "gemini", autopilotAgentId: "owl" }]);
});

it("keeps the mission and the limits that the user has set, unless another choice is made", async () => {
  const own = { autopilotMission: "Watch the weather.", autopilotIntervalMin: 100 };
  const { patches } = await open(own);
  // Heavy is chosen and then left again. It would have written an interval of 60, as the first
  // test shows, so the 100 in the patch proves that the user's own limits came back.
  await press("Continue", "Test connection", "Continue", "Continue", /^Heavy/, /^Your own/, "Continue");
  await press("Turn on Autopilot (paper)");
  expect(patches).toMatchObject([{ ...own, autopilotMaxRunsPerDay: 12 }]);
});

it("doesn't call Autopilot on, or on paper, before the engine has taken the settings", async () => {
  // The engine runs but reports that it could not take the configuration, which differs from an
  // update that is refused.
  const info = { ...defaultBackendInfo, status: "running", configError: "Locked." } as const;
  const { host } = await open({ mcpTradeMode: "live" }, { backend: { info: async () => info } });
  await goToReview();
  await press("Turn on Autopilot (paper)");
  screen.getByText("Autopilot is not on yet");
  expect(button("Run now").disabled).toBe(true);
  // The same screen has to follow the engine's next report by itself, without another press.
  act(() => host.push("backend", "onInfo", { ...info, configError: undefined }));
  screen.getByText("Switched on, paper mode.");
});

it("stays on the review when the configuration is refused", async () => {
  // Here the write itself fails, so the wizard must not move on to its last screen.
  await open({}, { config: { update: () => Promise.reject(new Error("The disk is full.")) } });
  await goToReview();
  await press("Turn on Autopilot (paper)");
  expect(screen.getByRole("alert").textContent).toContain("The disk is full.");
  // The button is free again, so the user can retry without going back through the steps.
  expect(button("Turn on Autopilot (paper)").disabled).toBe(false);
});

// Each pattern picks the provider's button and also names the test. Claude is the case with a
// priced model: its $1.26 is a tenth of the $12.60 that Heavy shows for the same one.
it.each([
  [/^Claude/, /At most about \$1\.26 a day on large/],
  [/^OpenRouter/, /OpenRouter reports what each run really cost/],
  [/^Gemini/, /Cost depends on your provider's pricing/],
])("tells what %s costs", async (provider, note) => {
  await open();
  await press(provider);
  await goToReview();
  screen.getByText(note);
});

it("checks a local provider once by itself, and a cloud provider only when asked", async () => {
  const checkProvider = vi.fn(() => Promise.reject(new Error("Nothing listens.")));
  await open({}, { ai: { checkProvider } });
  // Passes through the connection step of the preselected cloud provider without testing, then
  // goes back and picks the local one.
  await press("Continue", "Back", /^Ollama/, "Continue");
  screen.getByText("Ollama isn't ready yet.");
  expect(button("Continue").disabled).toBe(true);
  // The single call proves two things: opening the cloud provider's step checked nothing, and the
  // failed local check was not repeated.
  expect(checkProvider.mock.calls).toEqual([["ollama"]]);
});

it("drops the answer of a check for a provider that is no longer chosen", async () => {
  // Holds the resolve function of each open check, so the test decides when each provider answers.
  const answers = new Map<AiProviderId, (check: ProviderCheck) => void>();
  await open({}, { ai: { checkProvider: (id) => new Promise((resolve) => answers.set(id, resolve)) } });
  await press("Continue", "Test connection", "Back", /^Ollama/, "Continue");

  // The late answer is a success for the provider left behind. It must neither announce a
  // connection nor unlock the step, which still waits for the other provider.
  await act(async () => answers.get("anthropic")?.(connected("anthropic")));
  expect(screen.queryByText(/is connected/)).toBeNull();
  screen.getByText(/^Checking…/);
  expect(button("Continue").disabled).toBe(true);

  await act(async () => answers.get("ollama")?.(connected("ollama")));
  expect(button("Continue").disabled).toBe(false);
});

it("keeps the key box open until a key is both accepted and working", async () => {
  // Read anew by each status call, so a key stored by setKey appears the next time the status is
  // asked for.
  let keys = {};
  const setKey = vi.fn(async (_: AiProviderId, key: string): Promise<AiKeyResult> => {
    // "revoked" is stored like a working key and fails only in the check below, which keeps
    // "accepted" and "working" apart.
    if (key !== "malformed") keys = { anthropic: { present: true } };
    return { ok: key !== "malformed", message: "" };
  });
  // Goes by the last key passed to setKey and needs exactly "good". Since the test types it with
  // spaces around it, this passes only if the wizard trims the key first.
  const checkProvider = async (id: AiProviderId) => ({
    ...connected(id),
    ok: setKey.mock.lastCall?.[1] === "good",
  });
  await open({}, { ai: { setKey, checkProvider, status: async () => ({ ...status, keys }) } });
  const save = async (key: string) => {
    type(/Claude API key/, key);
    await press("Save & test");
  };
  await press("Continue");

  await save("malformed");
  screen.getByText("The key was not accepted.");
  // A refused key must not stay behind in the page's markup, for instance as part of the message.
  expect(document.body.innerHTML).not.toContain("malformed");
  await save("revoked");
  // This key was stored but didn't work: the box is emptied, yet it stays open for another try.
  expect(screen.getByLabelText<HTMLInputElement>(/Claude API key/).value).toBe("");
  expect(button("Continue").disabled).toBe(true);
  await save(" good ");
  screen.getByText(/A Claude key is already saved/);
  expect(button("Continue").disabled).toBe(false);
});

it("offers sixty models, none without tools, and forgets the choice with the provider", async () => {
  // 72 models in all, more than the list will show.
  const models = ["large", "mute", ...Array.from({ length: 70 }, (_, index) => `model-${index}`)];
  const checkProvider = async (id: AiProviderId) => ({
    ...connected(id),
    models,
    modelInfo: [{ id: "mute", tools: false }],
  });
  const { patches } = await open({}, { ai: { checkProvider } });
  await press("Continue", "Test connection");
  const options = screen.getAllByRole<HTMLOptionElement>("option");
  // Sixty models and the recommended entry on top.
  expect(options).toHaveLength(61);
  // A model known to lack tools is still listed, but can't be selected. "large" has no entry in
  // modelInfo and stays available, so missing information doesn't rule a model out.
  expect(options.slice(0, 3).map(({ textContent, disabled }) => [textContent, disabled])).toEqual([
    ["Recommended: large", false],
    ["large · $3/$15 per M tokens", false],
    ["mute (cannot use tools)", true],
  ]);

  // Picks a model under the first provider, then changes the provider. The patch must not carry
  // "model-3" over to Gemini.
  type(/^Model/, "model-3");
  await press("Back", /^Gemini/);
  await goToReview();
  await press("Turn on Autopilot (paper)");
  expect(patches).toMatchObject([{ aiProvider: "gemini", aiModel: "" }]);
});
