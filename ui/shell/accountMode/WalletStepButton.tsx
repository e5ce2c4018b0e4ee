/*
 * Offers one button for the wallet step, either connecting a wallet or testing the saved one,
 * depending on the mainnet key in the store.
 */
import { GlassButton } from "#ui/glass/GlassButton";
import { useApp } from "../store/useApp";
import type { WalletTest } from "./useWalletCheck";

export interface WalletStepButtonProps {
  walletTest: WalletTest;
  onConnect: () => void;
}

/** The next thing to do about the wallet: test it, or connect one first. */
export function WalletStepButton({ walletTest, onConnect }: WalletStepButtonProps) {
  // Undefined while credentialsAll is missing, which leads to the connect button just as a missing
  // key does.
  const hasKey = useApp(({ credentialsAll }) => credentialsAll?.mainnet.hasWalletKey);
  if (!hasKey) {
    return (
      <GlassButton isSmall onClick={onConnect}>
        Connect a wallet
      </GlassButton>
    );
  }
  return (
    <GlassButton
      isSmall
      disabled={walletTest.isTesting}
      isBusy={walletTest.isTesting}
      onClick={walletTest.test}
    >
      Test wallet (derives credentials, reads balance)
    </GlassButton>
  );
}
