import type { ProviderStats } from "#model/engine/terminalMarkets";
import { sumKnown } from "#model/values/sumKnown";
import { tavrek } from "#ui/bridge";
import { Card } from "#ui/kit/Card";
import { ToggleRow } from "#ui/kit/fields/ToggleRow";
import { ValueCell } from "#ui/kit/figures/ValueCell";
import { formatNumber, isMissing, isPositive } from "#ui/kit/formatters";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { Pill } from "#ui/kit/Pill";
import { RecordTable, type TableColumn } from "#ui/kit/records/RecordTable";
import { Section } from "#ui/kit/Section";
import { EmptyList } from "#ui/shell/records/EmptyList";
import { useEngineData } from "#ui/shell/store/useEngineData";
import "./settings.css";

export interface DataPrivacySectionProps {
  offline: boolean;
  onToggle: (isOffline: boolean) => void;
}

const POLL_MS = 5000;

const columns: TableColumn<ProviderStats>[] = [
  {
    header: "Host",
    cell: ({ host, parkedUntil }) => (
      <>
        <span className="tavrek-num tavrek-ink">{host}</span>{" "}
        {parkedUntil && (
          <Pill
            tone="warn"
            title={`Rate-limited us; paused until ${parkedUntil}. Requests fail fast instead of queueing.`}
          >
            paused
          </Pill>
        )}
      </>
    ),
  },
  { header: "Used for", kind: "grow", cell: ({ purpose }) => purpose },
  { header: "Requests", kind: "num", cell: ({ calls }) => <ValueCell v={calls} fmt={formatNumber} /> },
  {
    header: "Errors",
    kind: "num",
    cell: ({ errors }) => (
      <ValueCell v={errors} fmt={formatNumber} className={isPositive(errors) ? "tavrek-warn" : undefined} />
    ),
  },
  {
    header: "Median",
    kind: "num",
    cell: ({ latencyMs }) => <ValueCell v={latencyMs} fmt={(ms) => `${Math.round(ms)}ms`} />,
  },
  {
    header: "Served from cache",
    kind: "num",
    cell: (provider) => (
      <ValueCell v={cacheSharePct([provider])} fmt={(pct) => `${pct}%`} title="No cache lookups so far" />
    ),
  },
];

/** The hosts that the terminal contacts, with live counts, and the switch that stops all of those requests. */
export function DataPrivacySection({ offline, onToggle }: DataPrivacySectionProps) {
  const { current, error } = useEngineData(["providerHealth"], () => tavrek.terminal.health(), {
    everyMs: POLL_MS,
  });
  const providers = current?.providers ?? [];
  return (
    <Section
      title="Data & privacy"
      description="Every host this machine contacts for the terminal, and what each is used for."
    >
      <Card className="tavrek-privacy">
        <p>
          There is no Tavrek server in this path: your machine talks to Polymarket directly, and nothing about
          what you look at or trade is sent anywhere else, unless you ask for an AI analysis or a Kalshi
          comparison, or connect an agent or a chat bot. The counts below are live, so you can check rather
          than trust.
        </p>
        {providers.length === 0 ? (
          <EmptyList
            isLoaded={current !== null}
            error={error}
            description="No provider activity recorded yet — open Discover or a market and these counters start moving."
          />
        ) : (
          <>
            <RecordTable columns={columns} rows={providers} keyOf={({ host }, index) => host ?? index} />
            <p className="tavrek-hint">{describeTotals(providers)}</p>
          </>
        )}
        <ToggleRow
          label="Offline mode — contact no providers"
          description="Stops every terminal request. Discover, charts, books and the tape go blank and say why; your watchlist, fill ledger and the trading engines are untouched."
          checked={offline}
          onChange={onToggle}
        />
        {offline && (
          <NoticeBox tone="warn">
            Offline mode is on. The terminal is showing you nothing rather than showing you something stale —
            every panel explains which data is missing and why.{" "}
            <strong>Stop-losses and take-profits are paused, too.</strong>
          </NoticeBox>
        )}
      </Card>
    </Section>
  );
}

function describeTotals(providers: ProviderStats[]): string {
  const total = (field: "calls" | "errors") => formatNumber(sumKnown(providers.map((row) => row[field])));
  const sharePct = cacheSharePct(providers);
  const cached = sharePct === null ? "" : ` · ${sharePct}% served from cache without a request`;
  return `${total("calls")} request(s) this session, ${total("errors")} error(s)${cached}.`;
}

/** Null without any lookup. A provider that reports only one of its two counts is left out. */
function cacheSharePct(providers: ProviderStats[]): number | null {
  const counted = providers.filter(
    ({ cacheHits, cacheMisses }) => !isMissing(cacheHits) && !isMissing(cacheMisses),
  );
  const hits = sumKnown(counted.map(({ cacheHits }) => cacheHits)) ?? 0;
  const lookups = hits + (sumKnown(counted.map(({ cacheMisses }) => cacheMisses)) ?? 0);
  return lookups > 0 ? Math.round((hits * 100) / lookups) : null;
}
