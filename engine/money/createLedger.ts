import type { AccountName, Fill, Ledger, LedgerNeeds, MoneyAccount } from "./ledger";
import { openMoneyAccount, type StoredAccount } from "./moneyAccount";

export function createLedger({ saved, ...needs }: LedgerNeeds): Ledger {
  const section = saved.section("money", { accounts: {} as Partial<Record<AccountName, StoredAccount>> });
  const accounts = new Map<AccountName, MoneyAccount>();
  const listeners: ((account: AccountName, fill: Fill) => void)[] = [];

  return {
    account(name) {
      let account = accounts.get(name);
      if (!account) {
        account = openMoneyAccount(name, {
          ...needs,
          load: () => section.value.accounts[name],
          store: (record) => section.save({ accounts: { ...section.value.accounts, [name]: record } }),
          announce: (fill) => {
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
