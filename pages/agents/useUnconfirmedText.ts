import { useIsConfigUnconfirmed } from "#ui/shell/store/useConfig";

/** Takes the place of what the settings say of the agents' orders, until the engine follows them. */
export function useUnconfirmedText(): string | null {
  return useIsConfigUnconfirmed()
    ? "The engine has yet to take the newest settings: agents go on by the ones before, which may mean real money and no approvals."
    : null;
}
