/*
 * Sums up the saved wallet in a notice: the signer, the API credentials, the deposit wallet with
 * its signature type, an unreadable setting and the region's limits. All of it comes from the
 * status and the region passed in, apart from the practice flag, which hides the region. A second
 * notice follows when the engine reports that the key is stored unencrypted.
 */
import { regionNote } from "#model/agents/goLive/regionNote";
import type { CredentialStatus, RegionStatus } from "#model/engine/credentials";
import { endSentence } from "#model/texts/endSentence";
import { missingMark } from "#ui/kit/formatters";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { shortAddress } from "#ui/kit/shortFormatters";
import { toneClasses } from "#ui/kit/toneClasses";
import { useIsPractice } from "#ui/shell/practice/PracticeNote";

/** How the exchange checks an order's signature, by its own number. */
const signatureTypes: Record<number, string> = {
  0: "EOA",
  1: "POLY_PROXY",
  2: "POLY_GNOSIS_SAFE",
  3: "POLY_1271",
};

export interface SavedWalletProps {
  /**
   * Its funder is the deposit wallet's address; when that is empty or absent, the whole line about
   * it is left out.
   */
  wallet: CredentialStatus;
  /** As the last test found it. */
  region: RegionStatus | null;
}

/** What is known of the saved wallet. The key itself never comes back. */
export function SavedWallet({ wallet, region }: SavedWalletProps) {
  // A missing signatureType counts as 0. A number without a name in the table is still shown: 3
  // reads POLY_1271, while 7 reads "type 7".
  const { addressPreview, hasApiCreds, funder, signatureType = 0, walletMode, metaError } = wallet;
  // The practice engine never asks Polymarket.
  const note = useIsPractice() ? null : regionNote(region);
  // The fallbacks for addressPreview and metaError use ||, so an empty string is replaced as well
  // as a missing one.
  return (
    <>
      <NoticeBox>
        <p>
          Signer <span className="tavrek-num tavrek-ink">{addressPreview || missingMark}</span> · API creds{" "}
          {hasApiCreds ? (
            <span className="tavrek-win">derived</span>
          ) : (
            <span className="tavrek-warn">derive on connect</span>
          )}
        </p>
        {funder && (
          <p>
            Deposit wallet <span className="tavrek-num tavrek-ink">{shortAddress(funder)}</span> ·{" "}
            {signatureTypes[signatureType] ?? `type ${signatureType}`} · detected from the chain
          </p>
        )}
        {walletMode === "error" && (
          <p className="tavrek-loss">
            Deposit-wallet setting unreadable: {endSentence(metaError || "unknown error")} Re-save your
            deposit wallet address below.
          </p>
        )}
        {note && (
          <p>
            Region: <span className={toneClasses[note.tone]}>{note.text}</span>
          </p>
        )}
        <p>Paste a new key below to replace, or click Delete to remove.</p>
      </NoticeBox>
      {wallet.keyStoredUnencrypted && <UnencryptedNotice />}
    </>
  );
}

/**
 * The caller decides when this shows. It tests for a truthy keyStoredUnencrypted, so a status that
 * doesn't say raises no alarm.
 */
function UnencryptedNotice() {
  return (
    <NoticeBox tone="bad">
      <b>Private key stored unencrypted</b>
      <p>
        No system keystore (Windows DPAPI, macOS Keychain or Secret Service) was available, so the key is
        saved in plain text on this machine. Anyone with access to the device, or to a backup or cloud copy of
        it, could take the funds. Enable a system keychain and save the key again, or use a small dedicated
        wallet.
      </p>
    </NoticeBox>
  );
}
