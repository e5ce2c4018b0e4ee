import type { ReactNode } from "react";
import type { AppConfig } from "#model/config/appConfig";
import type { AutopilotStatus } from "#model/engine/autopilot";
import type { BackendStatus } from "#model/engine/backendInfo";
import type { AccountSnapshot, BotPosition, ScannerStats, SignalRecord } from "#model/engine/ledger";
import type { MarketDetail, MarketListing } from "#model/engine/terminalMarkets";
import type { ListStatus } from "#ui/shell/store/appStoreValue";
import type { StagedRecord } from "./beats/stagedEvents";
import type { CinemaShot } from "./camera/cameraShot";
import type { PaydayEvent } from "./session/MilestoneTracker";

/** What a view's page component hands to `LiveViewShell`. `Extra` are the snapshot keys that only this view has. */
export interface LiveViewOptions<Extra extends object = object> {
  /** Taken at the first render only. Sizes are in device pixels. What it throws, the shell shows. */
  create: (canvas: HTMLCanvasElement, width: number, height: number) => LiveViewController<Extra>;
  hint: string;
  loading: string;
  tourLabel: string;
  tourTitle: string;
  frameBg: string;
  wantsAutopilot?: boolean;
  wantsSportsbook?: boolean;
  /** The view's own keys, for the overlay that explains walking. */
  walkKeys?: string;
  /** Merged last into every snapshot; a new record causes a new `ingest`. */
  extra?: Extra;
  /** Stand first in the toolbar's right-hand group. */
  controls?: ReactNode;
}

/** Set by the shell right after `create`. A view also calls them from inside its own members. */
export interface LiveViewCallbacks {
  /** The first picture is on screen, which takes seconds without a graphics card. */
  onFirstFrame?: () => void;
  /** The label is short and in lower case; null when the camera follows nothing. */
  onFocusChange?: (label: string | null) => void;
  onTourChange?: (isOn: boolean) => void;
  onWalkChange?: (isOn: boolean) => void;
}

type OutputKind = "page" | "cinema";

/** All that the shell knows of a view. Every member accepts a repeated call that changes nothing. */
export interface LiveViewController<Extra extends object = object> extends LiveViewCallbacks {
  start(): void;
  stop(): void;
  /** Nothing is called after it. */
  dispose(): void;
  /** Moves the picture and the pointer input to this canvas. */
  setOutput(canvas: HTMLCanvasElement, width: number, height: number, kind: OutputKind): void;
  /** Any key may have changed, and any may be null or empty. */
  ingest(snapshot: ViewSnapshot & Partial<Extra>): void;
  activity(record: StagedRecord, isReplayed: boolean): void;
  payday(event: PaydayEvent): void;
  setTour(isOn: boolean): void;
  resetView(): void;
  readonly fps: number;

  setWalk?(isOn: boolean): void;
  /** True when the view has used the key press up. */
  escape?(): boolean;
  /** Null returns the view to its own camera. */
  cine?(shot: CinemaShot | null): void;
  scriptLog?(scriptName: string | null, lines: string[]): void;
  /** Condition ids. */
  marketsWanted?(): string[];
  marketsRead?(markets: MarketDetail[]): void;
  soundMuted?(): boolean;
  setSoundMuted?(isMuted: boolean): void;
}

export interface ViewSnapshot {
  /** Newest first. */
  signals: readonly SignalRecord[];
  /** Newest first. */
  positions: readonly BotPosition[];
  /** Whether they have been read, and since when they may be outdated. */
  positionsStatus: ListStatus;
  signalsStatus: ListStatus;
  /** Null while no engine runs, like `scannerStats`. */
  account: AccountSnapshot | null;
  scannerStats: ScannerStats | null;
  config: AppConfig | null;
  library: readonly SavedBacktestRow[];
  /** All of it comes from the practice engine. */
  isPractice: boolean;
  engineStatus: BackendStatus;
  /** Undefined before the first answer, null when it can't be read. */
  autopilot?: AutopilotStatus | null;
  /** The key is missing before the first answer; null when it can't be read. */
  sportsbook?: SportsbookFeed | null;
}

export interface SportsbookFeed {
  /** A market may be listed twice. */
  rows: MarketListing[];
  /** Milliseconds since the epoch. */
  at: number;
  /** Why there are no rows. */
  note: string | null;
}

export interface SavedBacktestRow {
  name: string;
  /** Cents a share. */
  net: number;
  /** The t-statistic. */
  t?: number;
}

export function isSignificantBacktest({ net, t = 0 }: SavedBacktestRow): boolean {
  return net > 0 && t >= 2;
}
