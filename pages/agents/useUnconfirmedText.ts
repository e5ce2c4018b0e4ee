import { useIsConfigUnconfirmed } from "#ui/shell/store/useConfig";

/**
 * Takes the place of what the settings say of the agents' orders, until the engine follows them. Short, so that it moves
 * no field away from under the pointer.
 */
export function useUnconfirmedText(): string | null {
  return useIsConfigUnconfirmed()
    ? "The engine still follows older settings: agents may spend real money unasked."
    : null;
}
