/*
 * Shows the market that is currently open, or an empty state that leads to Discover. The page only
 * reads the shared current market; choosing or clearing it happens elsewhere, and this component
 * then renders the other branch.
 */
import { GlassButton } from "#ui/glass/GlassButton";
import { EmptyState } from "#ui/kit/EmptyState";
import { PageFrame } from "#ui/kit/PageFrame";
import { useCurrentMarket } from "#ui/shell/currentMarket";
import type { PageProps } from "#ui/shell/pages/pageEntry";
import { OpenMarket } from "./OpenMarket";

/** One market in depth, and trading it by hand. */
export function MarketPage({ onNav }: PageProps) {
  const conditionId = useCurrentMarket();
  // An empty string counts as no market too, so OpenMarket never gets a blank id.
  if (conditionId) return <OpenMarket conditionId={conditionId} onNav={onNav} />;

  return (
    <PageFrame title="Market" subtitle="Open a market from Discover.">
      <EmptyState
        title="No market selected"
        description="Pick one on the Discover screen, or paste a condition id into its search box."
        action={
          <GlassButton variant="primary" onClick={() => onNav("discover")}>
            Go to Discover
          </GlassButton>
        }
      />
    </PageFrame>
  );
}
