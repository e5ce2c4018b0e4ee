/*
 * Lays out the guide as one page of sections in a fixed reading order, with two offer cards side
 * by side at the top. Both cards fill the same frame, OfferCard, with their own tone, icon, text
 * and buttons. Nothing here holds state or loads data; the buttons hand over to the video
 * component or to helpers that open links. The order of the sections in GuidePage is the order on
 * the page.
 */
import { ExternalLink, Gift, type LucideIcon, Play } from "lucide-react";
import type { ReactNode } from "react";
import { makerLinks, signUpLink, socialHandle } from "#model/product/productLinks";
import { GlassButton } from "#ui/glass/GlassButton";
import { PageFrame } from "#ui/kit/PageFrame";
import { openInBrowser } from "#ui/kit/share/openInBrowser";
import { openSocialProfile } from "#ui/kit/share/socialLinks";
import { SetupVideoButton } from "../../onboarding/video/SetupVideo";
import { CheatSheet, StrategyIntuition, TradeFlow } from "./engineSections";
import { GuideCard, type GuideTone } from "./guideBlocks";
import { RemoteSection } from "./RemoteSection";
import { OddPnl, ReadingTheDashboard, Tips } from "./resultSections";
import { ScriptsSection } from "./ScriptsSection";
import { AtAGlance, SafeTesting, Setup, TheTerminal } from "./startSections";
import "./guide.css";

interface OfferCardProps {
  tone: GuideTone;
  /**
   * Expects the component itself, Play and not an element made from it, because OfferCard renders
   * it with its own class and hides it from screen readers.
   */
  icon: LucideIcon;
  title: string;
  /**
   * Goes into the row of buttons under the text; several buttons are passed in a fragment.
   */
  actions: ReactNode;
  /**
   * Ends up inside a paragraph element, so it should be text or inline markup: a block such as a
   * div is not valid there.
   */
  children: ReactNode;
}

export function GuidePage() {
  return (
    <PageFrame
      title="Guide"
      subtitle="Both halves of the app: a terminal you drive by hand, and engines that trade while you are away."
    >
      <div className="tavrek-guide">
        <div className="tavrek-halves tavrek-section">
          <VideoCard />
          <SignUpCard />
        </div>
        <AtAGlance />
        <TheTerminal />
        <Setup />
        <SafeTesting />
        <TradeFlow />
        <CheatSheet />
        <ReadingTheDashboard />
        <OddPnl />
        <StrategyIntuition />
        <ScriptsSection />
        <RemoteSection />
        <Tips />
      </div>
    </PageFrame>
  );
}

/**
 * Offers the same guide in two ways, through the app's own video button and as a link for the
 * browser. Only the second carries the external mark, because it leaves the app.
 */
function VideoCard() {
  return (
    <OfferCard
      tone="loss"
      icon={Play}
      title="Watch the full setup & strategy guide"
      actions={
        <>
          <SetupVideoButton variant="primary" />
          <GlassButton onClick={() => openInBrowser(makerLinks.setupVideo)}>
            Watch on YouTube <ExternalMark />
          </GlassButton>
        </>
      }
    >
      The video shows your first session in seven steps: opening a Polymarket account through our link,
      connecting the wallet, adding an AI agent and going live. How the engines trade is explained below.
    </OfferCard>
  );
}

/**
 * The link goes through a wrapper because openInBrowser needs an address, while openSocialProfile
 * is passed as it is. The handle comes from the product links, so the tooltip and the button text
 * change together.
 */
function SignUpCard() {
  return (
    <OfferCard
      tone="purple"
      icon={Gift}
      title="New to Polymarket? Get up to $50 in trading credits."
      actions={
        <>
          <GlassButton variant="primary" onClick={() => openInBrowser(signUpLink)}>
            Sign up on Polymarket <ExternalMark />
          </GlassButton>
          <GlassButton title={`Open ${socialHandle} on X`} onClick={openSocialProfile}>
            Follow {socialHandle}
          </GlassButton>
        </>
      }
    >
      Polymarket offers trading credit to new users who sign up through our referral link, deposit and place a
      first trade. The offer and its terms are Polymarket's and can change. Sign up first, then connect your
      wallet here.
    </OfferCard>
  );
}

/**
 * The icon is renamed to a capitalised Icon because JSX reads a lower-case tag as an HTML element
 * and would not render the component.
 */
function OfferCard({ tone, icon: Icon, title, actions, children }: OfferCardProps) {
  return (
    <GuideCard tone={tone}>
      <div className="tavrek-guide-offer">
        <h2>
          <span className="tavrek-guide-mark">
            <Icon className="tavrek-icon" aria-hidden />
          </span>
          {title}
        </h2>
        <p>{children}</p>
        <div className="tavrek-actions">{actions}</div>
      </div>
    </GuideCard>
  );
}

/**
 * Decoration beside a button's words, so it is hidden from screen readers and the words have to
 * carry the meaning alone.
 */
function ExternalMark() {
  return <ExternalLink className="tavrek-icon tavrek-icon-sm" aria-hidden />;
}
