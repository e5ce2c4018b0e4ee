import { GlassButton } from "../../glass/GlassButton";
import { BusyIcon } from "../../kit/BusyIcon";
import { useApp } from "../store/useApp";
import type { WalletTest } from "./useWalletCheck";

export interface WalletStepButtonProps {
  walletTest: WalletTest;
  onConnect: () => void;
}

/** The next thing to do about the wallet: test it, or connect one first. */
export function WalletStepButton({ walletTest, onConnect }: WalletStepButtonProps) {
  const hasKey = useApp(({ credentialsAll }) => credentialsAll?.mainnet.hasWalletKey);
  if (!hasKey) {
    return (
      <GlassButton className="tavrek-btn-sm" onClick={onConnect}>
        Connect a wallet
      </GlassButton>
    );
  }
  return (
    <GlassButton className="tavrek-btn-sm" disabled={walletTest.isTesting} onClick={walletTest.test}>
      {walletTest.isTesting && <BusyIcon isSmall />}
      Test wallet (derives credentials, reads balance)
    </GlassButton>
  );
}
