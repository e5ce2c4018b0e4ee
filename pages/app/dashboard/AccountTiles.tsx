/*
 * Draws the row of account tiles. The account, the positions and the limit on open ones come from
 * the app's stores, the functions of accountFigures turn them into texts, and FigureTile draws
 * each result. The balance takes a detour through BalanceTile, which swaps the plain value for
 * richer content and adds a bar below it.
 */
import type { CSSProperties } from "react";
import { isOpenPosition } from "#model/engine/isOpenPosition";
import { joinClasses } from "#ui/glass/joinClasses";
import { ShareableStatTile, StatTile, type StatTileProps } from "#ui/kit/figures/StatTile";
import { ValueCell } from "#ui/kit/figures/ValueCell";
import { Pill } from "#ui/kit/Pill";
import { useApp } from "#ui/shell/store/useApp";
import { useConfig, useIsPaper } from "#ui/shell/store/useConfig";
import { useCurrentAccount } from "#ui/shell/store/useCurrentAccount";
import { paperNoticeText } from "#ui/shell/topBar/paperNoticeText";
import {
  type AccountFigure,
  alltimeFigure,
  balanceFigure,
  openPositionsFigure,
  sessionFigure,
  winRateFigure,
} from "./accountFigures";

/** What the account is worth, and what came of trading. */
export function AccountTiles() {
  const account = useCurrentAccount();
  // Before the positions are read, the list has no rows to count, so the tile gets null instead of
  // a count and shows the missing mark rather than a zero.
  const isLoaded = useApp(({ positionsStatus }) => positionsStatus.isLoaded);
  const openCount = useApp(({ positions }) => positions.filter(isOpenPosition).length);
  const maxOpen = useConfig(({ maxOpenPositions }) => maxOpenPositions);
  return (
    <div className="tavrek-tiles tavrek-account-tiles">
      <BalanceTile />
      <FigureTile {...sessionFigure(account)} />
      <FigureTile {...openPositionsFigure(account, isLoaded ? openCount : null, maxOpen)} />
      <FigureTile {...alltimeFigure(account)} />
      <FigureTile {...winRateFigure(account)} />
    </div>
  );
}

function BalanceTile() {
  const account = useCurrentAccount();
  const isPaper = useIsPaper();
  // The text is split off so that the spread below carries just the label, hint and share text.
  // Its length goes to the stylesheet as --letters ("$1,040" gives 6), and the cast is needed
  // because CSSProperties has no custom properties. In the bar, cash 30 and portfolio 10 grow 3 to
  // 1.
  const { value, ...figure } = balanceFigure(account);
  return (
    <FigureTile
      {...figure}
      className="tavrek-tile-hero"
      value={
        <div
          className={joinClasses("tavrek-balance", isPaper && "is-paper")}
          style={{ "--letters": value.length } as CSSProperties}
        >
          {account ? value : <ValueCell />}
          {isPaper && (
            <Pill tone="warn" title={paperNoticeText}>
              Paper
            </Pill>
          )}
        </div>
      }
    >
      {account && (
        <div className="tavrek-split" aria-hidden>
          <i style={{ flexGrow: account.cashUsd ?? 0 }} />
          <i style={{ flexGrow: account.portfolioUsd ?? 0 }} />
        </div>
      )}
    </FigureTile>
  );
}

/**
 * A figure without share text gets the plain tile, so a missing value offers nothing to share.
 */
function FigureTile({ shareText, ...tile }: StatTileProps & Pick<AccountFigure, "shareText">) {
  return shareText ? <ShareableStatTile {...tile} shareText={shareText} /> : <StatTile {...tile} />;
}
