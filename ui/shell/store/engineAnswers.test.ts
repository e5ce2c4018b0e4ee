/*
 * Checks that a late answer to an earlier request can't replace the answer to a later one.
 */
import { expect, it } from "vitest";
import { Store } from "#ui/state/store";
import { type AppStoreValue, defaultBackendInfo, initialAppData } from "./appStoreValue";
import { EngineAnswers } from "./engineAnswers";

it("keeps what was asked for last, in whatever order the engine answers", async () => {
  // `EngineAnswers` keeps an answer only if an engine runs when it arrives.
  const backend = { ...defaultBackendInfo, status: "running" as const };
  const answers = new EngineAnswers(new Store({ ...initialAppData, backend } as AppStoreValue));
  let answerFirst = (_: string) => {};
  const first = answers.ask("stops", () => new Promise<string>((resolve) => (answerFirst = resolve)));
  await answers.ask("stops", async () => "armed");
  // This answer has order 1, and "armed" with order 2 is already stored.
  answerFirst("disarmed");
  await first;
  expect(answers.find("stops")?.data).toBe("armed");
});
