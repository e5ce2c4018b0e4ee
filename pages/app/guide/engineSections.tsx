/*
 * Renders the guide's explanation of the engine: a diagram of five stages above three columns of
 * prose, a list of settings, and three example risk profiles. The flow text and the settings list
 * take their figures from the main engine's defaults and so follow the config, while the profiles'
 * figures are typed in. Diagram and settings list are each mapped from a constant near the top, so
 * their content and order change there, not in the JSX.
 */
import { Flame, Scale, Shield } from "lucide-react";
import { useId } from "react";
import { mainEngineDefaults as defaults } from "#model/config/mainEngineDefaults";
import { GuideTerm } from "#ui/kit/GuideTerm";
import { Section } from "#ui/kit/Section";
import { GuideCard, GuideToneCard } from "./guideBlocks";

/**
 * In units of the 720 × 130 viewBox. The arrows run through the middle of the boxes, 35 + 60 / 2 =
 * 65, so moving or resizing the boxes means changing ARROW_Y and the text baselines at 62 and 78
 * too.
 */
const BOX = { top: 35, width: 90, height: 60 };
const ARROW_Y = 65;

/**
 * Kept in flow order, since each arrow joins a stage to the next one in the array. A box ends at x
 * + 90, so the first gap is 175 - 110 = 65 units, the last is 620 - 575 = 45, and the final box
 * ends at 710, just inside the drawing. Labels are also React keys and must differ.
 */
const stages = [
  { x: 20, label: "Polymarket API", detail: "markets · fills" },
  { x: 175, label: "Scanner", detail: "whale + momentum" },
  { x: 330, label: "Trader", detail: "filter · size · place" },
  { x: 485, label: "Order book", detail: "limit cross" },
  { x: 620, label: "Resolver", detail: "settlement P&L" },
];

/**
 * Takes a fraction, not a percentage, and rounds to a whole number: 0.024 gives "2%" and 0.004
 * gives "0%".
 */
const percent = (fraction: number) => `${Math.round(fraction * 100)}%`;

/**
 * The reader sees each key as the setting's name, in the order given here. Keys with an asterisk
 * cover several settings and quote the whale default. The daily loss default is a negative amount,
 * so its sign is flipped for display: -25 would read as $25.
 */
const settingTerms = {
  "min_confidence_*": `“Min confidence”: how sure a whale or momentum signal has to be, from 0 to 100. The default is ${defaults.minConfidenceWhale}; higher means fewer trades.`,
  "min_edge_pts_*": `“Min edge”: how far the confidence has to exceed the probability in the price. The default is ${defaults.minEdgePtsWhale} points; with much less, the spread eats it.`,
  "min/max_size_fraction": `“Min size” and “Max size”: the share of your balance staked on the weakest and on the strongest signal: ${percent(defaults.minSizeFraction)} and ${percent(defaults.maxSizeFraction)} by default. The hard cap per trade still applies.`,
  max_open_positions: `“Max open positions”: how many positions may be open at once, ${defaults.maxOpenPositions} by default. At the limit, new signals are skipped.`,
  max_total_exposure_fraction: `“Max total exposure”: the share of your balance that all open trades together may tie up, ${percent(defaults.maxTotalExposureFraction)} by default.`,
  stop_loss_on_day: `“Max daily loss”: new entries halt once the day has lost this much: $${-defaults.stopLossOnDay} by default, 0 for no stop. Open positions stay, unless “Sell out on daily loss” is on.`,
  take_profit_on_day:
    "“Daily take-profit”: new entries halt once the day has gained this much. It sells nothing, and the default of 0 leaves it off.",
  order_style:
    "“Order style”: limit-cross, the default, takes the best price on the other side and fills most often. Limit-mid waits in the middle of the spread; market takes what the book offers.",
  allowed_categories:
    "“Allowed categories”: the kinds of market the engine may trade, such as sports or politics. All are allowed at first; with none selected it trades nothing.",
  min_cash_reserve_fraction: `“Min cash reserve”: the share of your balance that is never invested, ${percent(defaults.minCashReserveFraction)} by default.`,
};

/**
 * The momentum interval is printed without a unit and borrows "seconds" from the whale scanner's
 * clause, so both defaults have to stay in the same unit.
 */
export function TradeFlow() {
  return (
    <Section title="How a trade flows">
      <GuideCard>
        <TradeFlowDiagram />
        <div className="tavrek-guide-columns">
          <div>
            <h3>1. Scan</h3>
            <p>
              By default the whale scanner looks every {defaults.whaleScanInterval} seconds and the momentum
              scanner every {defaults.momentumScanInterval}. Each find becomes a signal with a side, a price
              and a confidence.
            </p>
          </div>
          <div>
            <h3>2. Filter & size</h3>
            <p>
              Every {defaults.tradeScanInterval} seconds the trader checks new signals for age, category,
              price, confidence and edge, then against the risk gates. What passes is sized by its edge.
            </p>
          </div>
          <div>
            <h3>3. Place & track</h3>
            <p>
              A limit order goes to the book and is polled every {defaults.positionPollInterval} seconds until
              it fills or expires. When the market resolves, each contract pays $1 or nothing, and the result
              goes into History.
            </p>
          </div>
        </div>
      </GuideCard>
    </Section>
  );
}

/**
 * With the role of an image, the drawing is announced by its label alone: the stage names joined
 * by "then", without the small detail texts.
 */
function TradeFlowDiagram() {
  // Marker ids count for the whole document, so a fixed one could clash with a second diagram. The
  // marker and the url(#…) of each line must use this same value.
  const arrowHead = useId();
  return (
    <svg
      className="tavrek-trade-flow"
      viewBox="0 0 720 130"
      role="img"
      aria-label={stages.map(({ label }) => label).join(", then ")}
    >
      <marker id={arrowHead} viewBox="0 0 6 6" refX={5} refY={3} markerWidth={5} markerHeight={5}>
        <path d="M0 0 6 3 0 6z" />
      </marker>
      {stages.map(({ x, label, detail }, index) => {
        // Undefined for the last stage, which therefore gets no arrow. The first arrow runs from
        // 20 + 90 = 110 to the next box's 175.
        const next = stages[index + 1];
        const center = x + BOX.width / 2;
        return (
          <g key={label}>
            <rect x={x} y={BOX.top} width={BOX.width} height={BOX.height} rx={10} />
            <text x={center} y={62}>
              {label}
            </text>
            <text x={center} y={78} className="is-detail">
              {detail}
            </text>
            {next && (
              <line
                x1={x + BOX.width}
                x2={next.x}
                y1={ARROW_Y}
                y2={ARROW_Y}
                markerEnd={`url(#${arrowHead})`}
              />
            )}
          </g>
        );
      })}
    </svg>
  );
}

export function CheatSheet() {
  return (
    <Section
      title="Setting cheat sheet"
      description="The engine's name for each setting, then its label on Main Engine."
    >
      <GuideCard>
        <div className="tavrek-guide-columns is-two">
          {Object.entries(settingTerms).map(([label, hint]) => (
            <GuideTerm key={label} label={label} hint={hint} />
          ))}
        </div>
      </GuideCard>
    </Section>
  );
}

/**
 * Balanced says that its figures are the defaults, so a change to those has to be repeated here by
 * hand. To compare the cards: a confidence of 62 at a price of 55¢ is an edge of 7 points, which
 * clears Balanced (55 and 5) but not Conservative (65 and 8).
 */
export function StrategyIntuition() {
  return (
    <Section title="Strategy intuition">
      <div className="tavrek-thirds">
        <GuideToneCard tone="loss" icon={Flame} title="High Risk">
          <p>
            Confidence from about <b>50</b>, edge from <b>3 points</b>, stakes of <b>4–10%</b>. Many trades
            and wide swings, for a balance you could watch fall by a third in a day.
          </p>
        </GuideToneCard>
        <GuideToneCard tone="purple" icon={Scale} title="Balanced">
          <p>
            Confidence from about <b>55</b>, edge from <b>5 points</b>, stakes of <b>2–6%</b>. These are the
            defaults: enough trades to learn from, none big enough to decide the month.
          </p>
        </GuideToneCard>
        <GuideToneCard tone="win" icon={Shield} title="Conservative">
          <p>
            Confidence from about <b>65</b>, edge from <b>8 points</b>, stakes of <b>1–3%</b>. Few trades and
            quiet days. It suits a first wallet, but takes longest to tell you anything.
          </p>
        </GuideToneCard>
      </div>
      <p className="tavrek-guide-caption">
        All three are starting points, not recommendations. Set one up on Main Engine, save it as a profile,
        and judge it by what History shows.
      </p>
    </Section>
  );
}
