import { useEffect, useEffectEvent } from "react";
import type { FlattenPosition } from "#model/engine/terminalOrders";
import type { WalletPosition } from "#model/engine/terminalPortfolio";
import { tavrek } from "#ui/bridge";
import { isPositive } from "#ui/kit/formatters";
import { LoadingNote } from "#ui/kit/LoadingNote";
import { onWake } from "#ui/kit/polling/onWake";
import { formatCount } from "#ui/kit/shortFormatters";
import { ConfirmPanel, type ConfirmPanelProps } from "#ui/kit/spending/ConfirmPanel";
import { usePreview } from "../../usePreview";
import { FlattenOffer } from "./FlattenOffer";

/** A preview takes no terms. */
const EVERYTHING = {};

export interface FlattenConfirmationProps
  extends Pick<ConfirmPanelProps, "isSending" | "returnFocusTo" | "onCancel"> {
  holdings: readonly WalletPosition[];
  /** Gets what was shown, and how many that are: "3 positions". */
  onConfirm: (offered: FlattenPosition[], everything: string) => void;
}

/** No price limits this sale, so its estimate follows the market until it is confirmed. */
export function FlattenConfirmation({ holdings, onConfirm, ...panel }: FlattenConfirmationProps) {
  // An estimate from before the computer slept is nothing to sell by.
  const close = useEffectEvent(panel.onCancel);
  useEffect(() => onWake(() => close()), []);
  const { current, error } = usePreview(EVERYTHING, () => tavrek.terminal.flattenPreview(), {
    isFrozen: panel.isSending,
  });
  // Whoever wants out must not wait for a count that the rows give too.
  const count = current && (current.count ?? current.positions.filter(({ blocked }) => !blocked).length);
  const everything = formatCount(count, "position");
  return (
    <ConfirmPanel
      {...panel}
      isPaper={false}
      danger
      confirmLabel={current ? `Sell ${everything}` : "Sell"}
      sendingLabel="Selling…"
      amountUsd={current?.proceedsUsd}
      canConfirm={current?.ok === true && isPositive(count)}
      onConfirm={() => current && onConfirm(current.positions, everything)}
    >
      {current ? (
        <>
          <p>Sell {everything} at the current best bid?</p>
          <FlattenOffer preview={current} isOutdated={error !== null} holdings={holdings} />
        </>
      ) : (
        <LoadingNote text="Getting the prices…" problem={error} />
      )}
    </ConfirmPanel>
  );
}
