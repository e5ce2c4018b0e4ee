/*
 * Shows the reference for writing scripts, filled from what the engine reports: the contract, the
 * context fields, the injected names, the time limit of hooks and the current rails. Without an
 * answer there is only a loading note, which also carries the error. Once there is one, it stays
 * on screen and a later error is not shown. The example scripts come last, folded, and keep their
 * own open state.
 */
import { Fragment, useState } from "react";
import type { ScriptApiDocs, ScriptExample, ScriptRails } from "#model/engine/scripts";
import { AsOf } from "#ui/kit/AsOf";
import { missingMark } from "#ui/kit/formatters";
import { LoadingNote } from "#ui/kit/LoadingNote";
import { Pill } from "#ui/kit/Pill";
import { QuietButton } from "#ui/kit/QuietButton";
import type { EngineData } from "#ui/shell/store/useEngineData";
import { CodeBlock } from "../CodeBlock";

export function ScriptApiReference({ docs: { last, error, asOf } }: { docs: EngineData<ScriptApiDocs> }) {
  if (!last) return <LoadingNote text="Loading the API reference…" problem={error} />;
  // An answer without `injected` gives an empty list instead of breaking the `map` below. A
  // missing `hookTimeoutSec` has its fallback in the text, where it reads as 1 s.
  const { contract, fields, injected = [], hookTimeoutSec, rails, examples } = last;
  return (
    <div className="script-reference">
      <h3>
        Script API{" "}
        <span className="tavrek-hint">
          — generated live from the engine; {asOf === null ? "always current" : <AsOf at={asOf} />}
        </span>
      </h3>
      <CodeBlock label="The script interface">{contract}</CodeBlock>

      <h4>ctx fields ({fields.length})</h4>
      <table className="script-fields">
        <tbody>
          {fields.map(({ name, doc, backtestable }) => (
            <tr key={name}>
              <th scope="row" className="tavrek-num tavrek-accent">
                ctx["{name}"]
              </th>
              <td>{doc}</td>
              <td>
                {backtestable ? <Pill tone="win">backtestable</Pill> : <Pill tone="warn">live-only</Pill>}
              </td>
            </tr>
          ))}
        </tbody>
      </table>

      <h4>Language & runtime</h4>
      <p className="script-prose">
        Scripts are full Python: imports, classes and the standard library all work. What the code does is
        reviewed, not restricted; see the Risk tab.
      </p>
      <p className="script-injected">
        Injected without an import:
        {injected.map((name) => (
          <code key={name} className="tavrek-box tavrek-num">
            {name}
          </code>
        ))}
      </p>
      <p className="script-prose">
        Hooks are called synchronously on the engine loop and must return within {hookTimeoutSec ?? 1} s. A
        hook that blocks past that is abandoned and the script is disabled, so no sleeping, no network calls
        and no heavy per-tick loops.
      </p>

      <h4>Safety rails (current values)</h4>
      <p className="script-prose">{describeRails(rails)}</p>
      <Examples examples={examples} />
    </div>
  );
}

/**
 * The open state lives here, so that new docs do not fold the examples again. Names serve as keys
 * and must therefore differ from one another.
 */
function Examples({ examples }: { examples: ScriptExample[] }) {
  const [isShown, setIsShown] = useState(false);
  return (
    <>
      <div>
        <QuietButton aria-expanded={isShown} onClick={() => setIsShown(!isShown)}>
          {isShown ? "Hide example scripts" : "Show example scripts"} ({examples.length})
        </QuietButton>
      </div>
      {isShown &&
        examples.map(({ name, code }) => (
          <Fragment key={name}>
            <h4>{name}</h4>
            <CodeBlock label={name}>{code}</CodeBlock>
          </Fragment>
        ))}
    </>
  );
}

/**
 * Joins the limits into one line of prose: an entry limit of 90 and a size limit of 5 begin it
 * with "Max entry 90¢ · max order 5 contracts".
 */
function describeRails(rails: ScriptRails): string {
  // With `??`, a limit of 0 is shown as 0; `||` would pass it off as missing.
  const show = (key: keyof ScriptRails) => rails[key] ?? missingMark;
  const limits = [
    `Max entry ${show("maxEntryCents")}¢`,
    `max order ${show("maxContracts")} contracts`,
    `max open/script ${show("maxOpen")}`,
    `daily loss stop $${show("dailyLossUsd")}`,
    `default size ${show("defaultOrderSize")} contracts`,
  ];
  return `${limits.join(" · ")}. These apply to every script and cannot be raised from inside one.`;
}
