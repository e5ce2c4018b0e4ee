const TRADING = /\b(buy|sell|trade|trading|place_order)\b/i;
const FORBIDDEN =
  /\b(no|never|not|don['’]t)( \w+){0,2} (buy|buying|trades?|trading|orders?)\b|\bopen (nothing|no)\b/i;

/** Whether a mission asks for trades. An empty one does; one that rules them out is taken at its word. */
export function mayTrade(mission: string): boolean {
  return mission.trim() === "" || (TRADING.test(mission) && !FORBIDDEN.test(mission));
}
