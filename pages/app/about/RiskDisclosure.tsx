/*
 * Shows the risk and liability texts as a list of terms, each a short lead with its explanation.
 * The texts sit in one record outside the component, which walks through it and has no props or
 * state. Entries are plain strings, or fragments where bold words or a link are needed.
 */
import type { ReactNode } from "react";
import { exchangeLinks } from "#model/product/productLinks";
import { Card } from "#ui/kit/Card";
import { OutsideLink } from "./OutsideLink";

/**
 * The key is the visible lead, full stop included. Entries appear in the order written here, since
 * JavaScript keeps insertion order for such keys; a lead that is a whole number would jump to the
 * front. Some entries state how the app behaves, such as which services it contacts and what the
 * offline switch stops, so a change there has to be carried over into these sentences.
 */
const disclosures: Record<string, ReactNode> = {
  "Not advice.":
    "Tavrek Wendrel, its strategies, signals and scores are for information and education only. Nothing in it is financial, investment, legal or tax advice, and its authors are not registered advisers, brokers or fiduciaries.",
  "Real risk of loss.":
    "In Live, this app places real orders on Polymarket with real USDC. Event contracts can lose some or all of the money you put into them. Automated trading can lose money quickly, also while you are away from the screen. Trade only what you can afford to lose.",
  "Strategies are unproven.": (
    <>
      The strategies that come with the app are heuristics with <b>no proven, fee-adjusted edge</b>. They have
      not been validated out of sample and carry no guarantee. Past results, backtests and paper trading do
      not predict what your money will do.
    </>
  ),
  "Provided as-is.":
    "The software is free and comes without warranty of any kind. It may have faults that cause wrong or missed orders, or show a wrong P&L. To the extent the law allows, its authors accept no liability for any loss; your sole remedy is to stop using it.",
  "Your responsibility.": (
    <>
      You alone answer for every order placed from this app, whether you, an engine, a script or an AI agent
      sent it. It is up to you to follow{" "}
      <OutsideLink url={exchangeLinks.terms}>Polymarket's Terms of Service</OutsideLink>, including whether
      automated trading is allowed on your account, and the rules on eligibility, age and taxes and all other
      laws where you live. Keeping your <b>wallet private key</b> safe is also up to you: use a dedicated
      trading wallet that holds only what you trade with.
    </>
  ),
  "No usage data.": (
    <>
      The app sends no telemetry. It talks to Polymarket, to public feeds such as Coinbase's for coin prices
      and, for read-only price comparison, to Kalshi. The terminal's hosts are listed with live counts in{" "}
      <b>Settings → Data & privacy</b>, where the offline switch stops the terminal's requests. It does not
      stop the trading engines, and Discord presence, AI providers, the Kalshi comparison and the
      remote-control bots connect by their own switches. An AI provider receives what an analysis or an agent
      sends it. The bots send what you ask for, and a notice when a standing instruction fires or is blocked.
    </>
  ),
  "Affiliate & affiliation.": (
    <>
      Polymarket links on this page may be referral links, for which Tavrek can earn a reward at no cost to
      you. Tavrek Wendrel is an independent product, <b>not affiliated with, endorsed by, or sponsored by</b>{" "}
      Polymarket or Discord.
    </>
  ),
};

/**
 * The lead also serves as React key, which works because a record cannot hold the same key twice.
 */
export function RiskDisclosure() {
  // HTML allows a `div` around each term and its description inside a `dl`, which gives every pair
  // one element to carry the key.
  return (
    <Card footer="By downloading, building or running this software you accept these terms and the full disclaimer that comes with it, shown in the first-run setup.">
      <dl className="tavrek-disclosures">
        {Object.entries(disclosures).map(([lead, text]) => (
          <div key={lead}>
            <dt>{lead}</dt>
            <dd>{text}</dd>
          </div>
        ))}
      </dl>
    </Card>
  );
}
