// @vitest-environment happy-dom
import { expect, it, vi } from "vitest";
import type { AccountSnapshot } from "#model/engine/ledger";
import { Store } from "#ui/state/store";
import type { AppSource } from "./appContexts";
import { initialAppData } from "./appStoreValue";
import { repeatWithAccount } from "./repeatWithAccount";

// Starting reads the account at once, which calls `hear(100)`. That word belongs to the read made
// with the question, so it asks nothing.
it("asks again with each word of the account, but not with the one that was read with the question", async () => {
  const hear = (totalUsd: number) =>
    value.set({ ...value.getSnapshot(), account: { totalUsd } as AccountSnapshot });
  const refresh = { account: async () => hear(100) };
  const value = new Store({ ...initialAppData, refresh });
  const ask = vi.fn();
  const stop = repeatWithAccount(value as unknown as AppSource, ask, 4000);
  // Lets the account read finish, so that the next word counts as news.
  await Promise.resolve();
  expect(ask).not.toHaveBeenCalled();
  // A new account object outside such a read asks at once, without waiting for the period.
  hear(101);
  expect(ask).toHaveBeenCalledTimes(1);
  stop();
});
