export const DEFAULT_ACCOUNT_NAME = "Default";

const ACCOUNT_SWITCH = "--account";
const ACCOUNT_NAME_MAX = 40;

/** Windows takes these for devices. They are refused everywhere, since data folders move between computers. */
const WINDOWS_DEVICE_NAME = /^(con|prn|aux|nul|com\d|lpt\d)$/i;

/** The name as it may stand for a folder; empty when nothing of it is left. */
export function sanitizeAccountName(text: unknown): string {
  return (
    String(text ?? "")
      .replace(/[^A-Za-z0-9 _-]/g, "")
      .replace(/ +/g, " ")
      .trim()
      .slice(0, ACCOUNT_NAME_MAX)
      // A trailing space would be trimmed at the next start, which would then open another account.
      .trimEnd()
  );
}

export function isDefaultAccountName(name: string): boolean {
  return name.toLowerCase() === DEFAULT_ACCOUNT_NAME.toLowerCase();
}

/** Throws for a name that no folder may have. */
export function assertUsableAccountName(name: string): void {
  if (WINDOWS_DEVICE_NAME.test(name)) throw new Error(`"${name}" is reserved.`);
}

/** The account that a process was started for; empty for the default account. */
export function accountNameFromArgs(args: readonly string[]): string {
  const joined = args.find((arg) => arg.startsWith(`${ACCOUNT_SWITCH}=`));
  const switchIndex = args.indexOf(ACCOUNT_SWITCH);
  const nextArg = switchIndex < 0 ? undefined : args[switchIndex + 1];
  const name = sanitizeAccountName(joined?.slice(ACCOUNT_SWITCH.length + 1) ?? nextArg);
  return isDefaultAccountName(name) ? "" : name;
}

/**
 * The arguments that start the application for an account. Switch and name are one argument, so that no
 * name can be taken for another switch.
 */
export function accountArgs(name: unknown): string[] {
  const cleaned = sanitizeAccountName(name);
  assertUsableAccountName(cleaned);
  return cleaned && !isDefaultAccountName(cleaned) ? [`${ACCOUNT_SWITCH}=${cleaned}`] : [];
}
