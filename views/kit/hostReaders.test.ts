// @vitest-environment happy-dom
import { afterEach, expect, it, vi } from "vitest";
import { fetchMarkets, fetchScoreboard, fetchSportsMarkets } from "./hostReaders";

afterEach(() => vi.unstubAllGlobals());

const market = { conditionId: "a", title: "Lakers win" };
const down = new Error("down");

// Each row holds the reply by volume, the reply by closing time and the feed expected. A single
// readable market drops the note, without any the volume list's note goes first, and only two
// failures give null.
it.each([
  [down, { rows: [market, { conditionId: "b" }, null], note: "thin" }, { rows: [market], note: null }],
  [
    { rows: [], note: "first" },
    { rows: [], note: "second" },
    { rows: [], note: "first" },
  ],
  [down, down, null],
])("builds the sports feed from the lists that answer (%#)", async (volume, closing, feed) => {
  const discover = async ({ column }: { column: string }) => {
    const reply = column === "volume" ? volume : closing;
    if (reply instanceof Error) throw reply;
    return reply;
  };
  vi.stubGlobal("tavrek", { terminal: { discover } });
  expect(await fetchSportsMarkets()).toEqual(feed && { ...feed, at: expect.any(Number) });
});

it("skips the markets that can't be read", async () => {
  // The ids are read one after the other, so the replies meet them in order: x fails, y has no
  // market and a gets one.
  const read = vi
    .fn()
    .mockRejectedValueOnce(down)
    .mockResolvedValueOnce({ market: null })
    .mockResolvedValue({ market });
  vi.stubGlobal("tavrek", { terminal: { market: read } });
  expect(await fetchMarkets(["x", "y", "a"])).toEqual([market]);
});

it("tells a missing service from an empty answer", async () => {
  // Without a terminal the sports feed is undefined, while a scoreboard that answers undefined
  // turns into null.
  vi.stubGlobal("tavrek", { ai: { scoreboard: async () => undefined } });
  expect([await fetchSportsMarkets(), await fetchScoreboard()]).toEqual([undefined, null]);
});
