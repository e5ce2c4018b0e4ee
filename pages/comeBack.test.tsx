// @vitest-environment happy-dom
import { act, cleanup, screen } from "@testing-library/react";
import { type ComponentType, useState } from "react";
import { afterEach, expect, it, vi } from "vitest";
import type { ConfigPatch } from "#model/config/appConfig";
import type { PageProps } from "#ui/shell/pages/pageEntry";
import { renderInApp } from "#ui/shell/testing/renderInApp";
import { CockpitHudPage } from "./automation/cockpit/CockpitHudPage";
import { CopyTradingPage } from "./automation/copy/CopyTradingPage";
import { Crypto15mPage } from "./automation/crypto/Crypto15mPage";
import { PerpsPage } from "./automation/perps/PerpsPage";
import { DiscoverPage } from "./trading/discover/DiscoverPage";

/**
 * 42 characters in all. The settings and the copy status both use it, so the reported wallet is
 * one that the settings follow.
 */
const wallet = `0x${"a".repeat(40)}`;
const config: ConfigPatch = {
  accountMode: "live",
  copyEnabled: true,
  copyWallets: [wallet],
  crypto15mEnabled: true,
  perpsEnabled: true,
};

const btc = { series: "btc", asset: "BTC", hasMarket: true, signal: true, minsLeft: 3, spotUsd: 97_250 };
/**
 * Grouped as the answers are: first the group, then its member, then the plain reply, which the
 * test wraps in an async function.
 */
const replies: Record<string, Record<string, object>> = {
  terminal: { discover: { rows: [{ conditionId: "1", title: "Rain?", sources: {}, unknowns: [] }] } },
  crypto15m: {
    snapshot: { assets: [btc] },
    status: { authed: true, trading: true, orderSize: 5, open: [], recent: [], haltReason: "Daily loss" },
  },
  perps: {
    board: { ok: true, markets: [{ instrumentId: "A", displaySymbol: "A-USD" }] },
    status: { trading: true, today: { volumeUsd: 1500 }, link: { linked: true }, account: { equityUsd: 9 } },
  },
  copy: {
    status: { trading: true, todayPnlUsd: 4, wallets: [{ address: wallet, positions: 2, valueUsd: 12.5 }] },
  },
  polydata: { biggestWinners: { ok: true, winners: [] } },
};

/**
 * A new `key` makes React drop the page and mount a fresh one, as if the user had left and
 * returned. State held in the page is lost, so what it shows again must have been kept outside it.
 */
function Visits({ Page }: { Page: ComponentType<PageProps> }) {
  const [count, setCount] = useState(0);
  return (
    <>
      <button type="button" onClick={() => setCount(count + 1)}>
        Come back
      </button>
      <Page key={count} title="" onNav={() => {}} />
    </>
  );
}

// Gives the real `Date` back, so that the next case doesn't start half a minute ahead.
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

// Each pattern wants the "as of" mark before the figures, and the figures formatted: `volumeUsd:
// 1500` must read "$1.5k". Crypto must show "closes in —" although `minsLeft` is 3, since an old
// countdown is no longer true.
it.each<[string, ComponentType<PageProps>, RegExp]>([
  ["Discover", DiscoverPage, /as of .*Rain\?/],
  ["Crypto", Crypto15mPage, /as of .*Size 5c.*BTC.*closes in —.*\$97,250/],
  ["Perps", PerpsPage, /as of .*Volume today\$1\.5k.*Equity \$9.*Market board.*A-USD/],
  ["Copy Trading", CopyTradingPage, /as of .*P&L\+\$4\.00.*2 open · \$12\.5/],
  ["Cockpit HUD", CockpitHudPage, /as of .*BTC\/USD97,250.*SPOT MOMENTUM — BTC · 15m idle97,250/],
])(
  "%s shows after half a minute what it showed last, dated and not as going on",
  async (_title, Page, shown) => {
    // Only `Date` is faked. Timers keep running, so rendering and promises proceed as usual.
    vi.useFakeTimers({ toFake: ["Date"] });
    const answers = Object.entries(replies).map(([group, members]) => [
      group,
      Object.fromEntries(Object.entries(members).map(([member, reply]) => [member, async () => reply])),
    ]);
    const { host } = await renderInApp(<Visits Page={Page} />, {
      config,
      answers: Object.fromEntries(answers),
    });
    // Takes the answers away after the first visit and before the second, so that the figures
    // found below can't come from a new reply.
    for (const group of Object.keys(replies)) Reflect.deleteProperty(host.answers, group);
    vi.setSystemTime(Date.now() + 30_000);
    await act(async () => screen.getByRole("button", { name: "Come back" }).click());
    // `textContent` joins neighboring elements without a space, hence "Volume today$1\.5k" in the
    // pattern.
    const text = screen.getByRole("main").textContent;
    expect(text).toMatch(shown);
    // Rules out two things: a page that starts over with a loading text, and one that presents old
    // replies as current. The replies include a signal and a halt reason to tempt it into the
    // latter.
    expect(text).not.toMatch(/Loading|fetching|LIVE — |1 live signal|circuit-breaker/);
  },
);
