/*
 * Shows the Perps account panel: an offer to link while no account is linked, otherwise the
 * account's figures with a button to unlink. The choice follows the last status received, and both
 * halves are told whether that status is still current. They send their command through the shared
 * actions and find in its busy list whether their own command is under way.
 */
import { Link2, Unlink } from "lucide-react";
import type { PerpsAccount, PerpsLink, PerpsStatus } from "#model/engine/perps";
import { endSentence } from "#model/texts/endSentence";
import { GlassButton } from "#ui/glass/GlassButton";
import { Card } from "#ui/kit/Card";
import { formatDateTime, formatNumber, formatUsd, isMissing, missingMark } from "#ui/kit/formatters";
import { ignoreRepeats } from "#ui/kit/ignoreRepeats";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { shortAddress } from "#ui/kit/shortFormatters";
import type { EngineData } from "#ui/shell/store/useEngineData";
import { InlineStat } from "../widgets/stats";
import type { PerpsActions } from "./usePerpsActions";

export interface PerpsAccountLinkProps {
  /**
   * Holds two readings: current is null while the engine's state isn't known, and last keeps what
   * it reported before.
   */
  status: EngineData<PerpsStatus | null>;
  actions: PerpsActions;
}

interface LinkOfferProps {
  /**
   * Null is treated as not linked and without a wallet.
   */
  link: PerpsLink | null;
  /** What the engine said last can be read, but not acted on. */
  isCurrent: boolean;
  actions: PerpsActions;
}

/**
 * Narrows the link to one that exists, which holds because the parent has checked linked before it
 * renders this half.
 */
interface LinkedAccountProps extends LinkOfferProps {
  link: PerpsLink;
  account: PerpsAccount | null;
}

const ADDRESS_PREFIX = "0x";

/**
 * Renders nothing until a first status has arrived. After that a lost status leaves the panel and
 * its figures in place and locks the buttons, since current is then null while last remains.
 */
export function PerpsAccountLink({ status: { current, last }, actions }: PerpsAccountLinkProps) {
  if (!last) return null;
  const { link, account } = last;
  const shared = { isCurrent: current !== null, actions };
  return (
    <Card className="perps-panel">
      {link?.linked ? (
        <LinkedAccount link={link} account={account} {...shared} />
      ) : (
        <LinkOffer link={link} {...shared} />
      )}
    </Card>
  );
}

function LinkOffer({ link, isCurrent, actions: { busy, run } }: LinkOfferProps) {
  // Looks for this command alone, so another action that is still unanswered doesn't lock the
  // button.
  const isLinking = busy.includes("link");
  return (
    <div className="perps-row">
      <p className="tavrek-muted">
        <b className="tavrek-ink">Link your Perps account.</b> Your wallet signs once to authorise a trading
        key for Polymarket Perps (a separate exchange with its own pUSD balance — deposit on
        polymarket.com/perps). The key is stored encrypted next to your wallet key and expires after 7 days.{" "}
        {link?.expired && <span className="tavrek-warn">Your previous link expired. </span>}
        {!link?.walletPresent && (
          <span className="tavrek-warn">Connect your wallet on the Wallet page first. </span>
        )}
        Not available from the US, Canada and some other regions.
      </p>
      <div className="tavrek-actions" {...ignoreRepeats}>
        <GlassButton
          variant="primary"
          icon={Link2}
          disabled={!isCurrent || isLinking || !link?.walletPresent}
          isBusy={isLinking}
          onClick={() => run("link")}
        >
          {isLinking ? "Linking…" : "Link Perps account"}
        </GlassButton>
      </div>
    </div>
  );
}

/**
 * Two notices follow different rules. The empty balance is judged by the last known figure, and a
 * negative one counts as empty too. The renewal error shows only with a current status, since an
 * older one may have been settled meanwhile.
 */
function LinkedAccount({ link, account, isCurrent, actions: { busy, run } }: LinkedAccountProps) {
  // Undefined when a linked account has no figures yet. The balance notice tests for that first,
  // so an unknown balance isn't reported as empty.
  const equityUsd = account?.equityUsd;
  return (
    <>
      <div className="perps-row">
        <div>
          <div className="perps-inline-stats">
            <h3>Perps account</h3>
            <InlineStat label="Equity" value={formatUsd(equityUsd)} />
            <InlineStat label="Free margin" value={formatUsd(account?.availableMarginUsd)} />
            <InlineStat label="Positions" value={formatUsd(account?.positionValueUsd)} />
            <InlineStat label="Fee tier" value={formatNumber(account?.feeTier)} />
          </div>
          <p className="tavrek-hint">
            signer {formatSigner(link)}
            {link.expiresAt
              ? ` · key expires ${formatDateTime(link.expiresAt)} (renewed automatically while the engine runs)`
              : ""}
          </p>
        </div>
        <div className="tavrek-actions" {...ignoreRepeats}>
          <GlassButton
            isSmall
            icon={Unlink}
            disabled={!isCurrent || busy.includes("unlink")}
            isBusy={busy.includes("unlink")}
            onClick={() => run("unlink")}
          >
            Unlink
          </GlassButton>
        </div>
      </div>
      {!isMissing(equityUsd) && equityUsd <= 0 && (
        <NoticeBox tone="warn">
          Your Perps balance is empty — deposit pUSD to Perps on polymarket.com before enabling the engine.
        </NoticeBox>
      )}
      {isCurrent && link.renewError && (
        <NoticeBox tone="warn">
          Couldn't renew the Perps trading key: {endSentence(link.renewError)} The engine retries every 10
          minutes and pulls its quotes 15 minutes before the key expires — unlink and link again to renew it
          yourself.
        </NoticeBox>
      )}
    </>
  );
}

/** The practice engine's signer has a name in place of an address. */
function formatSigner({ owner }: PerpsLink): string {
  // An owner that is absent, empty or not a string gives the mark for missing values.
  if (typeof owner !== "string" || owner === "") return missingMark;
  // An address beginning with 0x1234 and ending in cdef reads 0x1234…cdef. A name stays whole,
  // because shortening would garble it.
  return owner.startsWith(ADDRESS_PREFIX) ? shortAddress(owner) : owner;
}
