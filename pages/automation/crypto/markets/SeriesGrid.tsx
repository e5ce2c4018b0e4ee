/*
 * Lays out one card per series from the last answer about the markets, even if that answer is no
 * longer current. Without any series, a loading or an empty state takes the grid's place. A banner
 * above the cards explains the case where the exchange can't be reached.
 */
import type { Crypto15mSnapshot } from "#model/engine/crypto";
import { Banner } from "#ui/kit/Banner";
import { EmptyState } from "#ui/kit/EmptyState";
import type { EngineData } from "#ui/shell/store/useEngineData";
import { CryptoAssetCard } from "./CryptoAssetCard";
import "./markets.css";

/**
 * Tested against the series' error texts in any letter case, so "Not in your REGION" matches.
 */
const UNREACHABLE = /unreachable|blocked|region/i;

export function SeriesGrid({ markets }: { markets: EngineData<Crypto15mSnapshot> }) {
  const series = markets.last?.assets;
  if (!series?.length) {
    return markets.loading ? (
      <EmptyState
        title="Loading 15-minute crypto markets…"
        description="Fetching Polymarket markets and spot prices."
      />
    ) : (
      <EmptyState title="No data" description="Could not load any 15-minute crypto series." />
    );
  }
  const isCurrent = markets.current !== null;
  // One series with a market proves that the exchange answers, so a lone "blocked" then stays on
  // its own card and raises no banner.
  const isUnreachable =
    isCurrent &&
    !series.some(({ hasMarket }) => hasMarket) &&
    series.some(({ error }) => UNREACHABLE.test(error ?? ""));
  return (
    <>
      {isUnreachable && (
        <Banner title="Polymarket market data is unreachable.">
          Spot prices come from a different source (so they still show), but the markets load from
          Polymarket's API, which may be unavailable in your region. Your wallet and funds are unaffected.
        </Banner>
      )}
      <div className="crypto-series-grid">
        {series.map((one) => (
          <CryptoAssetCard key={one.series} {...one} isCurrent={isCurrent} />
        ))}
      </div>
    </>
  );
}
