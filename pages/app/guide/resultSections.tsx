/*
 * Holds the guide's prose on reading results: what the dashboard figures mean, why a profit figure
 * can look odd, and habits worth keeping. The three sections are independent, take no props and
 * keep no state. Two numbers come from the main engine's defaults, the resolution interval and the
 * order expiry; the rest is fixed text. Page, button and setting names are typed out as well, so
 * renaming one elsewhere means editing it here.
 */
import {
  BookOpen,
  Briefcase,
  Calculator,
  CalendarDays,
  CircleCheck,
  Gavel,
  Percent,
  Power,
  RefreshCw,
  Wallet,
} from "lucide-react";
import { mainEngineDefaults as defaults } from "#model/config/mainEngineDefaults";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { Section } from "#ui/kit/Section";
import { GuideBullet, GuideBullets, GuideCard } from "./guideBlocks";

/**
 * The order of the bullets matters to the wording: Recent resolutions contrasts itself with "the
 * figures above", so it has to stay below the balance and P&L entries. ROI and Today P&L also
 * measure from different starting points, the session's beginning and midnight UTC, and their
 * texts should keep that apart.
 */
export function ReadingTheDashboard() {
  return (
    <Section title="Reading the dashboard">
      <GuideCard>
        <GuideBullets>
          <GuideBullet icon={Wallet} title="Total Balance">
            Your cash plus what your open positions are worth now. It is your wallet's balance, also in Paper,
            where nothing spends it; the imaginary money is on Track's Paper tab.
          </GuideBullet>
          <GuideBullet icon={Percent} title="ROI">
            This session's result as a percentage of the balance that the session began with. It stands in the
            top bar and under Session P&L; your result since the very start is All-time P&L.
          </GuideBullet>
          <GuideBullet icon={CalendarDays} title="Today P&L">
            How far the total balance has moved since midnight UTC; the Cockpit HUD shows it as Today. The
            Dashboard's Session P&L is the same measure, taken from the start of this session.
          </GuideBullet>
          <GuideBullet icon={Briefcase} title="Open Positions">
            Everything open or on order, beside the main engine's limit. Bot positions lists each one.
          </GuideBullet>
          <GuideBullet icon={CircleCheck} title="Recent resolutions">
            The last positions that settled, each with what it won or lost. Unlike the figures above, these no
            longer move. One marked <b>paper</b> was only simulated.
          </GuideBullet>
        </GuideBullets>
      </GuideCard>
    </Section>
  );
}

/**
 * The notice describes P&L as current balance minus starting balance. With a start of 100 and a
 * deposit of 50, both sides become 150 and the result stays 0, which is why a deposit counts as no
 * gain. The remedies below it assume that the reader has already waited a few minutes.
 */
export function OddPnl() {
  // The resolution interval is stored in seconds and divided by 60 for the text, without rounding:
  // 300 reads as 5 minutes, 90 as 1.5. The explicit space before it is needed because JSX drops
  // the line break there, which would join "every" to the number.
  return (
    <Section title="When P&L looks weird">
      <GuideCard>
        <NoticeBox tone="warn">
          <b>The day's P&L is a change of balance, not a sum of settled trades.</b> It moves with the prices
          of your open positions, and can dip for a moment while a fill or a payout lands. A deposit or
          withdrawal is taken out by moving the starting balance by the same amount, so it counts as neither
          gain nor loss.
        </NoticeBox>
        <p>
          If a figure still disagrees with Polymarket after a few minutes, one of these should put it right.
        </p>
        <GuideBullets>
          <GuideBullet icon={RefreshCw} title="Re-sync positions">
            Press Refresh on Bot positions. The engine reads the exchange's list of your positions again and
            corrects its own rows.
          </GuideBullet>
          <GuideBullet icon={Gavel} title="Resolution pass">
            Books the markets that have settled. It needs no button: the engine runs one every{" "}
            {defaults.resolutionCheckInterval / 60} minutes, or sooner if you lower “Resolution check” on Main
            Engine.
          </GuideBullet>
          <GuideBullet icon={Calculator} title="Rebuild P&L">
            The engine works out each stored result from what its market paid at settlement. For the trades
            you placed by hand, Reconcile fills on Track reads the exchange's ledger again.
          </GuideBullet>
          <GuideBullet icon={Power} title="Restart">
            If the engine has stopped, the top bar offers Start engine. If it runs but seems stuck, press
            Restart backend on Settings. Your positions stay open meanwhile.
          </GuideBullet>
        </GuideBullets>
      </GuideCard>
    </Section>
  );
}

/**
 * Settings appear here under the engine's own names, the same style that the cheat sheet uses for
 * allowed_categories. The order expiry is shown in seconds, just as the default holds it. The last
 * tip relies on the daily chart counting finished trades only, unlike the day's P&L described
 * under "When P&L looks weird", which moves with open positions.
 */
export function Tips() {
  return (
    <Section title="Tips">
      <GuideCard>
        <GuideBullets>
          <GuideBullet icon={BookOpen} title="Wait for a sample">
            Twenty trades are mostly luck. Let a few hundred signals resolve on a small balance before you go
            live in earnest. To compare two ideas, save each on Profiles and change one thing at a time.
          </GuideBullet>
          <GuideBullet icon={BookOpen} title="Trade what you know">
            Narrow <code>allowed_categories</code> to the markets you understand. You will notice a bad trade
            there long before the figures do.
          </GuideBullet>
          <GuideBullet icon={BookOpen} title="Let orders expire">
            An order that rests too long tends to fill just as the news turns against it.{" "}
            <code>order_expiration_sec</code> cancels it, after {defaults.orderExpirationSec} seconds by
            default.
          </GuideBullet>
          <GuideBullet icon={BookOpen} title="Trust the settled days">
            The Daily P&L chart under Trade history on the History page is your truest signal. It counts only
            trades that are over.
          </GuideBullet>
        </GuideBullets>
      </GuideCard>
    </Section>
  );
}
