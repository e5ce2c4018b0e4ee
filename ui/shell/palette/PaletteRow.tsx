/*
 * Draws one result of the palette as an option, with different cells for a screen and for a
 * market. The row holds no state: the owner tells it whether it is selected and hears from it
 * about mouse moves and clicks.
 */
import { ArrowRight } from "lucide-react";
import { useEffect, useRef } from "react";
import type { MarketListing } from "#model/engine/terminalMarkets";
import { ValueCell } from "#ui/kit/figures/ValueCell";
import { formatCents1 } from "#ui/kit/formatters";
import { PriceBar } from "#ui/kit/market/PriceBar";
import { useAppParts } from "../appParts";
import type { PaletteItem } from "./paletteItems";
import type { PaletteTarget } from "./paletteTargets";

export interface PaletteRowProps {
  /**
   * Has to equal the id that the field names as its active descendant.
   */
  id: string;
  item: PaletteItem;
  isSelected: boolean;
  onPoint: () => void;
  onChoose: () => void;
}

export function PaletteRow({ id, item, isSelected, onPoint, onChoose }: PaletteRowProps) {
  const row = useRef<HTMLButtonElement>(null);
  // Follows a selection moved by keys beyond the visible part; a row in full view causes no
  // scrolling.
  useEffect(() => {
    if (isSelected) row.current?.scrollIntoView({ block: "nearest" });
  }, [isSelected]);
  // `tabIndex` -1 keeps Tab from stopping at every row.
  return (
    <button
      ref={row}
      id={id}
      type="button"
      role="option"
      aria-selected={isSelected}
      tabIndex={-1}
      className="tavrek-palette-row"
      onMouseMove={onPoint}
      onClick={onChoose}
    >
      {item.kind === "page" ? <PageCells {...item.target} /> : <MarketCells {...item.market} />}
    </button>
  );
}

/**
 * Looks up the icon by page id; label and hint are the target's own.
 */
function PageCells({ id, label, hint }: PaletteTarget) {
  const { icon: Icon } = useAppParts().pages[id];
  return (
    <>
      <Icon className="tavrek-icon" aria-hidden />
      <b>{label}</b>
      <span className="is-grow">{hint}</span>
      <ArrowRight className="tavrek-icon tavrek-icon-sm" aria-hidden />
    </>
  );
}

function MarketCells({ title, probability }: MarketListing) {
  return (
    <>
      <span className="is-grow">{title}</span>
      <PriceBar v={probability} />
      <ValueCell v={probability} fmt={formatCents1} className="tavrek-num" />
    </>
  );
}
