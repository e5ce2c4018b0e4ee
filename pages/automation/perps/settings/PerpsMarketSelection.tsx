/*
 * Lets the user choose how the quoted markets are picked. In manual mode it only counts the ticked
 * markets, since the ticking happens on the board; in the other two modes it asks how many top
 * markets to take and from which categories. It holds no state of its own: what it shows comes
 * from the config passed in, and each choice goes out as a patch through `useConfigChange`.
 */
import { memo } from "react";
import type { AppConfig } from "#model/config/appConfig";
import type { PerpsCategory } from "#model/engine/perps";
import { toggleItem } from "#model/values/toggleItem";
import { Card } from "#ui/kit/Card";
import { useConfigChange } from "#ui/kit/config/useConfigChange";
import { type ChipOption, Chips } from "#ui/kit/fields/Chips";
import { Choices } from "#ui/kit/fields/Choices";
import { NumberField } from "#ui/kit/fields/NumberField";
import { wordOptions } from "#ui/kit/settings/wordOptions";
import "./perpsSettings.css";

const MAX_MARKETS = 30;

const selectModes = wordOptions("perpsSelectMode", {
  rewards: {
    label: "Best rewards",
    hint: "Auto-pick the markets where your quote earns the biggest share of the reward pool (thin books).",
  },
  volume: {
    label: "Most volume",
    hint: "Auto-pick the deepest, busiest markets — the most fills per dollar quoted.",
  },
  manual: { label: "Manual", hint: "Quote exactly the markets you tick in the board below." },
});

/**
 * The ids are what `perpsCategories` stores; the labels are only shown.
 */
const perpsCategoryOptions: readonly ChipOption<PerpsCategory>[] = [
  { id: "crypto", label: "Crypto" },
  { id: "index", label: "Indices" },
  { id: "commodity", label: "Commodities" },
  { id: "equity", label: "Stocks" },
];

/**
 * Memoized, so a parent that renders again with the same config object leaves this card alone.
 */
export const PerpsMarketSelection = memo(function PerpsMarketSelection({ config }: { config: AppConfig }) {
  const change = useConfigChange();
  // Builds on the newest config, not on the rendered one. With only crypto chosen, quick clicks on
  // Indices and Stocks give all three; starting from the rendered list, the second click would
  // undo the first.
  const toggleCategory = (id: string) =>
    change((newest) => ({ perpsCategories: toggleItem(newest.perpsCategories, id) }));

  return (
    <Card className="perps-panel">
      <div className="perps-selection">
        <h3>Markets</h3>
        <Choices
          isSmall
          choices={selectModes}
          chosen={config.perpsSelectMode}
          onChoose={(perpsSelectMode) => change({ perpsSelectMode })}
        />
        {config.perpsSelectMode === "manual" ? (
          <span className="tavrek-muted">
            {config.perpsMarkets.length} ticked — tick markets in the board below
          </span>
        ) : (
          <>
            <MarketCountField
              count={config.perpsMarketCount}
              onChange={(perpsMarketCount) => change({ perpsMarketCount })}
            />
            <div className="perps-categories">
              From
              <Chips<string>
                isSmall
                options={perpsCategoryOptions}
                chosen={config.perpsCategories}
                onToggle={toggleCategory}
              />
            </div>
          </>
        )}
      </div>
    </Card>
  );
});

/** An emptied field stands for one market, but only once it is left: the running engine would drop the others. */
function MarketCountField({ count, onChange }: { count: number; onChange: (count: number) => unknown }) {
  // The count is stored as a whole number: a typed 3.6 becomes 4.
  return (
    <div className="perps-market-count">
      top
      <NumberField
        ariaLabel="Number of top markets"
        min={1}
        max={MAX_MARKETS}
        whenEmptied={1}
        value={count}
        onChange={(typed) => onChange(Math.round(typed))}
      />
    </div>
  );
}
