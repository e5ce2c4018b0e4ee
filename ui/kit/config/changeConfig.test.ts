import { beforeEach, expect, it, vi } from "vitest";
import { type AppConfig, type ConfigPatch, defaultConfig } from "#model/config/appConfig";
import { changeConfig } from "./changeConfig";

/** Stores like the host: at once, with an answer that may come much later. */
class FakeHost {
  stored: AppConfig = defaultConfig;
  engineAnswer: Promise<unknown> = Promise.resolve();

  get = async () => this.stored;
  update = async (patch: ConfigPatch, _builtFrom?: ConfigPatch) => {
    if (patch.copyWallets?.includes("refused")) throw new Error("refused");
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
  host.engineAnswer = new Promise(() => undefined);
  addWallet("a");
  addWallet("b");
  await vi.waitFor(() => expect(host.stored.copyWallets).toEqual(["a", "b"]));
});

it("is made again from what another window has stored meanwhile", async () => {
  host.stored = { ...defaultConfig, copyWallets: ["a", "b"] };
  const { update } = host;
  vi.spyOn(host, "update").mockImplementationOnce(async (_patch, builtFrom) => {
    expect(builtFrom).toEqual({ copyWallets: ["a", "b"] });
    await update({ copyWallets: ["b"] });
    throw new Error("Error invoking remote method 'config:update': Error: [settings_changed] Changed.");
  });
  expect((await addWallet("c")).copyWallets).toEqual(["b", "c"]);
});

it("fails alone when the host refuses", async () => {
  const refused = addWallet("refused");
  const next = addWallet("b");
  await expect(refused).rejects.toThrow("refused");
  expect((await next).copyWallets).toEqual(["b"]);
});
