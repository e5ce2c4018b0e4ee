/*
 * Holds the live views that the hub can show and remembers which one the user picked. Each scene
 * is loaded lazily and wrapped in its own error boundary when this module is evaluated. A stored
 * choice passes through the table of old ids and then through the registry, so callers receive the
 * id of an existing entry.
 */
import { Building2, Dices, Flag, type LucideIcon, Spade } from "lucide-react";
import type { ComponentType } from "react";
import { ChunkLoadError, lazyComponent } from "#ui/kit/lazyComponent";
import { ErrorBoundary } from "#ui/shell/crash/ErrorBoundary";
import { SceneCrashCard } from "#ui/shell/crash/SceneCrashCard";
import { pageStorage } from "#ui/state/pageStorage";

export interface LiveViewEntry {
  /** Stored, so it never changes. */
  id: string;
  label: string;
  icon: LucideIcon;
  /**
   * Already wrapped by `lazyLiveView`, so it can be rendered without a boundary around it.
   */
  scene: ComponentType;
  blurb: string;
}

/**
 * Under another key the stored choices would no longer be found, and users would be back at the
 * first view.
 */
const VIEW_KEY = "tavrek.agentHub.view";

/** In the order of the picker. The first is shown until the user picks one. */
export const LiveViewRegistry: readonly [LiveViewEntry, ...LiveViewEntry[]] = [
  {
    id: "casino",
    label: "Casino",
    icon: Dices,
    scene: lazyLiveView(lazyComponent(() => import("../casino/CasinoView"), "CasinoView")),
    blurb:
      "What really happens, staged live: the house crew works your signals, orders and wins, and each AI agent crosses the floor to the table of every real tool call it makes. Between calls your agents play the tables for play chips. Walk in to play blackjack, roulette and slots, or bet the sportsbook on Polymarket’s live sports odds.",
  },
  {
    id: "poker",
    label: "High Stakes",
    icon: Spade,
    scene: lazyLiveView(lazyComponent(() => import("../poker/PokerView"), "PokerView")),
    blurb:
      "Your real forecasters take a seat: each one’s own fair value on every market it called, bet against the price and scored when it settles. Under two, six trading emotions play the bot’s signals instead.",
  },
  {
    id: "racetrack",
    label: "Race Track",
    icon: Flag,
    scene: lazyLiveView(lazyComponent(() => import("../racetrack/RaceTrackView"), "RaceTrackView")),
    blurb:
      "Every signal the bot sees rolls up to the starting gate; every trade it takes races in its price lane until it settles at the finish.",
  },
  {
    id: "penthouse",
    label: "Penthouse",
    icon: Building2,
    scene: lazyLiveView(lazyComponent(() => import("../penthouse/PenthouseView"), "PenthouseView")),
    blurb:
      "Only the agents you set up, each at its own desk of monitors over the city: its live tool calls, the last market it touched with its fair value against the price, its forecast record and its rules. The video wall carries your account, positions, signals and every agent call. Click a desk to sit in.",
  },
];

/** What earlier versions stored. */
const legacyViewIds = new Map([
  ["spaceship", "casino"],
  ["council", "poker"],
  ["orbital", "racetrack"],
]);

/**
 * Null and unknown ids fall back to the first entry, which the tuple type of the registry
 * guarantees to exist.
 */
export function findLiveView(id: string | null): LiveViewEntry {
  return LiveViewRegistry.find((entry) => entry.id === id) ?? LiveViewRegistry[0];
}

/**
 * A stored "council" becomes "poker", while a current id isn't in the map and passes as it is. The
 * storage itself isn't rewritten here.
 */
export function loadHubView(): string {
  const stored = pageStorage.read(VIEW_KEY) ?? "";
  return findLiveView(legacyViewIds.get(stored) ?? stored).id;
}

/**
 * Takes the id as given, since `loadHubView` checks it when reading.
 */
export function saveHubView(id: string): void {
  pageStorage.write(VIEW_KEY, id);
}

/** A view that can't be fetched or rendered leaves the rest of the page standing. */
function lazyLiveView(View: ComponentType): ComponentType {
  // Returns a new component type with each call, so it belongs at module level. Called during a
  // render, it would make React discard the scene and mount it afresh.
  return () => (
    <ErrorBoundary fallback={showCrash}>
      <View />
    </ErrorBoundary>
  );
}

function showCrash(error: Error, reset: () => void) {
  // A failed fetch is tried again before the boundary is reset. The reset follows success and
  // failure alike, so a second failure doesn't leave an unhandled rejection. Other errors just
  // render the view again.
  const retry = () => (error instanceof ChunkLoadError ? error.retry().then(reset, reset) : reset());
  return <SceneCrashCard error={error} onRetry={retry} />;
}
