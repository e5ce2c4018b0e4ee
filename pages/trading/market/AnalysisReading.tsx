/*
 * Lays out a successful AI analysis, from its verdict down to its origin. The lean picks both the
 * label and the tone of the pill, then come the summary, four lists of points, the sources and a
 * count of removed sentences. Parts without content are left out, so a sparse answer gives a short
 * panel rather than empty headings.
 */
import type { AiAnalysis, AnalysisLean } from "#model/engine/ai";
import { formatTime, isMissing, isPositive } from "#ui/kit/formatters";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { Pill, type PillTone } from "#ui/kit/Pill";
import { openInBrowser } from "#ui/kit/share/openInBrowser";

/** What the AI's reading makes of a market's price. */
const valuationLabels: Record<AnalysisLean, string> = {
  cheap: "Looks cheap",
  rich: "Looks rich",
  fair: "Looks about right",
  no_view: "No view",
};

/** The tone of the pill that shows the AI's view of a price. */
const valuationClasses: Record<AnalysisLean, PillTone> = {
  cheap: "win",
  rich: "loss",
  fair: "neutral",
  no_view: "dim",
};

/** What the provider answered. */
export function AnalysisReading({ analysis }: { analysis: AiAnalysis }) {
  const { confidence, summary, webSearch, sources, redactions } = analysis;
  // Both tables above are indexed by this, so an answer without a lean has to become one of their
  // keys.
  const lean = analysis.lean ?? "no_view";
  return (
    <>
      <p className="tavrek-hint tavrek-lean">
        <Pill tone={valuationClasses[lean]}>{valuationLabels[lean]}</Pill>
        {confidence && <span>{confidence} confidence</span>}
        <span>· a reading, not a forecast</span>
      </p>
      {summary && <p>{summary}</p>}
      <AnalysisBulletList title="Resolution wording" items={analysis.resolutionNotes} />
      <AnalysisBulletList title="What would move it" items={analysis.drivers} />
      <AnalysisBulletList title="Why that lean" items={analysis.reasoning} />
      <AnalysisBulletList title="What it does not know" items={analysis.unknowns} />
      {!webSearch && (
        <p className="tavrek-hint">
          This came from the model’s knowledge only, without web access, so anything recent is outside what it
          can see. Turn on web search in Settings to ground it in current sources.
        </p>
      )}
      {sources.length > 0 && <SourceLinks sources={sources} />}
      {isPositive(redactions) && <NoticeBox tone="warn">{describeRedactions(redactions)}</NoticeBox>}
      <p className="tavrek-hint">{describeOrigin(analysis)}</p>
    </>
  );
}

function AnalysisBulletList({ title, items }: { title: string; items: readonly string[] }) {
  // Returns before the heading is drawn, so that no title stands above nothing.
  if (items.length === 0) return null;
  return (
    <section>
      <h4 className="tavrek-label">{title}</h4>
      <ul className="tavrek-bullets">
        {items.map((item) => (
          <li key={item}>{item}</li>
        ))}
      </ul>
    </section>
  );
}

/**
 * Each source opens through openInBrowser from a button rather than a link. The address stands in
 * for a missing or empty title and is also the tooltip.
 */
function SourceLinks({ sources }: Pick<AiAnalysis, "sources">) {
  return (
    <section>
      <h4 className="tavrek-label">Sources it read</h4>
      <ul>
        {sources.map(({ url, title }) => (
          <li key={url}>
            <button type="button" className="tavrek-link" title={url} onClick={() => openInBrowser(url)}>
              {title || url}
            </button>
          </li>
        ))}
      </ul>
    </section>
  );
}

/**
 * Called only for a positive count, so 0 needs no wording of its own: 1 takes the singular, 3
 * gives "3 sentences were removed".
 */
function describeRedactions(count: number): string {
  const removed =
    count === 1
      ? "1 sentence was removed because it stated a numeric estimate for this market."
      : `${count} sentences were removed because they stated numeric estimates for this market.`;
  return `${removed} This panel does not show a model’s price.`;
}

/**
 * Joins the model, the time of asking, the duration and the use of web search into one line.
 */
function describeOrigin({ model, askedAt, latencyMs, webSearch }: AiAnalysis): string {
  // A missing duration becomes false, which the filter below removes; 2500 ms becomes "2.5s".
  const seconds = !isMissing(latencyMs) && `${(latencyMs / 1000).toFixed(1)}s`;
  // Filtering before joining keeps a left-out part from leaving a stray separator.
  return [model, formatTime(askedAt), seconds, webSearch && "web search on"].filter(Boolean).join(" · ");
}
