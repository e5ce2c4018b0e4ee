/*
 * Shows a dialog with one field whose text filters the screens at once and searches the markets
 * through `useMarketSearch`. Both end up in one list of items, and `selected` is an index into it
 * that keys and mouse share. Enter or a click passes an item to `choose`, which opens it and then
 * closes the palette. Focus stays in the field all the while; the selected row is only pointed out
 * to assistive technology by its id.
 */
import { ArrowRight, Search } from "lucide-react";
import { type KeyboardEvent, useEffect, useId, useRef, useState } from "react";
import type { MarketListing } from "#model/engine/terminalMarkets";
import { BusyIcon } from "#ui/kit/BusyIcon";
import { DialogLayer } from "#ui/kit/dialogs/DialogLayer";
import { ValueCell } from "#ui/kit/figures/ValueCell";
import { formatCents1 } from "#ui/kit/formatters";
import { PriceBar } from "#ui/kit/market/PriceBar";
import { useMarketSearch } from "#ui/kit/market/useMarketSearch";
import { useAppParts } from "../appParts";
import { setCurrentMarket } from "../currentMarket";
import type { PageId } from "../pages/pageIds";
import { useBackendRunning } from "../store/useBackendRunning";
import { findPaletteTargets, type PaletteTarget } from "./paletteTargets";
import "./palette.css";

export interface CommandPaletteProps {
  open: boolean;
  onClose: () => void;
  onNav: (page: PageId) => void;
}

/**
 * Sent to the engine as the limit of a search.
 */
const MAX_MARKETS = 12;
/**
 * Used by the search and by `emptyText`, so that the hint and the actual behavior agree.
 */
const MIN_MARKET_QUERY = 2;

/** One search box for screens and markets. */
export function CommandPalette({ open, ...props }: CommandPaletteProps) {
  // Closing unmounts the inner component, so the palette opens with an empty query and the first
  // row selected.
  return open ? <OpenPalette {...props} /> : null;
}

function OpenPalette({ onClose, onNav }: Omit<CommandPaletteProps, "open">) {
  const input = useRef<HTMLInputElement>(null);
  // Prefix of the row ids, which `aria-activedescendant` must match: the row at index 2 is
  // `${listId}-2`.
  const listId = useId();
  const [query, setQuery] = useState("");
  const [selected, setSelected] = useState(0);
  // While `isPending` is true, `result` may still belong to an earlier query.
  const { result, error, isPending } = useMarketSearch(query, MAX_MARKETS, MIN_MARKET_QUERY);
  // After an error no markets are listed, even if `result` still holds some.
  const items = listPaletteItems(query, error ? [] : (result?.rows ?? []));
  const isEngineRunning = useBackendRunning();
  // With the engine down, the note that came with the answer explains an empty list. While it
  // runs, the note is ignored and an empty list means no match.
  const downNote = isEngineRunning ? null : (result?.note ?? null);

  useEffect(() => input.current?.focus(), []);
  // Changes with the items themselves, not just their number: "snowa snowb" and "sleeta sleetb"
  // are two rows each, yet the selection starts over. An answer with the same rows leaves it where
  // it is.
  const itemKeys = items.map(({ key }) => key).join(" ");
  // biome-ignore lint/correctness/useExhaustiveDependencies: another list begins at its first item, however long it is
  useEffect(() => setSelected(0), [itemKeys]);

  const choose = (item: PaletteItem | undefined) => {
    // Enter on an empty list has no item; the palette then stays open.
    if (!item) return;
    openPaletteItem(item, onNav);
    onClose();
  };
  // Screens can be opened at any time, since they are matched against the current query without
  // waiting. Only Enter comes through here; a click calls `choose` directly.
  const chooseSelected = () => {
    const item = items[selected];
    // While a search is on its way, the markets are those of an earlier query.
    if (item?.kind !== "market" || !isPending) choose(item);
  };
  // Keys that aren't in the table keep their normal effect, so typing goes on as usual.
  const handleKey = (event: KeyboardEvent) => {
    const action = {
      // Stops at the last row instead of wrapping around. On an empty list this gives -1, which
      // selects nothing until the next change of items sets it to 0.
      ArrowDown: () => setSelected(Math.min(selected + 1, items.length - 1)),
      ArrowUp: () => setSelected(Math.max(selected - 1, 0)),
      Enter: chooseSelected,
      Escape: onClose,
    }[event.key];
    // During composition with an input method, Enter and the arrows belong to its candidate window
    // and must not move or open anything here.
    if (!action || event.nativeEvent.isComposing) return;
    // Keeps the arrows from moving the caret in the field.
    event.preventDefault();
    action();
  };

  return (
    <DialogLayer label="Search" className="tavrek-palette" onBackdropPress={onClose} onEscape={onClose}>
      <div className="tavrek-palette-field">
        <Search className="tavrek-icon" aria-hidden />
        <input
          ref={input}
          role="combobox"
          aria-expanded="true"
          aria-controls={listId}
          aria-activedescendant={items[selected] && `${listId}-${selected}`}
          aria-label="Search markets, or jump to a screen"
          placeholder="Search markets, or jump to a screen…"
          value={query}
          onChange={(event) => setQuery(event.target.value)}
          onKeyDown={handleKey}
        />
        {isPending && <BusyIcon />}
        <kbd>esc</kbd>
      </div>
      <div id={listId} role="listbox" aria-label="Results" className="tavrek-palette-list">
        {items.map((item, index) => (
          <PaletteRow
            key={item.key}
            id={`${listId}-${index}`}
            item={item}
            isSelected={index === selected}
            onPoint={() => setSelected(index)}
            onChoose={() => choose(item)}
          />
        ))}
        {items.length === 0 && <p>{emptyText(query, isPending, error ?? downNote)}</p>}
      </div>
      <footer>
        <kbd>↑↓</kbd> move <kbd>↵</kbd> open <kbd>g</kbd> then <kbd>d/m/t</kbd> jumps without opening this
      </footer>
    </DialogLayer>
  );
}

/**
 * Called only when nothing is listed. The order of the checks decides: a query that is too short
 * never counts as searching, and a pending search hides the error or note of an earlier one. " a "
 * has one character after trimming and gets the first text.
 */
function emptyText(query: string, isSearching: boolean, error: string | null): string {
  if (query.trim().length < MIN_MARKET_QUERY) return "Type to search. Markets need at least two characters.";
  if (isSearching) return "Searching…";
  if (error) return `Markets could not be searched: ${error}`;
  return "No match. Search covers the actively-traded book — paste a condition id for an exact market.";
}

interface PaletteRowProps {
  id: string;
  item: PaletteItem;
  isSelected: boolean;
  /**
   * The mouse has moved over the row, which selects it.
   */
  onPoint: () => void;
  onChoose: () => void;
}

/**
 * Scrolls itself into view when it becomes selected. "nearest" leaves the list still if the row is
 * already visible.
 */
function PaletteRow({ id, item, isSelected, onPoint, onChoose }: PaletteRowProps) {
  const row = useRef<HTMLButtonElement>(null);
  useEffect(() => {
    if (isSelected) row.current?.scrollIntoView({ block: "nearest" });
  }, [isSelected]);
  // Out of the tab order, because the keys are handled by the field, which has to keep the focus.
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
 * The icon comes from the page table, but the label from the target, so the page `api` is listed
 * as "Wallet".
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

/**
 * A probability of null is accepted and shows as a dash.
 */
function MarketCells({ title, probability }: MarketListing) {
  return (
    <>
      <span className="is-grow">{title}</span>
      <PriceBar v={probability} />
      <ValueCell v={probability} fmt={formatCents1} className="tavrek-num" />
    </>
  );
}

/**
 * `kind` decides how a row is drawn and opened. `key` identifies it for React and for the reset of
 * the selection, so it must be unique across both kinds.
 */
type PaletteItem =
  | { kind: "page"; key: string; target: PaletteTarget }
  | { kind: "market"; key: string; market: MarketListing };

/** Screens first, then what the search has found. */
function listPaletteItems(query: string, markets: MarketListing[]): PaletteItem[] {
  return [
    ...findPaletteTargets(query).map((target) => ({ kind: "page" as const, key: target.id, target })),
    ...markets.map((market) => ({ kind: "market" as const, key: market.conditionId, market })),
  ];
}

/**
 * Sets the market before navigating, so that the market page finds the chosen one when it renders.
 */
function openPaletteItem(item: PaletteItem, onNav: (page: PageId) => void): void {
  if (item.kind === "page") {
    onNav(item.target.id);
    return;
  }
  setCurrentMarket(item.market.conditionId);
  onNav("market");
}
