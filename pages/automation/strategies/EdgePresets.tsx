import { useEffect } from "react";
import { tavrek } from "#ui/bridge";
import { AsOf } from "#ui/kit/AsOf";
import { EmptyList } from "#ui/shell/records/EmptyList";
import { useEngineData } from "#ui/shell/store/useEngineData";
import { EdgePresetCard } from "./EdgePresetCard";
import { defaultBankrollUsd } from "./installPreset";

export interface EdgePresetsProps {
  startBankrollUsd: number;
  onReview: (scriptId: string) => void;
}

/** The strategy scripts that come with the engine. */
export function EdgePresets({ startBankrollUsd, onReview }: EdgePresetsProps) {
  const { last: catalog, error, asOf, invalidate } = useEngineData(["edgePresets"], fetchCatalog);
  useEffect(() => tavrek.scripts.onStatus(() => void invalidate()), [invalidate]);

  return (
    <section className="strategy-section">
      <header>
        <h2>Edge presets — shadow-first</h2>
        <p>
          <AsOf at={asOf} /> Script-based strategies from our adversarially-reviewed edge audit. Installing
          puts them in shadow mode: they trade on paper against the live market until you review the record
          and arm them yourself.
        </p>
      </header>
      {!catalog?.presets.length && (
        <EmptyList
          isLoaded={catalog !== null}
          error={error}
          description="No presets available — the backend predates them. Update the app."
        />
      )}
      {catalog?.presets.map((preset) => (
        <EdgePresetCard
          key={preset.id}
          preset={preset}
          installed={catalog.scripts.find(({ name }) => name === preset.name)}
          defaultBankrollUsd={defaultBankrollUsd(preset, startBankrollUsd)}
          onInstalled={invalidate}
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
