/** The host refuses a request that goes by what a script no longer is. */
export const SCRIPT_CHANGED_TEXT = "Nothing was done: this script was changed meanwhile.";
