/*
 * Shows the notices, the banner, the confirmation box and the empty and loading states with fixed
 * texts. It holds no state, and its buttons have no click handler, so they are there to be looked
 * at only.
 */
import { GlassButton } from "#ui/glass/GlassButton";
import { Banner } from "#ui/kit/Banner";
import { EmptyState } from "#ui/kit/EmptyState";
import { LoadingNote } from "#ui/kit/LoadingNote";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { Section } from "#ui/kit/Section";
import { Sample } from "./Sample";

/**
 * The confirmation box is written out as markup with its classes, not drawn by a kit component, so
 * a change to such a box elsewhere doesn't reach it. Its sum is typed by hand as well: 10 at 38¢
 * makes $3.80. Section stands outside a Sample, because it brings a title of its own. Its empty
 * state has just a description, which shows that title and action can be left out.
 */
export function NoticeSamples() {
  return (
    <>
      <Sample title="Notices">
        <NoticeBox>This market has resolved in your favour — a won position is redeemed, not sold.</NoticeBox>
        <NoticeBox tone="warn">The exchange trades in steps of 1¢, so your price becomes 62¢.</NoticeBox>
        <Banner
          tone="loss"
          title="Trading engine is offline"
          action={<GlassButton>Restart engine</GlassButton>}
        >
          No trades or balance updates are running.
        </Banner>
      </Sample>
      <Sample title="The last look, in Paper">
        <div className="tavrek-confirm tavrek-lit is-paper">
          <span className="tavrek-hint tavrek-warn">Simulated — no real money moves</span>
          <p>Buying 10 NO at 38¢ for $3.80.</p>
          <div className="tavrek-actions">
            <GlassButton>Cancel</GlassButton>
            <GlassButton variant="primary">Confirm</GlassButton>
          </div>
        </div>
      </Sample>
      <Sample title="Empty and loading">
        <EmptyState
          title="No resting orders"
          description="Limit orders you have working on the book show up here."
          action={<GlassButton>Discover markets</GlassButton>}
        />
        <LoadingNote />
      </Sample>
      <Section title="Section" description="Says in a line or two what its settings are for.">
        <EmptyState description="Its content." />
      </Section>
    </>
  );
}
