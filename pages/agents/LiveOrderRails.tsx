/*
 * Tells in one sentence which limits still bind a live buy, with both caps taken from the
 * configuration.
 */
import type { AppConfig } from "#model/config/appConfig";
import { formatUsd } from "#ui/kit/formatters";
import { useConfig } from "#ui/shell/store/useConfig";

/** What holds an agent's live buys back even when nobody is asked. */
export function LiveOrderRails() {
  const config = useConfig();
  return (
    <p>
      Every buy still needs a forecast that clears your minimum edge after Polymarket's fee, and{" "}
      {describeCaps(config)}.
    </p>
  );
}

function describeCaps({ mcpMaxOrderUsd: perOrder, mcpDailySpendUsd: perDay }: AppConfig): string {
  if (perOrder > 0 && perDay > 0) {
    return `stays inside ${formatUsd(perOrder)} per order and ${formatUsd(perDay)} per day`;
  }
  // At least one cap is absent here, so each is told by itself: 0 per order beside a daily cap
  // starts with "has no cap per order and a cap of".
  const cap = (usd: number) => (usd > 0 ? `a cap of ${formatUsd(usd)}` : "no cap");
  return `has ${cap(perOrder)} per order and ${cap(perDay)} per day`;
}
