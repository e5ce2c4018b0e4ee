/*
 * Lists the built-in example configurations behind a fold and lets the user load one. Whether an
 * example counts as loaded is not remembered anywhere: it is found by comparing the current
 * configuration with each example, so any change that configMatches counts makes the mark
 * disappear by itself. Loading runs in two steps, first a question about the settings that would
 * result, then a call over the bridge that names the example by its id. The card does not mark
 * itself as loaded; that follows from the stored configuration.
 */
import {
  ArrowRight,
  Check,
  ChevronDown,
  ChevronRight,
  Flame,
  FlaskConical,
  type LucideIcon,
} from "lucide-react";
import { useState } from "react";
import type { AppConfig } from "#model/config/appConfig";
import { applyBuiltinStrategy } from "#model/profiles/applyBuiltinStrategy";
import type { BuiltinStrategy } from "#model/profiles/strategyProfile";
import { tavrek } from "#ui/bridge";
import { GlassButton } from "#ui/glass/GlassButton";
import { formatPct, formatUsd } from "#ui/kit/formatters";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { useAction } from "#ui/kit/useAction";
import { useApp } from "#ui/shell/store/useApp";
import { useChangeAnnouncement } from "#ui/shell/store/useChangeAnnouncement";
import { useConfig } from "#ui/shell/store/useConfig";
import { useSettingsQuestion } from "../profiles/useSettingsQuestion";
import { SnapshotCard, type SnapshotFigure } from "../widgets/SnapshotCard";
import { configMatches } from "./configMatches";

/**
 * Keyed by the strategy's own risk type, so a new risk label does not compile until it has an icon
 * and a colour class.
 */
const riskLooks: Record<BuiltinStrategy["riskLabel"], { icon: LucideIcon; toneClass: string }> = {
  experimental: { icon: FlaskConical, toneClass: "tavrek-warn" },
  aggressive: { icon: Flame, toneClass: "tavrek-loss" },
};

/** The built-in configurations, folded away until they are asked for. */
export function ExampleSettings() {
  const [isOpen, setIsOpen] = useState(false);
  const examples = useApp(({ strategies }) => strategies);
  // Gives back the very object from the examples array, or undefined when none matches. The cards
  // rely on this when they compare by identity, and if two examples both matched, the first alone
  // would be marked.
  const loaded = useConfig((config) => examples.find((example) => configMatches(config, example.config)));
  const Chevron = isOpen ? ChevronDown : ChevronRight;

  return (
    <>
      <button type="button" className="tavrek-fold" aria-expanded={isOpen} onClick={() => setIsOpen(!isOpen)}>
        <Chevron className="tavrek-icon" aria-hidden />
        <b>Example settings</b>{" "}
        {loaded
          ? `· “${loaded.name}” is loaded`
          : `· ${examples.length} examples — every one measured negative`}
      </button>
      {isOpen && (
        <div className="tavrek-stack main-examples">
          <p>
            Worked examples of how the gates and sizing below combine —{" "}
            <b className="tavrek-warn">not strategies to run</b>. Each card shows what it measured on the
            recorded corpus. Loading one sets every gate and sizing knob below to its values; it never turns
            the engine on. Tweak anything afterwards and the card stops reading “Loaded” — keep your own
            version with Save as Profile.
          </p>
          <div className="main-example-cards">
            {examples.map((example) => (
              <ExampleSettingsCard key={example.id} example={example} isLoaded={example === loaded} />
            ))}
          </div>
        </div>
      )}
    </>
  );
}

function ExampleSettingsCard({ example, isLoaded }: { example: BuiltinStrategy; isLoaded: boolean }) {
  const { id, name, riskLabel, tagline, description, measured, config } = example;
  const current = useConfig();
  const announce = useChangeAnnouncement();
  // The hook returns the function that asks and the element that shows the question. The element
  // has to stay in the card's output, or there would be nothing to answer.
  const [mayStore, question] = useSettingsQuestion("main");
  const { isBusy, run } = useAction();
  const { icon, toneClass } = riskLooks[riskLabel];

  const load = async () => {
    // The full resulting configuration is built here for the question alone. A refusal ends the
    // load before anything is sent.
    if (!(await mayStore(name, applyBuiltinStrategy(current, example)))) return;
    // Just the id crosses the bridge, not the configuration built for the question. The
    // announcement waits for success, and a failure is reported with the prefix instead.
    await run(() => tavrek.config.applyStrategy(id), {
      onSuccess: () => announce(`Loaded example "${name}"`),
      errorPrefix: "Could not load: ",
    });
  };

  return (
    <SnapshotCard
      icon={icon}
      iconClassName={toneClass}
      name={name}
      caption={<span className={`tavrek-label ${toneClass}`}>{riskLabel}</span>}
      isActive={isLoaded}
      figures={exampleFigures(config)}
      actions={
        <GlassButton
          isWide
          variant={isLoaded ? "active" : "default"}
          icon={isLoaded ? Check : ArrowRight}
          disabled={isBusy}
          onClick={load}
        >
          {isLoaded ? "Loaded" : "Load example"}
        </GlassButton>
      }
    >
      <i className="tavrek-soft">{tagline}</i>
      <p className="tavrek-hint">{description}</p>
      <NoticeBox tone="warn">{measured}</NoticeBox>
      {question}
    </SnapshotCard>
  );
}

/**
 * Units differ between the settings: the size limits are fractions and need converting, while
 * confidence is already a percentage and edge is in points. Confidence is rounded for display
 * alone, so 67.5 reads as 68%.
 */
function exampleFigures(config: AppConfig): SnapshotFigure[] {
  // A range of 0.02 to 0.06 is passed to the formatter as 2 and 6, and the two texts are then
  // joined with a dash.
  const sizes = [config.minSizeFraction, config.maxSizeFraction].map((size) => formatPct(size * 100, 0));
  return [
    { label: "Edge ≥", value: `${config.minEdgePtsWhale}pt` },
    { label: "Conf ≥", value: `${config.minConfidenceWhale.toFixed(0)}%` },
    { label: "Cap", value: formatUsd(config.hardMaxPositionUsd) },
    { label: "Sizing", value: sizes.join("–") },
    { label: "Max open", value: config.maxOpenPositions },
    { label: "Daily", value: config.maxDailyNewPositions },
  ];
}
