import { checklistOf, type GoLiveChecklist, type GoLiveStep } from "#model/agents/goLive/goLiveStep";
import { type WalletCheck, walletStep } from "#model/agents/goLive/walletStep";
import type { CredentialsByNetwork, RegionStatus } from "#model/engine/credentials";

export interface AccountGoLiveInput {
  creds: CredentialsByNetwork | null;
  /** The last wallet test made in the panel. */
  verify: WalletCheck | null;
  /** What starts to spend real money by itself (`armedEngines`). */
  armed: readonly string[];
  /** The user has confirmed that orders will be real. */
  ack: boolean;
  region: RegionStatus | null | undefined;
}

/** What stands between the whole application and real money. */
export function accountGoLiveChecklist({
  creds,
  verify,
  armed,
  ack,
  region,
}: AccountGoLiveInput): GoLiveChecklist {
  return checklistOf([
    walletStep(creds, verify, { buys: armed.length > 0, liveRegion: region }),
    armedStep(armed),
    acknowledgementStep(ack),
  ]);
}

function armedStep(armed: readonly string[]): GoLiveStep {
  const step = { id: "engines", title: "What starts using real money" };
  if (armed.length > 0) {
    return { ...step, state: "warn", detail: `${armed.length} armed: ${armed.join(" · ")}` };
  }
  return {
    ...step,
    state: "ok",
    detail: "Nothing is armed to trade on its own. Orders you place yourself will use real funds.",
  };
}

function acknowledgementStep(ack: boolean): GoLiveStep {
  const step = { id: "ack", title: "Real money" };
  return ack
    ? { ...step, state: "ok", detail: "You confirmed that Live orders spend the real USDC in your wallet." }
    : {
        ...step,
        state: "block",
        detail: "Tick the box to confirm Live orders spend the real USDC in your wallet.",
      };
}
