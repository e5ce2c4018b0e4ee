import { expect, it } from "vitest";
import type { AiStatus } from "../engine/ai";
import { providerHasKey, providerModels } from "./aiProviders";
import { estimateAutopilotCost } from "./estimateAutopilotCost";

/** Engines differ in what they send. */
const statusWith = (models: unknown, keys: unknown) => ({ models, keys }) as AiStatus;

it.each([
  ["llama3.1:8b", ["llama3.1:8b"]],
  [
    ["a", "", 7, "b"],
    ["a", "b"],
  ],
  ["", []],
  [undefined, []],
])("reads the models %j", (listed, models) => {
  expect(providerModels(statusWith({ ollama: listed }, {}), "ollama")).toEqual(models);
});

it.each([
  [true, true],
  [{ present: true }, true],
  [{ present: "true" }, false],
  [null, false],
])("the key %j is saved: %s", (key, isSaved) => {
  expect(providerHasKey(statusWith({}, { openai: key }), "openai")).toBe(isSaved);
});

it.each([
  [300_000, 3, 15, 1.26],
  [1_000_000, 1, 5, 1.4],
  [5_000, 1, 1, 0.01],
  [0, 3, 15, null],
  [Number.NaN, 3, 15, null],
])("%d tokens at $%d in and $%d out cost %s", (tokens, inPerMTok, outPerMTok, usd) => {
  expect(estimateAutopilotCost(tokens, { inPerMTok, outPerMTok })).toBe(usd);
});
