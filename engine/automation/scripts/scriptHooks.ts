interface ScriptHook {
  name: string;
  /** Any hook may also take `state`, after these. */
  params: string[];
  /** When the engine calls it */
  purpose: string;
  /** Left out for hooks that only listen: a script of nothing else would never act. */
  answer?: string;
}

export const scriptHooks: ScriptHook[] = [
  {
    name: "decide",
    params: ["ctx"],
    purpose: "for each coin's running 15-minute Up/Down window, every few seconds",
    answer: 'None, or {"side": "up" or "down", "price": "ask" or cents, "contracts": 5, "reason": "why"}',
  },
  {
    name: "decide_market",
    params: ["market"],
    purpose: "for each of the busiest general markets",
    answer: 'None, or {"side": "yes" or "no", "price": "ask" or cents, "contracts": 5, "reason": "why"}',
  },
  {
    name: "manage",
    params: ["position", "ctx"],
    purpose: "for each open position of this script, for armed scripts only",
    answer: 'None to hold, or {"action": "sell", "reason": "why"}',
  },
  {
    name: "decide_signal",
    params: ["signal"],
    purpose: "for each whale or momentum signal",
    answer: "True to buy its side, else False",
  },
  {
    name: "supervise",
    params: ["app"],
    purpose: "once a minute, for armed scripts only",
    answer:
      "None, or a dict of settings to change; it switches the crypto engine and copy trading on and off, the other engines only off",
  },
  {
    name: "on_start",
    params: [],
    purpose: "once when the script starts",
  },
  {
    name: "on_fill",
    params: ["position"],
    purpose: "after an entry was filled, in shadow too",
  },
  {
    name: "on_settle",
    params: ["position"],
    purpose: "after a position was sold or settled",
  },
];

/** As an author writes it. Listening is of use mostly for what the other hooks then find in `state`. */
export function describeSignature({ name, params, answer }: ScriptHook): string {
  return `${name}(${[...params, ...(answer ? [] : ["state"])].join(", ")})`;
}
