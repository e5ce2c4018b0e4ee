import { Hourglass, type LucideIcon, Play, Square, Timer, Zap } from "lucide-react";
import type { AppConfig } from "#model/config/appConfig";
import type { CryptoInterval } from "#model/config/cryptoEngineDefaults";
import { engineReports } from "#model/engine/engineState";
import { dropFloatError } from "#model/values/dropFloatError";
import { GlassButton } from "#ui/glass/GlassButton";
import { joinClasses } from "#ui/glass/joinClasses";
import { changeConfig } from "#ui/kit/config/changeConfig";
import { type ConfirmQuestion, useConfirm } from "#ui/kit/dialogs/useConfirm";
import { formatUsd } from "#ui/kit/formatters";
import { ignoreRepeats } from "#ui/kit/ignoreRepeats";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { Pill } from "#ui/kit/Pill";
import { SpendingButton } from "#ui/kit/spending/SpendingButton";
import { useAction } from "#ui/kit/useAction";
import { useNewest } from "#ui/kit/useNewest";
import { PracticeNote } from "#ui/shell/practice/PracticeNote";
import { useChangeAnnouncement } from "#ui/shell/store/useChangeAnnouncement";
import { useConfig } from "#ui/shell/store/useConfig";
import { useCryptoStatus } from "../crypto/cryptoReadings";
import {
  type QuickStartPreset,
  quickStartActive,
  quickStartBase,
  quickStartPresets,
} from "../crypto/quickStartPresets";
import { useSettingsQuestion } from "../profiles/useSettingsQuestion";
import { EngineSwitchRow } from "../widgets/EngineSwitchRow";
import { paperSentence } from "../widgets/paperSentence";
import { useEngineState } from "../widgets/useEngineState";
import { useSwitchAnnouncement } from "../widgets/useSwitchAnnouncement";

const paceIcons: Partial<Record<CryptoInterval, LucideIcon>> = { "5m": Zap, "15m": Timer, hourly: Hourglass };

interface QuickStartCardProps {
  preset: QuickStartPreset;
  config: AppConfig;
  /** What the engine does now. */
  engine: CryptoEngine;
}

type CryptoEngine = ReturnType<typeof useCryptoEngine>;

/** Three sets of settings for the crypto engine, and its switch. Loading settings never touches the switch. */
export function CryptoQuickStart({ config }: { config: AppConfig }) {
  const engine = useCryptoEngine(config);
  return (
    <section className="strategy-section">
      <header>
        <h2>Crypto quick-start — training wheels</h2>
        <p>
          One click loads sensible settings for a crypto Up/Down series: buy the 70%+ favorite late in the
          window, never above 92c, 5 contracts a trade, hold to settlement, stop for the day at{" "}
          <span className="strategy-amount">−$10</span>. <b className="tavrek-warn">Honest label:</b>{" "}
          favorite-follow has no proven long-term edge after fees. This is for learning the markets with small
          size; treat winning runs as variance until your own backtest data says otherwise.
        </p>
      </header>
      <div className="tavrek-thirds">
        {quickStartPresets.map((preset) => (
          <QuickStartCard key={preset.id} preset={preset} config={config} engine={engine} />
        ))}
      </div>
      <CryptoEngineBar config={config} engine={engine} />
    </section>
  );
}

function QuickStartCard({ preset, config, engine }: QuickStartCardProps) {
  const announce = useChangeAnnouncement();
  const newestEngine = useNewest(engine);
  const { isBusy, run } = useAction();
  const PaceIcon = paceIcons[preset.interval] ?? Timer;
  const [mayStore, question] = useSettingsQuestion("crypto");
  const isLoaded = quickStartActive(preset, config);

  const loadQuickStart = async () => {
    if (replacesMore(config, preset, engine) && !(await mayStore(preset.name, preset.patch))) return;
    await run(() => changeConfig(preset.patch), {
      onSuccess: ({ crypto15mEnabled }) =>
        announce({
          kind: "success",
          text: describeLoad(preset.name, crypto15mEnabled, newestEngine.current),
          holds: (newest) => newest.crypto15mEnabled === crypto15mEnabled,
        }),
      errorPrefix: "Could not load settings: ",
    });
  };

  return (
    <article
      aria-label={preset.name}
      className={joinClasses("tavrek-card strategy-card", isLoaded && "is-loaded")}
    >
      <header>
        <PaceIcon className="tavrek-icon tavrek-accent" aria-hidden />
        <h3>{preset.name}</h3>
        {isLoaded && <Pill tone="sky">Loaded</Pill>}
      </header>
      <p>{preset.blurb}</p>
      <p className="tavrek-hint">
        70%+ favorite · last {preset.patch.crypto15mTimeDelayMin} min · 5 contracts ·{" "}
        <span className="strategy-amount">−$10/day stop</span>
      </p>
      <SpendingButton isWide isBusy={isBusy} disabled={isBusy} onClick={loadQuickStart}>
        {isBusy ? "Loading…" : isLoaded ? "Reload defaults" : "Load settings"}
      </SpendingButton>
      {question}
    </article>
  );
}

/**
 * What the card promises is small, but not for whoever trades with less, as a share of the balance may be. And it
 * tells neither that it may set an engine trading that is held back, nor that armed scripts change to its window.
 */
function replacesMore(
  config: AppConfig,
  { interval }: QuickStartPreset,
  { willTrade }: CryptoEngine,
): boolean {
  if (config.crypto15mSizingMode === "balance_pct") return true;
  if (config.crypto15mEnabled && !willTrade) return true;
  if (config.scriptsLiveEnabled && config.crypto15mInterval !== interval) return true;
  const limits = ["crypto15mOrderSize", "crypto15mMaxConcurrent", "crypto15mDailyLossLimit"] as const;
  return limits.some((key) => config[key] !== 0 && Math.abs(config[key]) < Math.abs(quickStartBase[key]));
}

function describeLoad(name: string, isEnabled: boolean, { mode, willTrade }: CryptoEngine): string {
  const loaded = `${name} settings loaded`;
  // The engine may not have taken its stop yet.
  if (!isEnabled) return `${loaded}. The engine is still off — start it below when you are ready.`;
  // What held it back before may have been the settings that these replace.
  return mode === "LIVE" || willTrade
    ? `${loaded} — the engine is LIVE and now trades this window`
    : `${loaded}. The engine is on, and trades by them unless a reason below holds it back.`;
}

const offText = `Loading settings changes nothing until you start it, but for the exits of open bets. Starting places real orders with real USDC. ${paperSentence}`;

/** The crypto engine's state, read from the engine. */
function useCryptoEngine({ crypto15mEnabled, crypto15mInterval }: AppConfig) {
  return useEngineState({
    isEnabled: crypto15mEnabled,
    reading: useCryptoStatus(),
    readReport: engineReports.crypto,
    texts: {
      live: {
        title: "Crypto engine LIVE",
        detail: `Placing real orders on the ${crypto15mInterval || "15m"} series. Stopping is instant.`,
      },
      off: { title: "Crypto engine off", detail: offText },
      notConnected: {
        title: "Enabled — will trade once your wallet is connected.",
        detail: "Connect it on the Wallet page.",
      },
    },
  });
}

function CryptoEngineBar({ config, engine }: { config: AppConfig; engine: CryptoEngine }) {
  const { willTrade, mode, title, detail } = engine;
  const announce = useSwitchAnnouncement("crypto15mEnabled", willTrade);
  const [confirm, dialog] = useConfirm();
  // Two actions, so that stopping never waits for the engine to acknowledge the start.
  const starting = useAction();
  const stopping = useAction();
  const isOn = config.crypto15mEnabled;

  const switchCryptoEngine = (crypto15mEnabled: boolean) =>
    (crypto15mEnabled ? starting : stopping).run(() => changeConfig({ crypto15mEnabled }), {
      isUrgent: !crypto15mEnabled,
      onSuccess: () =>
        crypto15mEnabled
          ? announce(true, "Crypto engine is LIVE — it places real orders from now on.", "warn")
          : announce(false, "Crypto engine stopped."),
      errorPrefix: "Could not switch the engine: ",
    });
  const start = async () => {
    if (await confirm(startQuestion)) await switchCryptoEngine(true);
  };

  return (
    <EngineSwitchRow mode={mode} title={title} detail={detail}>
      <span {...ignoreRepeats}>
        <GlassButton
          variant={isOn ? "danger" : "primary"}
          icon={isOn ? Square : Play}
          disabled={!isOn && starting.isBusy}
          onClick={isOn ? () => switchCryptoEngine(false) : start}
        >
          {isOn ? "Stop engine" : "Start engine…"}
        </GlassButton>
      </span>
      {dialog}
    </EngineSwitchRow>
  );
}

/** Where the settings risk more than a quick start, in words that follow "Your current settings". */
function listExcesses(config: AppConfig): string[] {
  const stopUsd = Math.abs(config.crypto15mDailyLossLimit);
  const sizesByBalance = config.crypto15mSizingMode === "balance_pct";
  const { crypto15mOrderSize: contracts, crypto15mMaxConcurrent: trades } = config;
  const rows: [isExcess: boolean, text: string][] = [
    [stopUsd === 0, "have no daily breaker"],
    [
      stopUsd !== 0 && stopUsd !== Math.abs(quickStartBase.crypto15mDailyLossLimit),
      `stop after a daily loss of ${formatUsd(stopUsd)}`,
    ],
    [sizesByBalance, `spend ${dropFloatError(config.crypto15mBalancePct * 100)}% of your balance on a trade`],
    [!sizesByBalance && contracts > quickStartBase.crypto15mOrderSize, `buy ${contracts} contracts a trade`],
    [
      config.crypto15mStreakSizing,
      `buy up to ${config.crypto15mStreakMaxMult} times as much after wins or losses`,
    ],
    [config.crypto15mDirectionMode === "model" && config.crypto15mPairedMode, "buy both sides of a market"],
    [config.crypto15mDirectionMode === "contrarian", "bet against the favorite"],
    [config.crypto15mUseRules, "enter by your custom rules"],
    [trades > quickStartBase.crypto15mMaxConcurrent, `hold up to ${trades} trades at once`],
  ];
  return rows.flatMap(([isExcess, text]) => (isExcess ? text : []));
}

const startQuestion: ConfirmQuestion = {
  title: "Start the crypto engine?",
  body: <StartRisks />,
  note: <PracticeNote />,
  confirmLabel: "Start trading live",
  danger: true,
  requiresAnswer: true,
};

/** Reads the settings itself: they may change while the question is open. */
function StartRisks() {
  const excesses = listExcesses(useConfig());
  return (
    <div className="tavrek-stack">
      <ul className="strategy-points">
        <li>It places real orders with real USDC the moment it starts. {paperSentence}</li>
        <li>
          Favorite-follow has no proven long-term edge after fees. Expect to pay for the lesson; the{" "}
          <span className="strategy-amount">−$10</span> daily breaker caps how much per day.
        </li>
        <li>
          Winning contracts pay $1.00, losing ones $0.00 — a 70c favorite that loses costs the full 70c.
        </li>
        <li>Stopping the engine is always one click, no confirmation.</li>
      </ul>
      {excesses.length > 0 && (
        <NoticeBox tone="warn">
          Your current settings {new Intl.ListFormat("en").format(excesses)}. To start small, cancel and load
          a quick start first.
        </NoticeBox>
      )}
    </div>
  );
}
