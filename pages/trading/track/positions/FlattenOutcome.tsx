/*
 * Renders the reply to a sale of the whole wallet as a notice the user can dismiss: the overall
 * message, then a line for each sale with its own verdict. The notice takes its tone from the
 * overall `ok` and each line from its own sale's `ok`, so a warning can still list sales that went
 * through.
 */
import type { FlattenResult } from "#model/engine/terminalOrders";
import type { WalletPosition } from "#model/engine/terminalPortfolio";
import { formatContracts } from "#ui/kit/formatters";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { nameHolding } from "./nameHolding";

export interface FlattenOutcomeProps {
  result: FlattenResult;
  /**
   * Must be the holdings from before the sale: a sold position may be gone from the wallet, and
   * without a match the line shows a shortened market id.
   */
  holdings: readonly WalletPosition[];
  onDismiss: () => void;
}

export function FlattenOutcome({ result, holdings, onDismiss }: FlattenOutcomeProps) {
  return (
    <NoticeBox tone={result.ok ? "info" : "warn"}>
      {result.message}
      <ul>
        {result.results.map((sale) => (
          <li key={`${sale.conditionId} ${sale.side}`}>
            <span className={sale.ok ? "tavrek-win" : "tavrek-warn"}>{sale.ok ? "sold" : "not sold"}</span>{" "}
            {nameHolding(sale, holdings)} {sale.side.toUpperCase()} {formatContracts(sale.size)} —{" "}
            {sale.message}
          </li>
        ))}
      </ul>
      <button type="button" className="tavrek-link" onClick={onDismiss}>
        Dismiss
      </button>
    </NoticeBox>
  );
}
