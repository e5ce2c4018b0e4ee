/*
 * Holds the introductory part of the guide: a summary in tiles, a tour of the three terminal
 * pages, the setup steps, and ways to practise before staking real money. The sections are static
 * and independent, with no props, state or calls to the engine. Unlike the engine sections, they
 * read nothing from the config, so each number in them is fixed text that has to be kept true by
 * hand. Their structure comes from the shared guide blocks, which decide where plain text will do
 * and where paragraphs are needed.
 */
import {
  AlarmClock,
  ChartCandlestick,
  Cpu,
  Gavel,
  Layers,
  Radar,
  Scale,
  ShieldCheck,
  TrendingUp,
  Wallet,
} from "lucide-react";
import { Section } from "#ui/kit/Section";
import { GuideCard, GuideStep, GuideSteps, GuideTile, GuideTopic, PageName } from "./guideBlocks";

/**
 * The sizing tile carries the guide's worked example of edge: a confidence of 62% less the 55%
 * implied by a price of 55¢ leaves 7 points. Confidence and price are compared on the same 0 to
 * 100 scale, and the cheat sheet's "Min edge" is measured in these same points.
 */
export function AtAGlance() {
  // The description comes first because the tiles and later sections name pages that a reader may
  // not have in the sidebar. Each tile puts its children in a paragraph, so the bold words are
  // inline elements and the text has no paragraphs of its own.
  return (
    <Section
      title="At a glance"
      description="If a page named here is not in your sidebar, choose Advanced in the top bar."
    >
      <div className="tavrek-thirds tavrek-guide-glance">
        <GuideTile icon={ChartCandlestick} title="A terminal, first">
          <b>Discover</b>, <b>Market</b> and <b>Track</b> are for trading by hand, every day: find a market,
          study it, place an order and see what came of it. The engines are optional. Each stays off until you
          switch it on, and the terminal needs none of them.
        </GuideTile>
        <GuideTile icon={Radar} title="Two scanners">
          The <b>whale tracker</b> follows large taker fills: someone paid the spread to get in now. The{" "}
          <b>momentum tracker</b> looks for markets where price and volume disagree. What they find is listed
          on Signals.
        </GuideTile>
        <GuideTile icon={TrendingUp} title="Edge-based sizing">
          <b>Edge</b> is a signal's confidence minus the probability that the price implies: 62% at 55¢ is 7
          points. The stake grows in a straight line with the edge, and your hard limits cap it.
        </GuideTile>
        <GuideTile icon={ShieldCheck} title="Risk gates everywhere">
          An entry has to pass them all: no duplicate in the same market or event, the most open positions,
          the most new positions a day, the exposure ceiling, the daily stop-loss and the cash reserve.
        </GuideTile>
      </div>
    </Section>
  );
}

/**
 * The lead promises three pages in the order of use, so the steps must remain three and stay in
 * that order: find a market, study it, then see what came of the order. The numbers come from each
 * step's place in the list, not from the titles.
 */
export function TheTerminal() {
  // The topic brings its own paragraph because GuideTopic wraps its children in a div, whereas
  // steps and tiles wrap theirs in a paragraph already. Its rule, a dash instead of zero for an
  // unknown value, also explains the tile on resolution risk: with three checks answered there is
  // no score at all, with four there is one.
  return (
    <Section title="The terminal — Discover, Market, Track">
      <div className="tavrek-stack">
        <GuideCard>
          <p className="tavrek-guide-lead">
            A bot watches one thing and asks whether to act on it now. A terminal answers a wider question:{" "}
            <b>what is going on in any market you care to name?</b> It takes three pages, in the order you
            would use them.
          </p>
          <GuideSteps>
            <GuideStep title="Discover — what is happening">
              See what is new, what closes soon, what trades most and what moved furthest in the last day.
              Search for anything else, and star a market to keep it on your watchlist.
            </GuideStep>
            <GuideStep title="Market — is this one worth trading">
              One market in depth: its price history, order book, recent trades and the rules it resolves by.
              The ticket beside them shows side, size, price and cost before anything is sent.
            </GuideStep>
            <GuideStep title="Track — what you actually did">
              Your positions, resting orders and fills. The cost basis is <b>average cost</b>, taken from
              Polymarket's own ledger: the prices you got, not the ones you asked for.
            </GuideStep>
          </GuideSteps>
          <GuideTopic title="The one rule worth knowing">
            <p>
              <b>A value that nobody could produce shows “—”, never zero.</b> A market without volume data
              reads “—”, since $0 would claim that nobody traded. A position without a cost basis is left out
              of the totals instead of counting as free. And a chart draws no line across hours without
              trades, because there was no price to draw.
            </p>
          </GuideTopic>
        </GuideCard>
        <div className="tavrek-thirds">
          <GuideTile icon={Gavel} title="Resolution risk">
            You can be right about the event and still lose on the wording. Eleven checks ask who resolves the
            market, on what source and how ambiguously. The score counts only the checks that could be
            answered; with fewer than four there is none.
          </GuideTile>
          <GuideTile icon={Scale} title="The same question on Kalshi">
            Where Kalshi lists the same question, Market shows both venues' lines and books side by side. It
            is a second opinion and <b>read only</b>: nothing is ever traded there.
          </GuideTile>
          <GuideTile icon={AlarmClock} title="Standing instructions">
            Leave a stop loss, a take profit or an alert, with its trigger in points of probability. Track
            lists them and cancels them. One that fires is held to the same checks as an order you place by
            hand.
          </GuideTile>
        </div>
      </div>
    </Section>
  );
}

/**
 * The steps depend on one another. The key exported in the second is what the third asks for, the
 * wallet has to be connected before Live can send orders, and the limits are tuned before an
 * engine is started. Moving a step means rereading the ones around it.
 */
export function Setup() {
  // Page names use PageName with an icon chosen here by hand, so the icon has to be changed along
  // with the sidebar's. The explicit space after "press" keeps it apart from the bold button name,
  // since JSX removes whitespace that contains a line break.
  return (
    <Section title="Setup in 5 minutes">
      <GuideCard>
        <GuideSteps>
          <GuideStep title="Fund a Polygon wallet with USDC">
            Polymarket trades in USDC on the Polygon network. Use <b>a wallet made for this alone</b>, and put
            in only what you are ready to lose.
          </GuideStep>
          <GuideStep title="Export that wallet's private key">
            If you log in to Polymarket by email or Google, it is under Settings → Export private key; copy
            your deposit wallet's address as well. A browser wallet shows the key in its account details.
          </GuideStep>
          <GuideStep title="Connect it on the Wallet page">
            Open <PageName icon={Wallet}>Wallet</PageName>, paste the key and the deposit wallet, and press{" "}
            <b>Save & connect</b>, then <b>Test</b>. The key stays on this computer, encrypted by the system's
            keystore (the page warns you if there is none), and orders are signed here.
          </GuideStep>
          <GuideStep title="Tune the settings">
            Choose Advanced in the top bar and open <PageName icon={Cpu}>Main Engine</PageName> for the gates,
            sizing and limits. <b>Example settings</b> there show how they work together. Keep a version you
            like with <b>Save as Profile</b>; it waits for you on <PageName icon={Layers}>Profiles</PageName>.
          </GuideStep>
          <GuideStep title="Start small, then scale">
            In <b>Paper</b> nothing is sent to the exchange. In <b>Live</b>, an engine that you have started
            sends real orders, and each engine has a switch of its own. Start one, keep the stakes small, and
            raise them only when its record gives you a reason.
          </GuideStep>
        </GuideSteps>
      </GuideCard>
    </Section>
  );
}

/**
 * The lead announces three ways to learn, so adding or removing a step also means changing that
 * count. They run from imaginary money on real markets, through fully simulated markets, to a
 * small real stake; only the last shows how real orders fill.
 */
export function SafeTesting() {
  // The tone gives the whole card its has-tone and is-win classes. The shield in the lead repeats
  // the mark markup of GuideTile by hand, because GuideCard has no icon of its own. The footnote
  // limits what Paper results prove: by its rule, a resting buy at 40¢ is still unfilled while the
  // market trades at 40¢, and fills once it trades at 39¢.
  return (
    <Section title="Test safely before risking real money">
      <GuideCard tone="win">
        <p className="tavrek-guide-lead has-mark">
          <span className="tavrek-guide-mark">
            <ShieldCheck className="tavrek-icon" aria-hidden />
          </span>
          Polymarket has no demo account: it trades real USDC only. Here are three ways to learn before a
          mistake gets expensive.
        </p>
        <GuideSteps>
          <GuideStep title="Paper trading (real markets, no money, no wallet)">
            The application starts in Paper. Your orders fill against the real order books, fees included,
            with imaginary money. The Paper tab on Track keeps the score and resets it whenever you like.
          </GuideStep>
          <GuideStep title="The Simulation build (no wallet, no risk)">
            Where no trading engine is installed, the <b>practice engine</b> takes its place, and the window
            says so. Its markets and money are simulated, also in Live, and it connects to nothing. It teaches
            you the controls; its results say nothing about a strategy.
          </GuideStep>
          <GuideStep title="A tiny dedicated wallet">
            Only real orders show real fills. Put $20 or so in a wallet of its own, lower the hard cap per
            trade to a few dollars, and watch the first trades from entry to settlement.
          </GuideStep>
        </GuideSteps>
        <p className="tavrek-guide-footnote">
          Paper fills a resting order only once the market trades through its price, and it never moves the
          real book, so large orders look better than they would be. Whoever has your private key has your
          money: paste it on the Wallet page and nowhere else. None of the strategies has a proven edge.
        </p>
      </GuideCard>
    </Section>
  );
}
