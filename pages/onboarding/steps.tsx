/*
 * Renders the bodies of the setup wizard's steps: a welcome, the disclaimer, connecting an AI
 * agent and choosing how to start. The steps save nothing themselves; what the user decides leaves
 * through callbacks given as props, and facts such as whether the app is live or the terms were
 * accepted come in the same way. The one piece of state held here is which card is highlighted in
 * the last step. That step also reads the paper bankroll from the app store, to quote it in its
 * text.
 */
import { ExternalLink } from "lucide-react";
import { useState } from "react";
import { signUpLink } from "#model/product/productLinks";
import { GlassButton } from "#ui/glass/GlassButton";
import { Acknowledgement } from "#ui/kit/fields/Acknowledgement";
import { formatNumber } from "#ui/kit/formatters";
import { InfoTile } from "#ui/kit/InfoTile";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { openInBrowser } from "#ui/kit/share/openInBrowser";
import { ChoiceCard } from "#ui/kit/wizard/ChoiceCard";
import { Tag } from "#ui/kit/wizard/Tag";
import { WizardFooter } from "#ui/kit/wizard/WizardFooter";
import { PracticeNote } from "#ui/shell/practice/PracticeNote";
import { useApp } from "#ui/shell/store/useApp";
import { ConnectAgentPanel, type ConnectAgentPanelProps } from "../agents/connect/ConnectAgentPanel";
import { useServerName } from "../agents/connect/useServerName";
import { SetupVideoCard } from "./video/SetupVideo";

/**
 * Tile titles mapped to their texts. The title is also the React key, and the tiles appear in the
 * order written here, because an object keeps its string keys in insertion order. A title that
 * reads as a whole number, such as "24", would break that and jump to the front.
 */
const features = {
  "AI agents (MCP)": "Your agent, on a local server only it can reach.",
  "Forecast first": "No buy without a forecast that beats the price after fees.",
  "Paper by default": "Real books, imaginary money. Live is its own switch.",
  "Forecast scoreboard": "Brier vs the market, per agent.",
  "Whale tracker": "$2.5k+ taker orders, scored.",
  "Momentum scanner": "Trade-cluster contrarian fades.",
  "Copy trading & Perps": "Each its own engine and its own switch.",
  "Strategy scripts": "Write your own, with money rails.",
};

/**
 * Takes no props and reports nothing, so the wizard can move past it without waiting for an
 * answer. The sign-up box comes first, then the video card, which opens its player over the wizard
 * and needs no state from here.
 */
export function WelcomeStep() {
  return (
    <>
      <div className="tavrek-box tavrek-onboarding-signup">
        <div>
          <b>Start here: make your Polymarket account with our link</b>
          <p className="tavrek-hint">
            It's free, takes about two minutes and costs you nothing extra. Accounts made through this link
            keep Tavrek Wendrel free and improving, so please use it. Deposit $20 and make a first trade to
            earn up to $50 in trading credits (Polymarket's current new-user offer). Paper mode needs no
            account at all.
          </p>
        </div>
        <SignUpButton>Sign up on Polymarket</SignUpButton>
      </div>
      <SetupVideoCard />
      <p>
        Connect the AI agent you already use (Claude Desktop, Claude Code, Cursor, Codex, Windsurf or VS Code)
        and it can read every market, commit to a forecast and trade on paper against the real order book.
        Every forecast is scored against the market price once the market resolves, so you learn whether it
        beats the market before a dollar is at risk.
      </p>
      <p>
        The terminal (Discover, Market, Track) is the manual side, and the automatic engines are still here.
        Everything runs locally, and your wallet key never leaves this computer.
      </p>
      <div className="tavrek-onboarding-features">
        {Object.entries(features).map(([title, body]) => (
          <InfoTile key={title} title={title} body={body} />
        ))}
      </div>
    </>
  );
}

/**
 * Shared by the welcome and disclaimer steps, so that both open the same link and only the wording
 * differs. It accepts plain text only, since the icon is already set here.
 */
function SignUpButton({ children }: { children: string }) {
  return (
    <GlassButton isSmall icon={ExternalLink} onClick={() => openInBrowser(signUpLink)}>
      {children}
    </GlassButton>
  );
}

/**
 * The position of a statement is its index in the `ticks` prop, so reordering these moves existing
 * ticks to other statements. The first one also carries the note about an earlier acceptance.
 * Adding a statement means that the owner of `ticks` must supply one more entry.
 */
const acknowledgements = [
  "I've read the disclaimer and accept the risks of auto-trading.",
  "I confirm I am legally eligible to use Polymarket in my jurisdiction and accept full responsibility for my trading.",
];

/**
 * The ticks are owned by the caller, which also has to decide whether the user may go on: this
 * step draws the boxes but holds nobody back.
 */
export interface DisclaimerStepProps {
  /**
   * Chooses the closing notice only: how to leave Live, or what Paper means. The statements are
   * the same in both modes.
   */
  isLive: boolean;
  /** Accepted before: it is here to be read again. */
  isAccepted: boolean;
  /**
   * One entry for each statement, in the same order. A missing entry is drawn as unticked, but
   * ticking it throws a RangeError, because `with` refuses an index beyond the end of the array;
   * an empty array is therefore not a valid start.
   */
  ticks: readonly boolean[];
  /**
   * Receives a complete new array, not a single change. The old one stays untouched, so a state
   * setter sees a new reference and renders again.
   */
  onChange: (ticks: boolean[]) => void;
}

/**
 * Ticking the second box while `ticks` is [false, false] calls `onChange` with [false, true]. Once
 * `isAccepted` is set, both boxes are drawn ticked and disabled whatever `ticks` holds, so an
 * earlier acceptance can't be withdrawn here.
 */
export function DisclaimerStep({ isLive, isAccepted, ticks, onChange }: DisclaimerStepProps) {
  return (
    <>
      <NoticeBox tone="bad">
        <b>Disclaimer.</b> Tavrek Wendrel is provided as-is and free. Auto-trading involves risk, all profit
        and loss is your own, and nobody guarantees that you earn anything. You alone are responsible for
        following Polymarket's terms of service and the law where you live. An AI agent can be wrong with
        total confidence. Once the app is Live, the engines and any agent set live trade real money: start
        with a small balance that you can afford to lose.
      </NoticeBox>
      {acknowledgements.map((text, index) => (
        <Acknowledgement
          key={text}
          checked={isAccepted || ticks[index] === true}
          disabled={isAccepted}
          onChange={(isTicked) => onChange(ticks.with(index, isTicked))}
        >
          {text}
          {isAccepted && index === 0 && (
            <span className="tavrek-hint">
              {" "}
              You accepted this when you set up the app. It stays accepted; it is here to re-read.
            </span>
          )}
        </Acknowledgement>
      ))}
      {isLive ? (
        <NoticeBox tone="bad">
          The app is <b>LIVE</b>. “Start on paper” at the end leaves Live.
        </NoticeBox>
      ) : (
        <NoticeBox tone="warn">
          You start in <b>PAPER</b>: Polymarket's real order books, imaginary money, no wallet needed. The
          terminal, your phone and your AI agents trade paper, and the engines (Main Engine, Crypto, Copy
          Trading, Perps, live Scripts) send nothing. Real money needs a connected wallet and switching the
          app to Live in Settings. Even then each engine has its own switch, off by default, and turning one
          on never turns on another.
        </NoticeBox>
      )}
      <PracticeNote />
      <div className="tavrek-onboarding-reminder">
        <SignUpButton>No Polymarket account yet? Make it with our link</SignUpButton>
        <p className="tavrek-hint">
          It's free and keeps Tavrek Wendrel developed. A $20 deposit and a first trade earn up to $50 in
          trading credits (Polymarket's offer).
        </p>
      </div>
    </>
  );
}

/**
 * Derived from the panel's own props, so a changed signature there shows up here as a type error.
 * `Required` obliges the wizard to pass all three, even where the panel itself would let them be
 * left out.
 */
export type AgentStepProps = Required<
  Pick<ConnectAgentPanelProps, "runner" | "onChooseRunner" | "onAutopilot">
>;

/**
 * Hands its props straight to the panel, so the chosen runner lives with the caller.
 * `paperDefault` and `autopilotSetup` are written after the spread and would therefore win over
 * props of the same name. The server name is looked up just to complete the sample prompt below
 * the panel.
 */
export function AgentStep(choice: AgentStepProps) {
  const serverName = useServerName();
  return (
    <>
      <h2>Connect your AI agent</h2>
      <p>
        Don't use Claude, Cursor or Codex? Pick <b>In-app Autopilot</b>: nothing is installed, and the app
        runs the agent itself with an AI you choose, free ones on your own computer included.
      </p>
      <p className="tavrek-hint">
        Connecting the client you use switches on the local agent server and, if agent trading is off, sets it
        to paper. Nothing here can turn on live trading: that has its own switch on the AI Agents page. The
        client's configuration holds no token.
      </p>
      <div className="tavrek-onboarding-connect">
        <ConnectAgentPanel {...choice} paperDefault autopilotSetup="callback" />
      </div>
      <p className="tavrek-hint">
        Then ask it something like: “Use {serverName}. Check get_status, look through markets closing soon,
        read the rules, and record honest forecasts.” Not using an AI agent? Skip this: nothing is switched on
        unless you connect one.
      </p>
    </>
  );
}

/**
 * The step decides nothing about trading modes: it tells the caller which way was picked, and the
 * caller carries it out.
 */
export interface StartStepProps {
  isLive: boolean;
  /**
   * While true, both start buttons are disabled and the footer gets no back handler, so the user
   * can't start a second action or leave during the first. The cards can still be selected.
   */
  isBusy: boolean;
  onBack: () => void;
  /**
   * Called by the footer button, not by selecting the wallet card.
   */
  onWallet: () => void;
  onPaper: () => void;
}

/**
 * Selecting a card only moves the emphasis between the footer buttons. Both buttons stay usable
 * and each calls its own callback: with the wallet card selected, "Start on paper" still runs
 * `onPaper`.
 */
export function StartStep({ isLive, isBusy, onBack, onWallet, onPaper }: StartStepProps) {
  // Undefined as long as the store has no config, and passed to the formatter in that state too.
  // The same figure appears in the paper card and in the practice note, so the two can't disagree.
  const bankrollUsd = useApp(({ config }) => config?.terminalPaperBankrollUsd);
  // Starts on paper and is never reported to the caller. Being local, it falls back to paper when
  // the step is mounted again.
  const [choice, setChoice] = useState<"paper" | "wallet">("paper");
  return (
    <>
      <h2>How do you want to start?</h2>
      <ChoiceCard
        title="Start on paper (no wallet needed)"
        badge={<Tag>Recommended</Tag>}
        selected={choice === "paper"}
        onClick={() => setChoice("paper")}
      >
        Polymarket's real markets and order books with imaginary money — ${formatNumber(bankrollUsd)} to
        start. The terminal, your phone and your AI agents all work, and none of them can spend real money.
        {isLive && (
          <span className="tavrek-warn">
            {" "}
            Stops and exits of real positions pause until you are Live again.
          </span>
        )}
      </ChoiceCard>
      <ChoiceCard
        title="I have a Polymarket account — connect my wallet"
        selected={choice === "wallet"}
        onClick={() => setChoice("wallet")}
      >
        Opens the Wallet page. Export your private key and copy your deposit-wallet address from Polymarket,
        paste both, then press "Save & connect" and "Test". Turn on auto-redeem at Polymarket (Settings →
        Trading), so that winnings convert to cash.
        {!isLive &&
          ' The app still starts on Paper: going Live is its own step in Settings ("Paper | Live"), whenever you are ready.'}
      </ChoiceCard>
      <PracticeNote>
        It comes with a sample past and a practice wallet, so your balance won't start at $
        {formatNumber(bankrollUsd)}.
      </PracticeNote>
      <WizardFooter onBack={isBusy ? undefined : onBack}>
        <GlassButton
          variant={choice === "wallet" ? "primary" : "default"}
          disabled={isBusy}
          onClick={onWallet}
        >
          Connect a wallet
        </GlassButton>
        <GlassButton variant={choice === "paper" ? "primary" : "default"} disabled={isBusy} onClick={onPaper}>
          Start on paper
        </GlassButton>
      </WizardFooter>
    </>
  );
}
