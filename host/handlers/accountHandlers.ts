/*
 * Answers requests about accounts, fetching the account folders anew on each call instead of
 * keeping them; launching goes through its own function.
 */
import { launchAccount } from "../accounts/launchAccount";
import { accountFolders } from "../accounts/ownAccount";
import type { GroupHandlers } from "./handlerTable";

export const accountHandlers = {
  accounts: {
    current: () => accountFolders().currentName,
    list: () => accountFolders().list(),
    create: (_host, name) => accountFolders().create(name),
    launch: (_host, name) => launchAccount(name),
  },
} satisfies { accounts: GroupHandlers<"accounts"> };
