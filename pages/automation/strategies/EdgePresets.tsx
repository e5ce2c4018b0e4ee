import { useEffect } from "react";
import { tavrek } from "#ui/bridge";
import { EmptyState } from "#ui/kit/EmptyState";
import { useLastKnown } from "#ui/kit/polling/useLastKnown";
import { useNewestAnswer } from "#ui/kit/polling/useNewestAnswer";
import { useEngineRunning } from "#ui/shell/store/useEngineRunning";
import { EdgePresetCard } from "./EdgePresetCard";
import { defaultBankrollUsd } from "./installPreset";

export interface EdgePresetsProps {
  startBankrollUsd: number;
  onReview: (scriptId: string) => void;
}

/** The strategy scripts that come with the engine. */
export function EdgePresets({ startBankrollUsd, onReview }: EdgePresetsProps) {
  const isEngineRunning = useEngineRunning();
  const [answer, reload] = useNewestAnswer(fetchCatalog, [isEngineRunning]);
  const catalog = useLastKnown(answer ?? null);
  useEffect(() => tavrek.scripts.onStatus(() => void reload()), [reload]);

  return (
    <section className="strategy-section">
      <header>
        <h2>Edge presets — shadow-first</h2>
        <p>
          Script-based strategies from our adversarially-reviewed edge audit. Installing puts them in shadow
          mode: they trade on paper against the live market until you review the record and arm them yourself.
        </p>
      </header>
      {!catalog && answer === null && (
        <EmptyState
          description={
            isEngineRunning
              ? "The presets come from the trading engine, which didn’t send them. Open this page again to retry."
              : "The presets come from the trading engine. They appear here once it is running."
          }
        />
      )}
      {catalog?.presets.length === 0 && (
        <EmptyState description="No presets available — the backend predates them. Update the app." />
      )}
      {catalog?.presets.map((preset) => (
        <EdgePresetCard
          key={preset.id}
          preset={preset}
          installed={catalog.scripts.find(({ name }) => name === preset.name)}
          defaultBankrollUsd={defaultBankrollUsd(preset, startBankrollUsd)}
          onInstalled={reload}
          onReview={onReview}
        />
      ))}
    </section>
  );
}

/** Both or neither: a card shown without the list would not know that its script is armed. */
async function fetchCatalog() {
  const [docs, list] = await Promise.all([tavrek.scripts.docs(), tavrek.scripts.list()]);
  return { presets: docs.presets ?? [], scripts: list.scripts ?? [] };
}
