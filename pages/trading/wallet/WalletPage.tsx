/*
 * Lays out the wallet page: connection state, sign-up banner, key form and security notes. Wallet
 * status and backend state come from the app store, and the credentials are read again when the
 * page opens and whenever the connection comes or goes. WalletKeyForm does the changing and calls
 * readAgain, handed to it as onSaved, to bring the store up to date. A null wallet means that the
 * engine hasn't told yet, which the page keeps apart from a wallet without a key.
 */
import { PlugZap, RefreshCw, Unplug } from "lucide-react";
import { type ReactNode, useEffect } from "react";
import type { CredentialStatus } from "#model/engine/credentials";
import { tavrek } from "#ui/bridge";
import { GlassButton } from "#ui/glass/GlassButton";
import { Card } from "#ui/kit/Card";
import { PageFrame } from "#ui/kit/PageFrame";
import { usePolledData } from "#ui/kit/polling/usePolledData";
import { Section } from "#ui/kit/Section";
import type { PageProps } from "#ui/shell/pages/pageEntry";
import { useIsPractice } from "#ui/shell/practice/PracticeNote";
import { EngineDownBanner } from "#ui/shell/services/EngineDownBanner";
import { useApp } from "#ui/shell/store/useApp";
import { useBackendRunning } from "#ui/shell/store/useBackendRunning";
import { useEngineDownText } from "#ui/shell/store/useEngineDownText";
import { SignUpBanner } from "./SignUpBanner";
import { WalletKeyForm } from "./WalletKeyForm";
import "./wallet.css";

/** Connects the wallet that trades in Live. */
export function WalletPage({ title }: PageProps) {
  const isEngineRunning = useBackendRunning();
  const downText = useEngineDownText("your wallet");
  const wallet = useApp(({ credentials }) => credentials);
  // authOk counts only while the engine runs, so a value left over from before a stop doesn't show
  // as connected.
  const isConnected = useApp(({ backend }) => isEngineRunning && backend.authOk);
  const refresh = useApp(({ refresh }) => refresh);
  // Undefined until the path arrives; the subtitle shows "…" in its place meanwhile.
  const { data: dataFolder } = usePolledData(() => tavrek.app.getUserDataPath(), 0);
  // Tells the platform by the path: a backslash, as in C:\Users, means Windows. Until the folder
  // is known the answer is no.
  const isWindows = dataFolder?.includes("\\") ?? false;
  const isEncrypted = isWindows && !wallet?.keyStoredUnencrypted;

  // biome-ignore lint/correctness/useExhaustiveDependencies: a connection that comes or goes changes the status
  useEffect(() => void refresh.credentials(), [refresh, isConnected]);

  // Reads one after the other, and a read that rejects keeps the later ones from running.
  const readAgain = async () => {
    await refresh.credentials();
    await refresh.account();
    await refresh.backend();
  };
  // The sign-up banner needs a running engine and a status that says no key. Without the test for
  // wallet it would flash up on each start, before the first answer. The line under "Connection"
  // gives the reason for the outage while the engine is down, and the wallet otherwise.
  return (
    <PageFrame
      title={title}
      subtitle={`Connect a Polygon wallet to trade on Polymarket. Your private key is stored locally${isEncrypted ? " (encrypted with your Windows account)" : ""} under ${dataFolder ?? "…"}/credentials and never sent off-machine.`}
      actions={
        <GlassButton
          title="Re-read credential status from disk"
          icon={RefreshCw}
          onClick={refresh.credentials}
        >
          Refresh
        </GlassButton>
      }
    >
      <EngineDownBanner />
      {isEngineRunning && wallet && !wallet.hasWalletKey && <SignUpBanner />}
      <Section title="Connection">
        <Card>
          <Connection isConnected={isConnected}>
            {isEngineRunning ? describeWallet(wallet?.address) : downText}
          </Connection>
        </Card>
      </Section>
      <div className="tavrek-thirds">
        <div className="is-two">
          <WalletKeyForm wallet={wallet} isEngineRunning={isEngineRunning} onSaved={readAgain} />
        </div>
        <SecurityNotes wallet={wallet} />
      </div>
    </PageFrame>
  );
}

/**
 * Icon, colour and heading follow isConnected alone, while the text is the caller's: a saved
 * address can stand under "Not connected" when authentication hasn't succeeded.
 */
function Connection({ isConnected, children }: { isConnected: boolean; children: ReactNode }) {
  const Icon = isConnected ? PlugZap : Unplug;
  return (
    <div className="tavrek-connection">
      <Icon className={`tavrek-icon ${isConnected ? "tavrek-win" : "tavrek-loss"}`} aria-hidden />
      <div>
        <b>{isConnected ? "Connected · Polygon mainnet" : "Not connected"}</b>
        <p>{children}</p>
      </div>
    </div>
  );
}

/**
 * Called only while the engine runs. An empty address counts as none, just like a missing one, and
 * gives the invitation to connect.
 */
function describeWallet(address: string | undefined): ReactNode {
  if (!address) {
    return "The bot signs CLOB orders locally with your wallet key. Connect a funded wallet to trade.";
  }
  return (
    <>
      Wallet <span className="tavrek-num">{address}</span>
    </>
  );
}

/** Only the engine knows how it keeps the key, and it tells once there is one. */
function describeKeyStorage(wallet: CredentialStatus | null): string {
  // Undefined stands for "not known", which covers no status yet, no key saved and an engine that
  // doesn't say. Whatever the status says of storage is ignored without a key.
  const isPlain = wallet?.hasWalletKey ? wallet.keyStoredUnencrypted : undefined;
  // Compared with undefined and not tested for falsiness, because false is an answer too: it means
  // that the key is encrypted.
  if (isPlain === undefined) {
    return "The trading engine keeps your key on this computer. If no system keystore encrypts it, this page warns you.";
  }
  return isPlain
    ? "Your key lies on this computer in plain text, since no system keystore was available."
    : "Your key lies on this computer, encrypted by the system's keystore.";
}

/**
 * Only the first note depends on the engine, and it takes wallet to word it; the others are fixed.
 */
function SecurityNotes({ wallet }: { wallet: CredentialStatus | null }) {
  // Comes before the wallet status: in practice nothing about a stored key applies.
  const isPractice = useIsPractice();
  return (
    <Section title="Security notes">
      <Card>
        <ul className="tavrek-security">
          <li>{isPractice ? "The practice engine keeps no key." : describeKeyStorage(wallet)}</li>
          <li>
            The engine derives Polymarket’s CLOB API credentials from the key and signs every order locally
            (EIP-712). Nothing is sent anywhere but to Polymarket.
          </li>
          <li>
            Use a dedicated trading wallet, funded only with what you intend to trade: anyone with the key
            controls those funds.
          </li>
          <li>Press Delete before you uninstall, so that the key is gone too.</li>
        </ul>
      </Card>
    </Section>
  );
}
