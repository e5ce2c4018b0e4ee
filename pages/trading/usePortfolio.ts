/*
 * Reads the wallet's or the paper portfolio every 12 seconds; the account's name picks the reader
 * and is part of the request's key.
 */
import type { PaperPortfolio, WalletPortfolio } from "#model/engine/terminalPortfolio";
import { tavrek } from "#ui/bridge";
import { type EngineData, useEngineData } from "#ui/shell/store/useEngineData";

interface Portfolios {
  wallet: WalletPortfolio;
  paper: PaperPortfolio;
}

const REFRESH_MS = 12_000;

/**
 * The mapped type ties each account to its own answer, so the return type of usePortfolio follows
 * from the name passed.
 */
const readers: { [Account in keyof Portfolios]: () => Promise<Portfolios[Account]> } = {
  wallet: () => tavrek.terminal.portfolio(),
  paper: () => tavrek.terminal.paperPortfolio(),
};

/** What the user holds in the wallet, or on paper. */
export function usePortfolio<Account extends keyof Portfolios>(
  account: Account,
  isEnabled = true,
): EngineData<Portfolios[Account]> {
  const options = { everyMs: REFRESH_MS, followsAccount: true, isEnabled };
  return useEngineData(["portfolio", account], readers[account], options);
}
