/*
 * Checks how changeConfig orders its writes, against a fake host stubbed as window.tavrek.config.
 * Each test gets a fresh host, but the queue in changeConfig is module state and carries on from
 * one test to the next.
 */
import { beforeEach, expect, it, vi } from "vitest";
import { type AppConfig, type ConfigPatch, defaultConfig } from "#model/config/appConfig";
import { changeConfig } from "./changeConfig";

/** Stores like the host: at once, with an answer that may come much later. */
class FakeHost {
  stored: AppConfig = defaultConfig;
  engineAnswer: Promise<unknown> = Promise.resolve();

  get = async () => this.stored;
  update = async (patch: ConfigPatch) => {
    if (patch.copyWallets?.includes("refused")) throw new Error("refused");
    // Stored before the wait below, so the next get sees this change even if the engine never
    // answers.
    this.stored = { ...this.stored, ...patch };
    await this.engineAnswer;
    return this.stored;
  };
}

let host: FakeHost;

beforeEach(() => {
  host = new FakeHost();
  vi.stubGlobal("window", { tavrek: { config: host } });
});

const addWallet = (wallet: string) =>
  changeConfig((newest) => ({ copyWallets: [...newest.copyWallets, wallet] }));

it("keeps both of two quick changes to one list", async () => {
  await Promise.all([addWallet("a"), addWallet("b")]);
  expect(host.stored.copyWallets).toEqual(["a", "b"]);
});

it("doesn't hold a change up while the engine is slow to take the last one", async () => {
  // Never settles, so neither change below gets its reply; awaiting one would hang the test.
  host.engineAnswer = new Promise(() => undefined);
  addWallet("a");
  addWallet("b");
  await vi.waitFor(() => expect(host.stored.copyWallets).toEqual(["a", "b"]));
});

it("fails alone when the host refuses", async () => {
  const refused = addWallet("refused");
  const next = addWallet("b");
  await expect(refused).rejects.toThrow("refused");
  expect((await next).copyWallets).toEqual(["b"]);
});
