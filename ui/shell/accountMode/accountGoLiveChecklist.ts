import { listArmedLines, uncountedStopsText } from "#model/agents/goLive/armedEngines";
import { checklistOf, type GoLiveChecklist, type GoLiveStep } from "#model/agents/goLive/goLiveStep";
import { type WalletCheck, walletStep } from "#model/agents/goLive/walletStep";
import type { CredentialsByNetwork, RegionStatus } from "#model/engine/credentials";

export interface AccountGoLiveInput {
  creds: CredentialsByNetwork | null;
  /** The last wallet test made in the panel. */
  verify: WalletCheck | null;
  /** What starts to spend real money by itself (`armedEngines`). */
  armed: readonly string[];
  /** Armed stop-losses and take-profits, which only sell; null when they could not be counted. */
  armedStops: number | null;
  /** The user has confirmed that orders will be real. */
  ack: boolean;
  region: RegionStatus | null | undefined;
}

/** What stands between the whole application and real money. */
export function accountGoLiveChecklist({
  creds,
  verify,
  armed,
  armedStops,
  ack,
  region,
}: AccountGoLiveInput): GoLiveChecklist {
  return checklistOf([
    walletStep(creds, verify, { buys: armed.length > 0, liveRegion: region }),
    armedStep(armed, armedStops),
    acknowledgementStep(ack),
  ]);
}

function armedStep(armed: readonly string[], armedStops: number | null): GoLiveStep {
  const step = { id: "engines", title: "What starts using real money" };
  const lines = listArmedLines(armed, armedStops);
  const warnings = [
    lines.length > 0 && `${armed.length + (armedStops ?? 0)} armed: ${lines.join(" · ")}`,
    armedStops === null && uncountedStopsText,
  ].filter(Boolean);
  if (warnings.length > 0) return { ...step, state: "warn", detail: warnings.join(" · ") };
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
