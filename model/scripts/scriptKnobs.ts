const scriptRisks = ["low", "medium", "high"] as const;

export type ScriptRisk = (typeof scriptRisks)[number];

/** Writes the user's choices into the two lines of a preset's code that hold them, if it has them. */
export function setScriptKnobs(code: string, bankrollUsd: number, risk: ScriptRisk): string {
  const bankrollLine = `BANKROLL_USD = ${bankrollUsd.toFixed(1)}   # <- set by the Strategies page`;
  const riskLine = `RISK = "${risk}"        # <- set by the Strategies page (low | medium | high)`;
  return code.replace(/^BANKROLL_USD = .*/m, bankrollLine).replace(/^RISK = .*/m, riskLine);
}

export function readScriptBankroll(code: string): number | null {
  const [, bankrollUsd] = /^BANKROLL_USD = (\d+(?:\.\d+)?)\s*(?:#.*)?$/m.exec(code) ?? [];
  return bankrollUsd === undefined ? null : Number(bankrollUsd);
}

export function readScriptRisk(code: string): ScriptRisk | null {
  const risk = /^RISK = "(low|medium|high)"/m.exec(code)?.[1];
  return scriptRisks.find((known) => known === risk) ?? null;
}
