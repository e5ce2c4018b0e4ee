/** Stops and disarmings of scripts that the engine has yet to answer. */
let underWay = 0;

export async function trackScriptStop<Reply>(send: () => Promise<Reply>): Promise<Reply> {
  underWay += 1;
  try {
    return await send();
  } finally {
    underWay -= 1;
  }
}

/** What a script asks for may come from one that its user has just stopped. */
export function isScriptStopUnderWay(): boolean {
  return underWay > 0;
}
