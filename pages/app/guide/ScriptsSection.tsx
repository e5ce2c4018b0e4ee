/*
 * Describes user-written scripts in three blocks: the hooks a script can define, the safeguards
 * around it, and a warning about code from others. The first two are components of their own,
 * while the warning is written out in ScriptsSection. All of it is static text without props or
 * state. The blocks lean on each other: the safeguards speak of limits on orders, and the warning
 * then says that these limits don't cover what the code itself does.
 */
import {
  Bitcoin,
  CircleOff,
  Eye,
  Fence,
  FlaskConical,
  Globe,
  LogOut,
  MessageSquareWarning,
  RadioTower,
  SlidersHorizontal,
  TriangleAlert,
} from "lucide-react";
import { Section } from "#ui/kit/Section";
import { GuideBullet, GuideBullets, GuideCard, GuideTile, GuideToneCard } from "./guideBlocks";

/**
 * The warning comes last, after the rails and shadow mode have been introduced, because its text
 * refers to both by name. Moved to the top, it would use terms that the reader hasn't met.
 */
export function ScriptsSection() {
  return (
    <Section title="Writing your own strategy (Scripts)">
      <div className="tavrek-stack">
        <Hooks />
        <Safeguards />
        <GuideToneCard tone="loss" icon={TriangleAlert} title="Read any script you did not write">
          <p>
            A script is full Python and runs with <b>all of the engine's privileges</b>. It can read files,
            use the network and reach your wallet key. The rails limit its orders, not its code.
          </p>
          <p>
            Every script is audited for network, file, credential and dynamic-execution access. Its{" "}
            <b>Risk</b> tab lists the findings: read them before you enable it, even in shadow.
          </p>
          <p>
            The audit is <b>a smoke detector, not a lock</b>. It stops nothing, and code that is written to
            hide can get past it. If you can't tell what a line does, don't run it.
          </p>
        </GuideToneCard>
      </div>
    </Section>
  );
}

/**
 * Hook names, arguments and return values are typed here as text and are not derived from the
 * engine. A hook that is renamed, or that gains another return value, needs an edit here too, or
 * the guide will teach a form that no longer works.
 */
function Hooks() {
  // The closing paragraph about ctx, state and the on_ hooks sits in the same container as the
  // tiles, so it takes part in their layout as one more item. The {" "} pieces keep words apart
  // where a line ends at a tag; without the one after "False" the text would read "Falseto let it
  // pass".
  return (
    <GuideCard>
      <p className="tavrek-guide-lead">
        A script is a strategy of your own, in Python. It runs beside the engines and needs none of them to be
        on. You backtest it on recorded ticks, then arm it under caps that you set. Define only the hooks you
        need.
      </p>
      <div className="tavrek-halves tavrek-guide-hooks">
        <GuideTile icon={Bitcoin} title="decide(ctx)">
          Called every few seconds for each coin's running 15-minute Up/Down window. Return a side and a price
          to enter, or <code>None</code> to wait.
        </GuideTile>
        <GuideTile icon={Globe} title="decide_market(market)">
          Called each tick for the busiest general markets. Return Yes or No and a price to enter, or{" "}
          <code>None</code> to pass.
        </GuideTile>
        <GuideTile icon={LogOut} title="manage(position, ctx)">
          Called for each real position that the script holds. Return a sell action to get out early, or{" "}
          <code>None</code> to hold.
        </GuideTile>
        <GuideTile icon={RadioTower} title="decide_signal(signal)">
          Called for each whale or momentum signal. Return <code>True</code> to follow it, <code>False</code>{" "}
          to let it pass.
        </GuideTile>
        <GuideTile icon={SlidersHorizontal} title="supervise(app)">
          Called at intervals, and only while the script is armed. Return settings to change, from an approved
          list. It can switch the crypto engine and copy trading on and off, and the other engines only off.
        </GuideTile>
        <p>
          <code>ctx</code> describes the current tick: the prices, the favorite and the minutes left.{" "}
          <code>state</code> is yours, and keeps what you put in it from one tick to the next.{" "}
          <code>on_start</code>, <code>on_fill</code> and <code>on_settle</code> tell you when the script
          loads, an entry fills and a position ends. To have an AI draft a script, give it the text behind the{" "}
          <b>AI Context Pack</b> button, which describes all of this.
        </p>
      </div>
    </GuideCard>
  );
}

/**
 * Tells what the app does around a script, as a counterpart to what the script itself may do. The
 * bullets name controls by their labels, such as the Scripts page and "Scripts live", so they have
 * to follow when a label changes.
 */
function Safeguards() {
  // The order follows a script's way into use: the caps that hold throughout, then shadow and
  // backtest before real orders, then what happens when a hook fails or the script is idle.
  return (
    <GuideCard>
      <GuideBullets>
        <GuideBullet icon={Fence} title="Hard rails">
          Entry price, order size, open positions and the daily loss are capped on the Scripts page, whatever
          a script asks for.
        </GuideBullet>
        <GuideBullet icon={Eye} title="Shadow first">
          In shadow, a script records what it would have traded and spends nothing. Real orders need the
          script armed, “Scripts live” on and the application in Live.
        </GuideBullet>
        <GuideBullet icon={FlaskConical} title="Backtest first">
          Replay it over recorded ticks before you wait days for a shadow record. A backtest can rule an idea
          out; it can't promise that one will work.
        </GuideBullet>
        <GuideBullet icon={CircleOff} title="Errors fail closed">
          A hook that fails places no order. The engine disables the script and shows you the error.
        </GuideBullet>
        <GuideBullet icon={MessageSquareWarning} title="It tells you when it isn't running">
          The line above the editor says what a script is doing, or what holds it back, so silence is never
          left for you to interpret.
        </GuideBullet>
      </GuideBullets>
    </GuideCard>
  );
}
