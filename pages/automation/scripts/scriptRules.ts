import { cryptoCoins } from "#model/config/cryptoCoins";
import type { ScriptValidation } from "#model/engine/scripts";
import type { ResultEnvelope } from "#model/results/resultEnvelope";
import { toggleItem } from "#model/values/toggleItem";
import type { LintMarker } from "./editor/ScriptEditor";

const LINE_PREFIX = /^line (\d+):\s*/;
/** An AI may show a command or some data before the script. */
const fencedBlocks = [/```py(?:thon3?)?\b\s*([\s\S]*?)```/i, /```\s*([\s\S]*?)```/];

export function toLintMarkers({
  errors,
  warnings,
}: Pick<ScriptValidation, "errors" | "warnings">): LintMarker[] {
  const toMarker = (text: string, severity: LintMarker["severity"]) => ({
    line: Number(LINE_PREFIX.exec(text)?.[1] ?? 0),
    message: text.replace(LINE_PREFIX, ""),
    severity,
  });
  return [
    ...errors.map((text) => toMarker(text, "error")),
    ...warnings.map((text) => toMarker(text, "warning")),
  ];
}

/** The first block of Python in an AI's reply, else its first block, or all of it where it has none. */
export function extractCode(reply: string): string {
  const [code = reply] = fencedBlocks.flatMap((block) => block.exec(reply)?.[1] ?? []);
  return code.trim();
}

/** A script's coins after a click on one. Null stands for all, and also takes the place of none. */
export function toggleCoin(assets: readonly string[] | null, coin: string): string[] | null {
  const coins = toggleItem<string>(assets ?? cryptoCoins, coin);
  return coins.length === 0 || cryptoCoins.every((each) => coins.includes(each)) ? null : coins;
}

/** Null when the user chose no file; throws what else went wrong with it. */
export function chosenFile(file: ResultEnvelope<string>, failure: string) {
  if (file.ok) return file;
  if (file.message !== "canceled") throw new Error(file.message || failure);
  return null;
}
