/*
 * Checks which sentence, if any, tells the user why the AI can't be asked, and which one wins when
 * several reasons hold at once.
 */
import { expect, it } from "vitest";
import type { AiStatus } from "#model/engine/ai";
import { whyAnalysisIsBlocked } from "./AiAnalysisPanel";

/**
 * Nothing blocks this status, so a case below needs to override only the fields that it is about.
 */
const ready: AiStatus = {
  enabled: true,
  provider: "anthropic",
  model: "",
  webSearch: false,
  offline: false,
  models: {},
  keys: { anthropic: { present: true } },
};
/**
 * The label is what makes the message say "No Claude API key"; without capabilities the provider's
 * id would stand there.
 */
const cloud = { label: "Claude", local: false, needsKey: true, catalogue: "", webSearch: false };

it.each<[string, AiStatus | null, string | null]>([
  ["no status yet", null, "Checking…"],
  ["a cloud provider with a key", ready, null],
  [
    "a cloud provider offline, before all else",
    { ...ready, offline: true, enabled: false, keys: {} },
    "Offline mode is on, so nothing is sent to a cloud provider.",
  ],
  [
    "analysis switched off, before a missing key",
    { ...ready, enabled: false, keys: {} },
    "AI analysis is off. Turn it on in Settings → AI analysis.",
  ],
  [
    "a missing key",
    { ...ready, keys: { anthropic: { present: false } }, capabilities: { anthropic: cloud } },
    "No Claude API key is stored. Add one in Settings → AI analysis.",
  ],
  [
    "a cloud provider that needs no key",
    { ...ready, keys: { anthropic: { present: false, needsKey: false } } },
    null,
  ],
  [
    "a local provider offline, of which nothing is known",
    { ...ready, provider: "ollama", offline: true, keys: {} },
    null,
  ],
])("judges %s", (_name, status, reason) => {
  expect(whyAnalysisIsBlocked(status)).toBe(reason);
});

// A problem with fetching the status replaces "Checking…" only while there is no status; one that
// is already there is judged as usual.
it("says why there is no status, instead of checking for ever", () => {
  expect(whyAnalysisIsBlocked(null, "The engine can't do that.")).toBe("The engine can't do that.");
  expect(whyAnalysisIsBlocked(ready, "Timed out.")).toBeNull();
});
