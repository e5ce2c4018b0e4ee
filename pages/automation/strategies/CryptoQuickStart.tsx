/*
 * Shows the quick-start presets as cards above a bar that starts and stops the crypto engine.
 * `CryptoQuickStart` reads the engine's state once and hands it down, so cards and bar agree on
 * it: a card words its announcement by the mode, the bar takes its texts and `willTrade` from it.
 * Both end in `changeConfig`, a card with its preset's patch and the bar with the switch alone.
 * Starting has to be confirmed first, stopping does not.
 */
import { Hourglass, type LucideIcon, Play, Square, Timer, Zap } from "lucide-react";
import type { AppConfig } from "#model/config/appConfig";
import type { CryptoInterval } from "#model/config/cryptoEngineDefaults";
import { type EngineMode, engineReports } from "#model/engine/engineState";
import { GlassButton } from "#ui/glass/GlassButton";
import { joinClasses } from "#ui/glass/joinClasses";
import { changeConfig } from "#ui/kit/config/changeConfig";
import { type ConfirmQuestion, useConfirm } from "#ui/kit/dialogs/useConfirm";
import { ignoreRepeats } from "#ui/kit/ignoreRepeats";
import { Pill } from "#ui/kit/Pill";
import { useAction } from "#ui/kit/useAction";
import { useNewest } from "#ui/kit/useNewest";
import { useChangeAnnouncement } from "#ui/shell/store/useChangeAnnouncement";
import { useCryptoStatus } from "../crypto/cryptoReadings";
import { type QuickStartPreset, quickStartActive, quickStartPresets } from "../crypto/quickStartPresets";
import { useSettingsQuestion } from "../profiles/useSettingsQuestion";
import { EngineSwitchRow } from "../widgets/EngineSwitchRow";
import { paperSentence } from "../widgets/paperSentence";
import { Stakes } from "../widgets/Stakes";
import { useEngineState } from "../widgets/useEngineState";

/**
 * Partial, as an interval may lack an icon of its own; the card then falls back to `Timer`.
 */
const paceIcons: Partial<Record<CryptoInterval, LucideIcon>> = { "5m": Zap, "15m": Timer, hourly: Hourglass };

interface QuickStartCardProps {
  preset: QuickStartPreset;
  config: AppConfig;
  /** What the engine does now. */
  mode: EngineMode;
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
          <QuickStartCard key={preset.id} preset={preset} config={config} mode={engine.mode} />
        ))}
      </div>
      <CryptoEngineBar config={config} engine={engine} />
    </section>
  );
}

function QuickStartCard({ preset, config, mode }: QuickStartCardProps) {
  const announce = useChangeAnnouncement();
  const { isBusy, run } = useAction();
  const PaceIcon = paceIcons[preset.interval] ?? Timer;
  // `mayStore` resolves to whether the patch may be stored, and `question` is the element it asks
  // in. The card has to render that element, or there would be nothing to answer.
  const [mayStore, question] = useSettingsQuestion("crypto");
  // Worked out from the config on each render instead of being remembered from the click, so the
  // pill also follows changes made elsewhere.
  const isLoaded = quickStartActive(preset, config);

  const loadQuickStart = async () => {
    // A refusal ends here, before `run`, so nothing is stored. The button does not show "Loading…"
    // while the question is open either.
    if (!(await mayStore(preset.name, preset.patch))) return;
    await run(() => changeConfig(preset.patch), {
      // The switch is read from the config that the change resolved to. The `config` prop dates
      // from the render of the click, and the engine may have been switched while the question
      // stood open.
      onSuccess: ({ crypto15mEnabled }) => announce(describeLoad(preset.name, crypto15mEnabled, mode)),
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
      <GlassButton isWide isBusy={isBusy} disabled={isBusy} onClick={loadQuickStart}>
        {isBusy ? "Loading…" : isLoaded ? "Reload defaults" : "Load settings"}
      </GlassButton>
      {question}
    </article>
  );
}

/**
 * With the switch off, the text points to the start button whatever the mode is. With it on, only
 * `LIVE` adds that the engine now trades this window; an engine that is enabled but still without
 * a wallet gets just "settings loaded".
 */
function describeLoad(name: string, isEnabled: boolean, mode: EngineMode): string {
  const loaded = `${name} settings loaded`;
  if (!isEnabled) return `${loaded}. The engine is still off — start it below when you are ready.`;
  return mode === "LIVE" ? `${loaded} — the engine is LIVE and now trades this window` : loaded;
}

/** The crypto engine's state, read from the engine. */
function useCryptoEngine(config: AppConfig) {
  // Brings together what the config asks for and what the engine reports, since an enabled engine
  // need not be trading yet. In the live text, an empty interval is shown as 15m.
  return useEngineState({
    isEnabled: config.crypto15mEnabled,
    reading: useCryptoStatus(),
    readReport: engineReports.crypto,
    texts: {
      live: {
        title: "Crypto engine LIVE",
        detail: `Placing real orders on the ${config.crypto15mInterval || "15m"} series. Stopping is instant.`,
      },
      off: {
        title: "Crypto engine off",
        detail: `Loading settings changes nothing until you start it. Starting places real orders with real USDC.${paperSentence(config)}`,
      },
      notConnected: {
        title: "Enabled — will trade once your wallet is connected.",
        detail: "Connect it on the Wallet page.",
      },
    },
  });
}

function CryptoEngineBar({ config, engine }: { config: AppConfig; engine: CryptoEngine }) {
  const { mode, title, detail } = engine;
  // Kept as a ref because `onSuccess` runs after the config change has been awaited. A plain value
  // would be the one from the render of the click, when the engine was still off.
  const willTrade = useNewest(engine.willTrade);
  const announce = useChangeAnnouncement();
  const [confirm, dialog] = useConfirm();
  // Two actions, so that stopping never waits for the engine to acknowledge the start.
  const starting = useAction();
  const stopping = useAction();
  // Follows the config, not the reported mode, so the button offers the stop as soon as the switch
  // is stored, even if the engine has not reported yet.
  const isOn = config.crypto15mEnabled;

  // Only the stop is urgent, so that it goes out whatever else is on its way. A start can wait,
  // and its button is disabled while one is pending.
  const switchCryptoEngine = (crypto15mEnabled: boolean) =>
    (crypto15mEnabled ? starting : stopping).run(() => changeConfig({ crypto15mEnabled }), {
      isUrgent: !crypto15mEnabled,
      // Real orders are announced only if the newest state says that the engine will trade.
      // Otherwise, for example without a connected wallet, the neutral "Switched on." is all that
      // can be said.
      onSuccess: () => {
        if (!crypto15mEnabled) announce("Crypto engine stopped.");
        else if (willTrade.current)
          announce("Crypto engine is LIVE — it places real orders from now on.", "warn");
        else announce("Switched on.");
      },
      errorPrefix: "Could not switch the engine: ",
    });
  const start = async () => {
    // Declining leaves the config untouched. The start becomes busy only after the yes, so an open
    // dialog does not disable the button.
    if (await confirm(startQuestion(config))) await switchCryptoEngine(true);
  };

  // One button serves both directions and changes its meaning once the config has changed.
  // `ignoreRepeats` is there for repeated presses, which could otherwise land on the opposite
  // action. Only the start is ever disabled; the stop stays clickable even while a start is
  // pending.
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

function startQuestion({ crypto15mDailyLossLimit }: AppConfig): ConfirmQuestion {
  // The sign of the limit does not matter: −10 and 10 both give 10, which the text shows as −$10.
  // A limit of 0 gives 0, and the clause about the daily breaker is left out, so the dialog
  // promises no cap that is not set.
  const stopUsd = Math.abs(crypto15mDailyLossLimit);
  return {
    title: "Start the crypto engine?",
    body: (
      <ul className="strategy-points">
        <li>It places real orders with real USDC the moment it starts.</li>
        <li>
          Favorite-follow has no proven long-term edge after fees. Expect to pay for the lesson
          {stopUsd > 0 && (
            <>
              ; the <span className="strategy-amount">−${stopUsd}</span> daily breaker caps how much per day
            </>
          )}
          .
        </li>
        <li>
          Winning contracts pay $1.00, losing ones $0.00 — a 70c favorite that loses costs the full 70c.
        </li>
        <li>Stopping the engine is always one click, no confirmation.</li>
      </ul>
    ),
    note: <Stakes engine="crypto" />,
    confirmLabel: "Start trading live",
    danger: true,
    requiresAnswer: true,
  };
}
