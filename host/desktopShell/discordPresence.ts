import { discordApplicationId, makerLinks, productLinks } from "#model/product/productLinks";

/** Ends the presence that is on; null while it is off. */
let presence: AbortController | null = null;

/**
 * Shows at Discord that the application is running. Without Discord on this computer nothing happens until
 * presence is stopped and started again.
 */
export async function startDiscordPresence(): Promise<void> {
  const applicationId = process.env.TAVREK_DISCORD_APP_ID ?? discordApplicationId;
  if (presence || !applicationId) return;
  const started = new AbortController();
  presence = started;
  try {
    const { showDiscordActivity } = await import("./showDiscordActivity");
    await showDiscordActivity(applicationId, describeActivity, started.signal);
  } catch {
    // Presence is optional: the application works the same without it.
  }
}

export function stopDiscordPresence(): void {
  presence?.abort();
  presence = null;
}

function describeActivity() {
  return {
    details: "Auto-trading on Polymarket",
    state: makerLinks.productPage,
    timestamps: { start: Date.now() },
    assets: { large_image: "tavrek", large_text: "Tavrek Wendrel" },
    instance: false,
    buttons: [
      { label: "Free Tools", url: makerLinks.toolsPage },
      { label: productLinks.makerName, url: makerLinks.community },
    ],
  };
}
