/*
 * Shows the bot's runs, its settled trades and its 15-minute crypto trades in three tabs, with a
 * button that clears the history. Runs and crypto trades are requested from the engine and polled,
 * while settled trades are picked from the positions already in the app's store. Each source is
 * turned into the same view shape, with a status, an optional count and content, and the page
 * renders whichever view the tab state selects.
 */
import { Bitcoin, History, ReceiptText, Trash2 } from "lucide-react";
import { type ReactElement, useMemo, useState } from "react";
import { tavrek } from "#ui/bridge";
import { GlassButton } from "#ui/glass/GlassButton";
import { useConfirm } from "#ui/kit/dialogs/useConfirm";
import { PageFrame } from "#ui/kit/PageFrame";
import { TabButton } from "#ui/kit/TabButton";
import { TabStrip } from "#ui/kit/TabStrip";
import { useAnchor } from "#ui/shell/pages/pageAnchors";
import { EmptyList } from "#ui/shell/records/EmptyList";
import { EngineDownBanner } from "#ui/shell/services/EngineDownBanner";
import type { ListStatus } from "#ui/shell/store/appStoreValue";
import { useApp } from "#ui/shell/store/useApp";
import { useConfig } from "#ui/shell/store/useConfig";
import { useEngineData } from "#ui/shell/store/useEngineData";
import { type Deletion, useDeletion } from "../ledger/useDeletion";
import { CryptoTradesTable } from "./CryptoTradesTable";
import { RunHistoryView } from "./RunHistoryView";
import { pickSettledTrades } from "./settledTrades";
import { TradeHistoryView } from "./TradeHistoryView";
import "./history.css";

type HistoryTab = "runs" | "trades" | "crypto15m";

/**
 * Lets the page treat its three sources alike, whether their rows are polled or come from the
 * store.
 */
interface TabView extends Pick<ListStatus, "error" | "asOf"> {
  /** Shown beside the tab's name. */
  count?: number;
  /** Null until its rows have been read. */
  content: ReactElement | null;
}

const polling = { everyMs: 15_000, followsAccount: true };
const RUN_LIMIT = 100;
const CRYPTO_LIMIT = 300;

/**
 * The literal ids, kept by "as const", let each entry index the views and be passed to setTab
 * without a cast.
 */
const tabs = [
  { id: "runs", label: "Run history", Icon: History },
  { id: "trades", label: "Trade history", Icon: ReceiptText },
  { id: "crypto15m", label: "15m trades", Icon: Bitcoin },
] as const;

/** The bot's diary: its runs and its settled trades. */
export function HistoryPage() {
  // The anchor matters only on the first render, as useState ignores its argument afterwards.
  const [tab, setTab] = useState<HistoryTab>(useAnchor("history") ?? "runs");
  const network = useConfig(({ network }) => network);
  const positions = useApp(({ positions }) => positions);
  const { isLoaded, ...tradesStatus } = useApp(({ positionsStatus }) => positionsStatus);
  // Null means not loaded yet, which is different from an empty list: null leads to EmptyList,
  // while an empty list still renders the trades view.
  const trades = useMemo(
    () => (isLoaded ? pickSettledTrades(positions, network) : null),
    [isLoaded, positions, network],
  );
  // The network is part of the key, so runs of one network are not kept under another's.
  const runs = useEngineData(["runs", network], () => fetchRuns(network), polling);
  // Fetched only while its tab is open. Its view has no count, so the tab shows none before the
  // first visit.
  const crypto = useEngineData(["cryptoTrades"], fetchCryptoTrades, {
    ...polling,
    isEnabled: tab === "crypto15m",
  });

  const views: Record<HistoryTab, TabView> = {
    runs: {
      ...runs,
      count: runs.last?.length,
      content: runs.last && <RunHistoryView runs={runs.last} network={network} />,
    },
    trades: {
      ...tradesStatus,
      count: trades?.length,
      content: trades && <TradeHistoryView trades={trades} />,
    },
    crypto15m: {
      ...crypto,
      content: crypto.last && <CryptoTradesTable rows={crypto.last} />,
    },
  };
  // With content on screen, an error goes to the page frame as a problem and the last rows stay.
  // Without content, EmptyList gets the error instead.
  const { error, asOf, content } = views[tab];
  return (
    <PageFrame
      title="History"
      subtitle="Per-run rollups (the bot's session diary) and the full settled trade ledger."
      problem={content && error}
      asOf={asOf}
      actions={<ClearHistoryButton />}
    >
      <div className="tavrek-stack tavrek-history">
        <EngineDownBanner />
        <TabStrip>
          {tabs.map(({ id, label, Icon }) => (
            <TabButton
              key={id}
              active={id === tab}
              icon={<Icon className="tavrek-icon" aria-hidden />}
              onClick={() => setTab(id)}
            >
              {label}
              {views[id].count !== undefined && <span className="tavrek-count">{views[id].count}</span>}
            </TabButton>
          ))}
        </TabStrip>
        {content ?? <EmptyList error={error} />}
      </div>
    </PageFrame>
  );
}

const historyDeletion: Deletion = {
  summary: "Clearing the history was on its way.",
  request: () => tavrek.app.clearHistory(),
  // An empty message from the app falls back to the fixed text.
  success: ({ message }) => message || "History cleared",
  refusal: "Failed to clear history",
};

function ClearHistoryButton() {
  // The busy flag disables the button and changes its label while the deletion runs.
  const { isBusy, run } = useDeletion(historyDeletion);
  const [confirm, dialog] = useConfirm();
  const clear = async () => {
    const isConfirmed = await confirm({
      title: "Clear ALL trade history?",
      body: [
        "This permanently wipes your trade ledger, P&L charts, and run/session history — and starts your session stats fresh from your current balance.",
        "Your settings, strategies, and wallet are kept. Open positions stay open on Polymarket. This cannot be undone.",
        "Daily loss limits start again from zero.",
      ].join("\n\n"),
      confirmLabel: "Clear history",
      danger: true,
    });
    // Nothing is deleted unless the dialog was confirmed; declining ends here.
    if (isConfirmed) await run();
  };
  // The dialog has to be rendered along with the button, or the confirmation that clear waits for
  // could not appear.
  return (
    <>
      <GlassButton
        variant="danger"
        icon={Trash2}
        title="Wipe trade history, P&L, and sessions — keeps your settings and wallet"
        disabled={isBusy}
        onClick={clear}
      >
        {isBusy ? "Clearing…" : "Clear history"}
      </GlassButton>
      {dialog}
    </>
  );
}

/**
 * An answer without runs counts as an empty list, but a failed request still rejects, so the page
 * can tell "none" from "could not read".
 */
async function fetchRuns(network: string | null) {
  return (await tavrek.data.botRuns(network, RUN_LIMIT))?.runs ?? [];
}

async function fetchCryptoTrades() {
  return (await tavrek.crypto15m.history({ limit: CRYPTO_LIMIT }))?.rows ?? [];
}
