import { pageStorage } from "#ui/state/pageStorage";

const STORAGE_KEY = "tavrek.withdrawal";

/** The user wants all orders withdrawn, or everything sold: what any window has yet to send is out of date. */
export function noteWithdrawal(): void {
  pageStorage.write(STORAGE_KEY, crypto.randomUUID());
}

/** Differs from before once another was noted, in whichever window. */
export function lastWithdrawal(): string | null {
  return pageStorage.read(STORAGE_KEY);
}
