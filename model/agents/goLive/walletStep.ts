import type { CredentialsByNetwork, CredentialTestResult, RegionStatus } from "../../engine/credentials";
import { endSentence } from "../../texts/endSentence";
import { formatUsdAbs } from "../../values/formatUsdAbs";
import type { GoLiveStep } from "./goLiveStep";
import { pickRegionCheck, regionBlockedText, regionCloseOnlyText, regionSuffix } from "./regionCheck";

/** The last test of the saved wallet. What the test found is there only when it passed. */
export interface WalletCheck extends Partial<CredentialTestResult> {
  ok: boolean;
  message: string;
  /** Of the wallet that was tested. */
  fingerprint: string;
}

export interface WalletStepOptions {
  /** Something would buy, so that a region where one can only sell is not enough. */
  buys?: boolean;
  /** What the engine knows of the region, beside the test. */
  liveRegion?: RegionStatus | null;
}

type Finding = Pick<GoLiveStep, "state" | "detail">;

/** Tells one saved wallet from another; empty while none is saved. */
export function walletFingerprint(credentials: CredentialsByNetwork | null): string {
  const wallet = credentials?.mainnet;
  if (!wallet?.hasWalletKey) return "";
  return [wallet.address, wallet.funder].map((address) => (address ?? "").toLowerCase()).join("|");
}

/** Whether the saved wallet can trade. Saving another one asks for a new test. */
export function walletStep(
  credentials: CredentialsByNetwork | null,
  check: WalletCheck | null,
  options: WalletStepOptions = {},
): GoLiveStep {
  return { id: "keys", title: "Polymarket wallet", ...judgeWallet(credentials, check, options) };
}

function judgeWallet(
  credentials: CredentialsByNetwork | null,
  check: WalletCheck | null,
  options: WalletStepOptions,
): Finding {
  if (!credentials) return block("Wallet status is unavailable (is the backend running?).");
  const fingerprint = walletFingerprint(credentials);
  if (!fingerprint) {
    return block("No wallet connected. Connect one on the Wallet page — Paper never needed one, Live does.");
  }
  if (check?.fingerprint !== fingerprint) {
    return block("Connected, not tested yet. Test derives the trading credentials and reads your balance.");
  }
  if (!check.ok) return block(`Polymarket did not accept this wallet: ${check.message}`);
  return judgeAcceptedWallet(check, options);
}

function judgeAcceptedWallet(check: WalletCheck, { buys = true, liveRegion }: WalletStepOptions): Finding {
  const region = pickRegionCheck(check.region, liveRegion);
  const place = regionSuffix(region);
  if (region?.status === "blocked" || check.region?.refusedOrder) return block(regionBlockedText + place);
  const isCloseOnly = region?.status === "close_only";
  if (isCloseOnly && buys) return block(regionCloseOnlyText + place);

  const { balanceUsd, ready, issues = [], fatalIssues = [] } = check;
  const balance = typeof balanceUsd === "number" ? ` · balance ${formatUsdAbs(balanceUsd)}` : "";
  const regionMessages = [check.region?.message, region?.message];
  const withoutRegion = (texts: string[]) =>
    texts.filter((text) => !regionMessages.includes(text)).join("; ");

  const fatal = withoutRegion(fatalIssues);
  if (fatal) return block(`Connected${balance}, but no order can go through yet: ${endSentence(fatal)}`);
  if (isCloseOnly) return warn(regionCloseOnlyText + place);
  if (ready === false) {
    const reasons = withoutRegion(issues);
    const list = reasons && `: ${reasons}`;
    return warn(endSentence(`Connected${balance}, but Polymarket says it is not ready to trade${list}`));
  }
  if (region?.status === "unknown") {
    const doubt =
      "but its region check could not be reached, so whether this connection may trade is unconfirmed";
    return warn(`Tested with Polymarket${balance}, ${doubt}.`);
  }
  return { state: "ok", detail: `Tested with Polymarket${balance}.` };
}

function block(detail: string): Finding {
  return { state: "block", detail };
}

function warn(detail: string): Finding {
  return { state: "warn", detail };
}
