/*
 * Shows the cockpit's top strip: whether the backend runs, a fixed row of spot prices, and the
 * strongest asset beside a session clock. The asset list comes in as a prop, while run state,
 * account and time are read from hooks in the components that show them. A missing move or account
 * shows a mark in its place.
 */
import type { CryptoSeries } from "#model/engine/crypto";
import { joinClasses } from "#ui/glass/joinClasses";
import { AsOf } from "#ui/kit/AsOf";
import { isMissing, missingMark } from "#ui/kit/formatters";
import { useNow } from "#ui/kit/useNow";
import { useBackendRunning } from "#ui/shell/store/useBackendRunning";
import { useCurrentAccount } from "#ui/shell/store/useCurrentAccount";
import { describeFavorite, findStrongestAsset } from "../hudFigures";
import { formatSessionClock, formatSpotPrice } from "../hudFormats";
import { signClass } from "./HudPanel";

/**
 * The order here is the display order. A coin absent from the assets still gets its cell, with
 * series undefined.
 */
const hudTickerCoins = ["BTC", "ETH", "SOL", "XRP", "DOGE"];

interface HudTickerProps {
  assets: CryptoSeries[];
  /** The time of the page's records, if they may be outdated. */
  asOf: number | null;
}

export function HudTicker({ assets, asOf }: HudTickerProps) {
  const isRunning = useBackendRunning();
  const strongest = findStrongestAsset(assets);
  return (
    <header className="tavrek-hud-ticker">
      <div className="tavrek-hud-brand">
        <h1>{"TAVREK\u00a0TERMINAL"}</h1>
        <span role="status" className={joinClasses("tavrek-hud-pill", !isRunning && "is-offline")}>
          {isRunning ? "LIVE" : "OFFLINE"}
        </span>
        <p>SETTLEMENT ENGINE · {asOf === null ? "POLYGON · LIVE FEED" : <AsOf at={asOf} />}</p>
      </div>
      <ul className="tavrek-hud-coins" aria-label="Spot prices">
        {hudTickerCoins.map((coin) => (
          <CoinCell key={coin} coin={coin} series={assets.find(({ asset }) => asset === coin)} />
        ))}
      </ul>
      <div className="tavrek-hud-session">
        <b>{strongest ? describeFavorite(strongest) : missingMark}</b>
        <SessionClock />
      </div>
    </header>
  );
}

function CoinCell({ coin, series }: { coin: string; series?: CryptoSeries }) {
  // The signed change wins when it is present, 0 included, because ?? passes over null and
  // undefined alone.
  const move = series?.deltaSignedPct ?? series?.deltaPct;
  const macd = series && readMacdHistogram(series);
  // A move is a fraction: -0.0123 prints as ▼1.23%, the arrow carrying the sign that Math.abs
  // removes.
  return (
    <li>
      <span>{coin}/USD</span>
      <b>{formatSpotPrice(series?.spotUsd)}</b>
      <span className={joinClasses("tavrek-hud-move", signClass(move))}>
        {isMissing(move) ? missingMark : `${arrowOf(move)}${(Math.abs(move) * 100).toFixed(2)}%`}
      </span>
      {!isMissing(macd) && (
        <span
          className={joinClasses("tavrek-hud-macd", signClass(macd))}
          title="MACD histogram (Hyperliquid closes)"
        >
          MACD {arrowOf(macd)}
        </span>
      )}
    </li>
  );
}

function SessionClock() {
  const account = useCurrentAccount();
  // The time is read in this small component, so a new reading re-renders the session text and not
  // the coin cells.
  const nowMs = useNow(1000);
  return <span>SESSION {account ? formatSessionClock(account.sessionStartedAt, nowMs) : missingMark}</span>;
}

function readMacdHistogram({ macdHist, macd, macdSignal }: CryptoSeries): number | null {
  // A reported histogram is used as it is, 0 included; otherwise macd 3 and signal 5 give -2, and
  // the result is null if either is missing.
  return macdHist ?? (isMissing(macd) || isMissing(macdSignal) ? null : macd - macdSignal);
}

function arrowOf(value: number): string {
  return value >= 0 ? "▲" : "▼";
}
