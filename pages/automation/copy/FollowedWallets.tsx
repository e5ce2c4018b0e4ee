/*
 * Shows the followed wallets as rows, with a form above them for adding one. The rows come from
 * the configured addresses, and the polled status merely adds a short name and holdings, so a
 * wallet stays listed and removable while no status is known. The form normalizes and checks an
 * address before it calls onFollow. Both parts leave storing to the callbacks and show the outcome
 * when new addresses arrive as props.
 */
import { Plus, X } from "lucide-react";
import { type FormEvent, useState } from "react";
import type { CopiedWallet, CopyStatus } from "#model/engine/copyTrading";
import { isWalletAddress } from "#model/values/isWalletAddress";
import { GlassButton } from "#ui/glass/GlassButton";
import { Card } from "#ui/kit/Card";
import { formatNumber, formatUsd, missingMark } from "#ui/kit/formatters";
import { IconButton } from "#ui/kit/IconButton";
import { ignoreRepeats } from "#ui/kit/ignoreRepeats";
import { shortAddress } from "#ui/kit/shortFormatters";
import { useToast } from "#ui/kit/toasts/useToast";
import type { EngineData } from "#ui/shell/store/useEngineData";
import { isFollowed, isSameAddress } from "./useCopyEngine";

/**
 * The form needs the followed addresses to turn away duplicates before anything is written.
 */
interface FollowFormProps {
  addresses: readonly string[];
  isBusy: boolean;
  /** Resolves to whether the wallet was added. */
  onFollow: (address: string) => Promise<boolean>;
}

export interface FollowedWalletsProps extends FollowFormProps {
  status: EngineData<CopyStatus>;
  onUnfollow: (address: string) => void;
}

export function FollowedWallets({ addresses, status, isBusy, onFollow, onUnfollow }: FollowedWalletsProps) {
  // The rows read last, while current only helps to decide between the fetching text and the
  // missing mark. A wallet followed a moment ago is not in the last answer yet, so it counts as
  // being fetched as long as there is a current one.
  const { current, last, loading } = status;
  return (
    <Card>
      <FollowForm addresses={addresses} isBusy={isBusy} onFollow={onFollow} />
      {addresses.length === 0 ? (
        <p className="tavrek-card-foot">
          Not following anyone yet. Add a wallet above to start mirroring its trades.
        </p>
      ) : (
        // The second click of a double click would meet the next row's button.
        <ul className="tavrek-rows copy-wallets" aria-label="Followed wallets" {...ignoreRepeats}>
          {addresses.map((address) => {
            // Letter case is ignored, so 0xAB… in the config finds 0xab… in the status. Nothing is
            // found before the first answer or for a wallet the answer does not list.
            const wallet = last?.wallets.find((known) => isSameAddress(address, known.address));
            // An empty short name falls back to the shortened address too, which ?? would let
            // through as a blank label.
            const name = wallet?.short || shortAddress(address);
            return (
              <li key={address}>
                <span className="is-grow tavrek-num tavrek-ink" title={address}>
                  {name}
                </span>
                <Holdings wallet={wallet} isFetching={loading || current !== null} />
                <IconButton
                  icon={X}
                  label={`Stop following ${name}`}
                  title="Stop following"
                  isSmall
                  onClick={() => onUnfollow(address)}
                />
              </li>
            );
          })}
        </ul>
      )}
    </Card>
  );
}

/**
 * The typed text lives here and survives a rejected, duplicate or unsaved address, so the user can
 * correct it or try again.
 */
function FollowForm({ addresses, isBusy, onFollow }: FollowFormProps) {
  const toast = useToast();
  const [text, setText] = useState("");

  const submit = async (event: FormEvent) => {
    event.preventDefault();
    // Normalized before both checks, so an address pasted with spaces around it or in capitals is
    // accepted and passed on in lower case.
    const address = text.trim().toLowerCase();
    if (!isWalletAddress(address)) return toast.error("Enter a valid 0x… wallet address (40 hex chars).");
    // Answers a known duplicate without a write. The follow function of useCopyEngine repeats the
    // test on the config it changes, since these props can be older.
    if (isFollowed(addresses, address)) return toast.info("Already following that wallet.");
    // The next address may have been typed meanwhile.
    if (await onFollow(address)) setText((newest) => (newest === text ? "" : newest));
  };

  return (
    <form className="copy-follow-form" onSubmit={submit} {...ignoreRepeats}>
      <input
        className="tavrek-input"
        aria-label="Wallet address"
        placeholder="0x… wallet address"
        spellCheck={false}
        autoComplete="off"
        value={text}
        onChange={({ target }) => setText(target.value)}
      />
      <GlassButton type="submit" variant="primary" icon={Plus} disabled={isBusy}>
        Follow
      </GlassButton>
    </form>
  );
}

/**
 * The cases are tried in order: no entry for the wallet, an entry with an error, then the figures.
 * An error thus hides the figures of its entry, and isFetching matters only when there is no
 * entry.
 */
function Holdings({ wallet, isFetching }: { wallet?: CopiedWallet; isFetching: boolean }) {
  if (!wallet) return <span className="tavrek-muted">{isFetching ? "fetching…" : missingMark}</span>;
  if (wallet.error) {
    return (
      <span className="copy-wallet-error tavrek-warn" title={wallet.error}>
        {wallet.error}
      </span>
    );
  }
  return (
    <span className="tavrek-num">
      {formatNumber(wallet.positions)} open · {formatUsd(wallet.valueUsd)}
    </span>
  );
}
