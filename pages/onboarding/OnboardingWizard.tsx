/*
 * Leads the user through the onboarding steps in a dialog, from the welcome over the disclaimer
 * and the agent to paper or wallet, with Autopilot's setup as an optional last step. An index into
 * the list of steps decides what is shown; the choices made on the way are kept in the wizard, as
 * the body of a step is remounted on each change. A first run can't be closed before its end,
 * while a replay can. At the end onDone gets the page to go to.
 */
import { X } from "lucide-react";
import { type ReactNode, useEffect, useRef, useState } from "react";
import { accountPaperPatch, isAccountLive } from "#model/config/accountMode";
import { tavrek } from "#ui/bridge";
import { GlassButton } from "#ui/glass/GlassButton";
import { changeConfig } from "#ui/kit/config/changeConfig";
import { DialogLayer } from "#ui/kit/dialogs/DialogLayer";
import { useDiscardQuestion } from "#ui/kit/dialogs/useDiscardQuestion";
import { IconButton } from "#ui/kit/IconButton";
import { ignoreHeldEnter, ignoreRepeats } from "#ui/kit/ignoreRepeats";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { Pill } from "#ui/kit/Pill";
import { QuietButton } from "#ui/kit/QuietButton";
import { StepDots } from "#ui/kit/StepDots";
import { useToast } from "#ui/kit/toasts/useToast";
import { useAction } from "#ui/kit/useAction";
import type { OnboardingWizardProps } from "#ui/shell/onboarding/onboardingWizardProps";
import { MascotSprite } from "#ui/shell/play/MascotSprite";
import { blockPaletteShortcut } from "#ui/shell/shortcuts/useKeyboardShortcuts";
import { useApp } from "#ui/shell/store/useApp";
import { useChangeAnnouncement } from "#ui/shell/store/useChangeAnnouncement";
import { BrandMark } from "#ui/shell/titleBar/BrandMark";
import { AutopilotQuickStart } from "../agents/autopilot/AutopilotQuickStart";
import type { AgentRunner } from "../agents/connect/ConnectAgentPanel";
import { AgentStep, DisclaimerStep, StartStep, WelcomeStep } from "./steps";
import "./onboarding.css";

/**
 * The order is the order of the wizard. The optional step must stay last, as it is left out by
 * counting one step fewer.
 */
const steps = ["welcome", "disclaimer", "agent", "start", "autopilot"] as const;

type Step = (typeof steps)[number];

/**
 * The welcome has no entry, because it gets a head of its own.
 */
const headerCaptions: Partial<Record<Step, string>> = {
  disclaimer: "Before you trade",
  agent: "Your AI agent",
  start: "Paper or wallet",
  autopilot: "Autopilot",
};

/** These steps bring their own buttons. */
const footerCaptions: Partial<Record<Step, string>> = {
  start: "Paper or wallet",
  autopilot: "Autopilot setup",
};

/** What a new user meets first. It is shown again after an update, and on demand. */
export function OnboardingWizard({ replay, updated, onDone, onClose }: OnboardingWizardProps) {
  const toast = useToast();
  const announce = useChangeAnnouncement();
  // A stored acceptance counts in a replay only. In a first run this stays false, so coming back
  // to the disclaimer still goes by the ticks.
  const isAccepted = useApp(({ state }) => replay && Boolean(state?.acceptedDisclaimer));
  // False as well until the config is there.
  const isLive = useApp(({ config }) => config !== null && isAccountLive(config));
  const { isBusy, run } = useAction();
  const [index, setIndex] = useState(0);
  // Kept here and not in the step, so that the ticks are still set after Back.
  const [ticks, setTicks] = useState([false, false]);
  const [runner, setRunner] = useState<AgentRunner>("autopilot");
  // Is never set back to false: whoever asked for the setup once keeps its step, even after Back
  // and Skip.
  const [hasAutopilotStep, setHasAutopilotStep] = useState(false);
  // Remembers the choice of the start step until Autopilot's setup ends, where it decides the
  // page.
  const [wantsWallet, setWantsWallet] = useState(false);
  // A ref, as it is shared with the setup and read only at the moment of leaving; typing needn't
  // redraw the wizard for it.
  const hasTypedMission = useRef(false);
  // The question is an element that has to be rendered, at the end of the dialog below; mayClose
  // resolves to the answer.
  const [mayClose, question] = useDiscardQuestion();
  useEffect(blockPaletteShortcut, []);

  // 4 without the setup and 5 with it; the dots and their label show this number.
  const count = hasAutopilotStep ? steps.length : steps.length - 1;
  const step = steps[index] ?? "welcome";
  // Goes by the index of this render and checks no upper bound. That holds because the last step
  // shows no Continue, and the start step moves on only if a fifth step exists.
  const next = () => setIndex(index + 1);
  const back = () => setIndex(index - 1);

  // A replay ends without the welcome toast. The page is "api" for the wallet and "agents"
  // otherwise.
  const finish = (withWallet: boolean) => {
    if (!replay) toast.success("Welcome to Tavrek Wendrel");
    onDone(withWallet ? "api" : "agents");
  };
  // The choice is handed on to finish directly, since the state set here can't be read before the
  // next render.
  const advance = (withWallet: boolean) => {
    setWantsWallet(withWallet);
    if (hasAutopilotStep) next();
    else finish(withWallet);
  };
  // Three cases: accepted before goes straight on, an open tick only warns, and otherwise the step
  // changes after the acceptance has been stored. If storing fails the wizard stays where it is.
  // Back is disabled meanwhile, as the waiting next would still go by the old index.
  const acceptDisclaimer = () => {
    if (isAccepted) next();
    else if (ticks.includes(false)) toast.warn("Please tick both boxes to continue");
    else void run(() => tavrek.state.acceptDisclaimer(), { onSuccess: next });
  };
  const leaveLive = async () => {
    // Already on paper: nothing to change and nothing to announce, yet the wizard goes on.
    if (!isLive) return;
    // Awaited before the announcement, so that nobody reads "Back on Paper" while the change could
    // still fail.
    await changeConfig(accountPaperPatch);
    announce("Back on Paper. Nothing can send a real order now.");
  };
  /** For every way out of Autopilot's setup before it has stored its mission. */
  const leaving = (leave: () => void) => async () => {
    // Closing a replay takes this way from any step. The ref is read when the button is pressed,
    // not when the handler is made.
    if (await mayClose(hasTypedMission.current)) leave();
  };
  // Both changes land in one render: "3 of 4" becomes "4 of 5". The start step comes first; the
  // setup itself follows after the choice made there.
  const addAutopilotStep = () => {
    setHasAutopilotStep(true);
    next();
  };

  // Elements for all steps are made on each render, but only the one of the current step is
  // mounted, so the others run no code and hold no state.
  const bodies = {
    welcome: <WelcomeStep />,
    disclaimer: <DisclaimerStep isLive={isLive} isAccepted={isAccepted} ticks={ticks} onChange={setTicks} />,
    agent: <AgentStep runner={runner} onChooseRunner={setRunner} onAutopilot={addAutopilotStep} />,
    start: (
      <StartStep
        isLive={isLive}
        isBusy={isBusy}
        onBack={back}
        onWallet={() => advance(true)}
        onPaper={() => run(leaveLive, { onSuccess: () => advance(false) })}
      />
    ),
    autopilot: (
      <AutopilotQuickStart
        onDone={() => finish(wantsWallet)}
        onSkip={leaving(() => finish(wantsWallet))}
        onBackOut={leaving(back)}
        hasTypedMission={hasTypedMission}
      />
    ),
  };

  // Escape and the close button exist in a replay only. The key on StepBody gives each step a
  // fresh mount, which lets the focus effect run again. Steps with a footer caption get that
  // instead of Back and Continue.
  return (
    <DialogLayer
      label={replay ? "Onboarding (replay)" : "Onboarding"}
      maxWidth={680}
      className="tavrek-onboarding"
      onEscape={replay ? leaving(onClose) : undefined}
    >
      <div className="tavrek-onboarding-frame" onKeyDownCapture={ignoreHeldEnter}>
        <header>
          {step === "welcome" ? (
            <WelcomeHead replay={replay} updated={updated} />
          ) : (
            <StepHead step={step} replay={replay} updated={updated} />
          )}
          {replay && (
            <IconButton
              icon={X}
              label="Close onboarding"
              title="Close (nothing changes)"
              onClick={leaving(onClose)}
            />
          )}
        </header>
        <StepBody key={step}>
          {step === "welcome" && updated && (
            <NoticeBox tone="warn">
              Using Tavrek Wendrel from Claude Desktop, Cursor or Codex? The update closed their connection.
              Fully quit and reopen them (Claude Desktop: right-click its tray icon → Quit) so they reconnect.
            </NoticeBox>
          )}
          {bodies[step]}
        </StepBody>
        <footer {...ignoreRepeats}>
          <StepDots count={count} current={index} label={`Onboarding step ${index + 1} of ${count}`} />
          {footerCaptions[step] ? (
            <span className="tavrek-label">{footerCaptions[step]}</span>
          ) : (
            <>
              {index > 0 && (
                <QuietButton disabled={isBusy} onClick={back}>
                  Back
                </QuietButton>
              )}
              {step === "agent" && <QuietButton onClick={next}>Skip</QuietButton>}
              <GlassButton variant="primary" onClick={step === "disclaimer" ? acceptDisclaimer : next}>
                Continue
              </GlassButton>
            </>
          )}
        </footer>
      </div>
      {question}
    </DialogLayer>
  );
}

/** Takes the focus unless a control of the wizard has it, so that keys scroll the step and Tab starts in it. */
function StepBody({ children }: { children: ReactNode }) {
  // Its tabIndex of -1 lets the script focus the div without making it a stop for Tab.
  const body = useRef<HTMLDivElement>(null);
  useEffect(() => {
    // The parent is the whole frame, so a focus in the header or footer counts too: someone
    // pressing Continue again and again keeps the focus on it. If the focused button went away
    // with the old step, the body takes over.
    if (!body.current?.parentElement?.contains(document.activeElement)) body.current?.focus();
  }, []);
  return (
    <div ref={body} tabIndex={-1} className="tavrek-onboarding-body">
      {children}
    </div>
  );
}

type Showing = Pick<OnboardingWizardProps, "replay" | "updated">;

/**
 * In a first run the label is left out, and updated then has no effect.
 */
function WelcomeHead({ replay, updated }: Showing) {
  return (
    <div className="tavrek-onboarding-welcome">
      <MascotSprite size={56} title="Pelko" className="tavrek-onboarding-mascot" />
      <div>
        <h2 className="tavrek-onboarding-name">TAVREK WENDREL</h2>
        <p>Your AI agent on Polymarket: inside rails, scored against the market.</p>
        {replay && (
          <Pill tone="accent">
            {updated ? "New in this version" : "Replay"} · nothing changes unless you act in a step
          </Pill>
        )}
      </div>
    </div>
  );
}

/**
 * Used for the steps after the welcome; each of those has a caption in the table above.
 */
function StepHead({ step, replay, updated }: Showing & { step: Step }) {
  return (
    <div className="tavrek-onboarding-brand">
      <BrandMark />
      <span className="tavrek-onboarding-name">TAVREK WENDREL</span>
      {replay && <Pill tone="accent">{updated ? "New" : "Replay"}</Pill>}
      <span className="tavrek-label">{headerCaptions[step]}</span>
    </div>
  );
}
