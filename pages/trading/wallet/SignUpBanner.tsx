/*
 * Draws a card that invites the user to open an account with the exchange and opens the sign-up
 * link in the browser.
 */
import { Gift } from "lucide-react";
import { signUpLink } from "#model/product/productLinks";
import { GlassButton } from "#ui/glass/GlassButton";
import { Card } from "#ui/kit/Card";
import { openInBrowser } from "#ui/kit/share/openInBrowser";

/** For traders who have no account with the exchange yet. */
export function SignUpBanner() {
  // Doesn't check for a wallet itself: WalletPage mounts it only while the engine runs and has
  // reported that no key is saved. The icon is hidden from screen readers, as the text says it
  // all.
  return (
    <Card className="tavrek-signup">
      <div className="tavrek-connection">
        <Gift className="tavrek-icon tavrek-accent" aria-hidden />
        <div>
          <b>No Polymarket account yet? Make it with our link</b>
          <p>
            It is free and costs you nothing extra, and accounts made this way keep Tavrek Wendrel free and
            improving. Polymarket’s current offer for new users: up to $50 in trading credits for a $20
            deposit and a first trade. Then export the wallet’s private key and connect it here.
          </p>
        </div>
        <GlassButton onClick={() => openInBrowser(signUpLink)}>Sign up</GlassButton>
      </div>
    </Card>
  );
}
