/*
 * Hands out money accounts by name and keeps their records in one saved section. An account is
 * opened on first request and then reused, so everyone who asks for a name shares one object. Its
 * fills go to the listeners, which are shared by all accounts.
 */
import type { Shape } from "../world/shape";
import type { AccountName, Fill, Ledger, LedgerDeps, MoneyAccount } from "./ledger";
import { openMoneyAccount, type StoredAccount } from "./moneyAccount";

const accountShape: Shape = {
  depositedUsd: "number",
  earlierPnlUsd: "number",
  earlierFeesUsd: "number",
  lastFill: "number",
  fills: [
    {
      conditionId: "string",
      side: "string",
      action: "string",
      at: "time",
      size: "number",
      priceCents: "number",
      amountUsd: "number",
      feeUsd: "number",
    },
  ],
};

export function createLedger({ saved, ...deps }: LedgerDeps): Ledger {
  const section = saved.section(
    "money",
    { accounts: {} as Partial<Record<AccountName, StoredAccount>> },
    { accounts: { "*": accountShape } },
  );
  const accounts = new Map<AccountName, MoneyAccount>();
  const listeners: ((account: AccountName, fill: Fill) => void)[] = [];

  return {
    account(name) {
      let account = accounts.get(name);
      if (!account) {
        account = openMoneyAccount(name, {
          ...deps,
          load: () => section.value.accounts[name],
          // Copies the other accounts' records in beside the new one, so that storing one account
          // doesn't leave the others out.
          store: (record) => section.save({ accounts: { ...section.value.accounts, [name]: record } }),
          announce: (fill) => {
            // Reads the list at each fill, so a listener added after an account was opened still
            // hears it.
            for (const listen of listeners) listen(name, fill);
          },
        });
        accounts.set(name, account);
      }
      return account;
    },
    onFill: (listener) => void listeners.push(listener),
  };
}
