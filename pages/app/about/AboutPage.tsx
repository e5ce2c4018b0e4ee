/*
 * Puts together the About page: product card, link buttons, sign-up offer, risk texts and credits.
 * The web addresses come from the shared product links and are opened outside the app by
 * `openInBrowser`, either directly or through OutsideLink. Only ProductCard reads the state of the
 * app; the page around it is fixed content. What the card asks of the desktop side, such as
 * showing the data folder, goes through `run` from useAction.
 */
import { ExternalLink } from "lucide-react";
import {
  exchangeLinks,
  makerLinks,
  productLinks,
  productPageLabel,
  signUpLink,
} from "#model/product/productLinks";
import { tavrek } from "#ui/bridge";
import { GlassButton } from "#ui/glass/GlassButton";
import { ActionRow } from "#ui/kit/ActionRow";
import { Card } from "#ui/kit/Card";
import { missingMark } from "#ui/kit/formatters";
import { PageFrame } from "#ui/kit/PageFrame";
import { Section } from "#ui/kit/Section";
import { openInBrowser } from "#ui/kit/share/openInBrowser";
import { useAction } from "#ui/kit/useAction";
import { PracticeNote } from "#ui/shell/practice/PracticeNote";
import { useApp } from "#ui/shell/store/useApp";
import { useConfig } from "#ui/shell/store/useConfig";
import { OutsideLink } from "./OutsideLink";
import { RiskDisclosure } from "./RiskDisclosure";
import "./about.css";

/**
 * The label is also the React key, so two entries must not share one. Addresses are taken from the
 * product links, which keeps a changed address out of this page.
 */
const quickLinks = [
  { label: "Polymarket public site", url: exchangeLinks.site },
  { label: "Polymarket docs", url: exchangeLinks.docs },
  { label: "Polymarket CLOB API", url: exchangeLinks.clobApi },
  { label: "Tavrek Tools homepage", url: makerLinks.toolsPage },
];

export function AboutPage() {
  // The size of the sign-up offer stands twice, in the section's title and in the text below it,
  // so the two have to be changed together. The deposit of $20 is named only in the text.
  return (
    <PageFrame title="About" subtitle="Version, links, support, and credits.">
      <div className="tavrek-thirds tavrek-section">
        <ProductCard />
        <Card header="Quick links" className="tavrek-quick-links">
          {quickLinks.map(({ label, url }) => (
            <QuickLinkButton key={label} label={label} onClick={() => openInBrowser(url)} />
          ))}
        </Card>
      </div>
      <Section title="Sign up to Polymarket · up to $50 in trading credits">
        <Card>
          <ActionRow
            title="Don't have a Polymarket account yet?"
            text={
              <>
                Sign up through this link, deposit <b>$20</b> and place a first trade. Polymarket's current
                offer for new users is <b>up to $50 in trading credits</b>: credit to trade with, not cash.
                The amount and the terms are Polymarket's and can change. Where the link carries our referral,
                it costs you nothing and supports Tavrek's free tools.
              </>
            }
          >
            <GlassButton variant="primary" icon={ExternalLink} onClick={() => openInBrowser(signUpLink)}>
              Sign up on Polymarket
            </GlassButton>
          </ActionRow>
        </Card>
      </Section>
      <Section title="Risk & disclosure">
        <RiskDisclosure />
      </Section>
      <Section title="Credits">
        <Card>
          <p className="tavrek-card-body">
            Built with Electron, React, TypeScript and plain CSS; charts by uPlot, 3D scenes by three.js, the
            script editor by CodeMirror, icons by Lucide; bundled with Vite. Set in Chakra Petch, JetBrains
            Mono and Press Start 2P. The trading engine is a Python program of its own; the practice engine
            runs on Node.js. Brand & tooling by <OutsideLink url={makerLinks.site}>Tavrek</OutsideLink>.
          </p>
        </Card>
      </Section>
    </PageFrame>
  );
}

/**
 * A component of its own, so that a change of the engine's status or process id renders this card
 * again and not the whole page.
 */
function ProductCard() {
  // The values are picked one by one, so each selector returns the value itself and not a new
  // object on every call.
  const appVersion = useApp(({ appVersion }) => appVersion);
  const status = useApp(({ backend }) => backend.status);
  // May be missing; the card then shows the missing mark. The test there is `??`, so only null and
  // undefined count as missing.
  const pid = useApp(({ backend }) => backend.pid);
  // May be missing as well. The optional call leaves its place in the status line blank then,
  // where a plain `toUpperCase()` would throw and take the page down.
  const network = useConfig(({ network }) => network);
  // `run` is given functions, not promises already under way, so the desktop calls start inside
  // it.
  const { run } = useAction();
  // The path is asked for on each click and must be there before the folder can be shown. Both
  // calls sit in one async function, so a failure of either one rejects the promise that `run`
  // receives.
  const showDataFolder = async () => tavrek.app.showItemInFolder(await tavrek.app.getUserDataPath());

  // With the status "running", the network "paper" and the process id 4321, the line under the
  // version reads "Backend: running · PAPER · pid 4321".
  return (
    <Card className="is-two tavrek-product">
      <header>
        <span className="tavrek-product-logo" aria-hidden>
          T
        </span>
        <div>
          <h2>TAVREK WENDREL</h2>
          <p>Free Polymarket auto-trading bot · v{appVersion}</p>
          <p className="tavrek-hint">
            Backend: {status} · {network?.toUpperCase()} · pid {pid ?? missingMark}
          </p>
        </div>
      </header>
      <div className="tavrek-product-buttons">
        <GlassButton isSmall icon={ExternalLink} onClick={() => openInBrowser(makerLinks.productPage)}>
          {productPageLabel}
        </GlassButton>
        <GlassButton isSmall icon={ExternalLink} onClick={() => openInBrowser(makerLinks.community)}>
          Discord
        </GlassButton>
        <GlassButton isSmall onClick={() => run(showDataFolder)}>
          Open data folder
        </GlassButton>
        <GlassButton
          isSmall
          title="Re-show the first-run setup walkthrough"
          onClick={() => run(() => tavrek.state.resetOnboarding())}
        >
          Replay onboarding
        </GlassButton>
      </div>
      <p>
        Tavrek Wendrel is part of <b>Tavrek</b>'s suite of small, free tools. To support it without paying,
        follow <OutsideLink url={makerLinks.site}>{productLinks.makerName}</OutsideLink>, or sign up to
        Polymarket through our link below.
      </p>
      <PracticeNote />
    </Card>
  );
}

/**
 * Is given an action and no address, so what a click opens is decided by the page. The explicit
 * button type keeps it from submitting, should it ever stand in a form.
 */
function QuickLinkButton({ label, onClick }: { label: string; onClick: () => void }) {
  // The icon is hidden from assistive technology, which leaves the label alone as the button's
  // name.
  return (
    <button type="button" onClick={onClick}>
      {label}
      <ExternalLink className="tavrek-icon tavrek-icon-sm tavrek-muted" aria-hidden />
    </button>
  );
}
