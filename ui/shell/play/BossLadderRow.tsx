/*
 * Renders the boss ladder as an ordered list, with classes and labels worked out from `idx` and
 * `won` alone.
 */
import type { CSSProperties } from "react";
import { joinClasses } from "#ui/glass/joinClasses";
import { formatNumber } from "#ui/kit/formatters";
import { bossLadder } from "./bossLadder";
import type { BossProgress } from "./bossProgress";

/** One marker for each boss: those defeated and the one that is fought are lit. */
export function BossLadderRow({ progress: { idx, won } }: { progress: BossProgress }) {
  // At `idx` 1, places 0 and 1 are lit and 1 is current. After the win no place is current. A
  // threshold of 1500 is written "1.5k".
  return (
    <ol className="tavrek-boss-ladder">
      {bossLadder.map(({ name, colour, thresholdUsd }, place) => (
        <li
          key={name}
          title={`${name} · $${formatNumber(thresholdUsd)}`}
          className={joinClasses((place <= idx || won) && "is-lit", place === idx && !won && "is-current")}
          style={{ "--boss": colour } as CSSProperties}
        >
          {thresholdUsd >= 1000 ? `${thresholdUsd / 1000}k` : thresholdUsd}
        </li>
      ))}
    </ol>
  );
}
