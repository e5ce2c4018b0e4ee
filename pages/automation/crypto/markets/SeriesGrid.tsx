import type { CryptoSeries } from "#model/engine/crypto";
import { Banner } from "#ui/kit/Banner";
import { EmptyState } from "#ui/kit/EmptyState";
import { CryptoAssetCard } from "./CryptoAssetCard";
import "./markets.css";

export interface SeriesGridProps {
  /** Undefined while they are unknown. */
  series: readonly CryptoSeries[] | undefined;
  isLoading: boolean;
}

const UNREACHABLE = /unreachable|blocked|region/i;

export function SeriesGrid({ series, isLoading }: SeriesGridProps) {
  if (isLoading) {
    return (
      <EmptyState
        title="Loading 15-minute crypto markets…"
        description="Fetching Polymarket markets and spot prices."
      />
    );
  }
  if (!series?.length) {
    return <EmptyState title="No data" description="Could not load any 15-minute crypto series." />;
  }
  const isUnreachable =
    !series.some(({ hasMarket }) => hasMarket) && series.some(({ error }) => UNREACHABLE.test(error ?? ""));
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
          <CryptoAssetCard key={one.series} {...one} />
        ))}
      </div>
    </>
  );
}
