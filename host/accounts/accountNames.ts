export const DEFAULT_ACCOUNT_NAME = "Default";

const ACCOUNT_SWITCH = "--account";
const ACCOUNT_NAME_MAX = 40;

/** The name as it may stand for a folder; empty when nothing of it is left. */
export function sanitizeAccountName(text: unknown): string {
  return (
    String(text ?? "")
      .replace(/[^A-Za-z0-9 _-]/g, "")
      .replace(/ +/g, " ")
      .trim()
      .slice(0, ACCOUNT_NAME_MAX)
      // A cut between two words leaves a blank, without which the account would be another one at its start.
      .trimEnd()
  );
}

export function isDefaultAccountName(name: string): boolean {
  return name.toLowerCase() === DEFAULT_ACCOUNT_NAME.toLowerCase();
}

/** The account that a process was started for; empty for the default account. */
export function accountNameFromArgs(args: readonly string[]): string {
  const joined = args.find((arg) => arg.startsWith(`${ACCOUNT_SWITCH}=`));
  const switchIndex = args.indexOf(ACCOUNT_SWITCH);
  const follower = switchIndex < 0 ? undefined : args[switchIndex + 1];
  const name = sanitizeAccountName(joined?.slice(ACCOUNT_SWITCH.length + 1) ?? follower);
  return isDefaultAccountName(name) ? "" : name;
}

/**
 * The arguments that start the application for an account. Switch and name are one argument, so that no
 * name can be taken for another switch.
 */
export function accountArgs(name: unknown): string[] {
  const cleaned = sanitizeAccountName(name);
  return cleaned && !isDefaultAccountName(cleaned) ? [`${ACCOUNT_SWITCH}=${cleaned}`] : [];
}
