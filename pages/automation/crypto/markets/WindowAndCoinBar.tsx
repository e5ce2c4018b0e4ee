/*
 * Lets the user choose the window to trade and switch coins on or off. The bar keeps no state:
 * both controls show the config they are given, a click sends a change through `onPatch`, and the
 * display follows when a new config comes in. Both are disabled while `isBusy` is set.
 */
import type { AppConfig } from "#model/config/appConfig";
import { cryptoCoins } from "#model/config/cryptoCoins";
import { toggleItem } from "#model/values/toggleItem";
import type { ConfigChange } from "#ui/kit/config/changeConfig";
import { Chips } from "#ui/kit/fields/Chips";
import { Choices } from "#ui/kit/fields/Choices";
import { cryptoIntervalOf, cryptoWindows } from "../cryptoWindows";
import "./markets.css";

export interface WindowAndCoinBarProps {
  config: AppConfig;
  isBusy: boolean;
  /**
   * Takes a patch, or a function from the newest settings to a patch. The coin toggle uses the
   * function because its new list builds on the old one; two quick clicks computed from the same
   * rendered config would lose the first.
   */
  onPatch: (change: ConfigChange) => void;
}

/** No list means all coins; an empty one means none. */
const tradedCoins = (config: AppConfig): readonly string[] => config.crypto15mAssets ?? cryptoCoins;

export function WindowAndCoinBar({ config, isBusy, onPatch }: WindowAndCoinBarProps) {
  const traded = tradedCoins(config);
  // Built from all coins, not from the traded ones, so a coin that is off stays there to be
  // switched on again.
  const coinOptions = cryptoCoins.map((coin) =>
    traded.includes(coin)
      ? { id: coin, label: coin, hint: `Trading ${coin} — click to disable` }
      : { id: coin, label: <s>{coin}</s>, hint: `${coin} disabled — click to enable` },
  );
  return (
    <div className="tavrek-card crypto-market-bar">
      <fieldset aria-label="Window">
        <span className="tavrek-label">Window</span>
        <Choices
          isSmall
          choices={cryptoWindows}
          chosen={cryptoIntervalOf(config)}
          disabled={isBusy}
          onChoose={(interval) => onPatch({ crypto15mInterval: interval })}
        />
      </fieldset>
      <fieldset aria-label="Trade">
        <span className="tavrek-label">Trade</span>
        <Chips<string>
          isSmall
          options={coinOptions}
          chosen={traded}
          disabled={isBusy}
          onToggle={(coin) =>
            onPatch((newest) => ({ crypto15mAssets: toggleItem(tradedCoins(newest), coin) }))
          }
        />
      </fieldset>
    </div>
  );
}
