/*
 * Shows the text styles, the theme colors and a guide term, with fixed content and no state.
 */
import { GuideTerm } from "#ui/kit/GuideTerm";
import { Sample } from "./Sample";

/**
 * Each name is the end of a CSS variable: "ink" is drawn with var(--color-tavrek-ink). The names
 * aren't checked against the theme, so one without a variable gives a swatch with no color beside
 * its name.
 */
const colors = [
  "ink",
  "soft",
  "muted",
  "dim",
  "win",
  "loss",
  "warn",
  "purple",
  "sky",
  "indigo",
  "pink",
  "void",
];

/**
 * The sizes in samples such as "Body, 14" are plain text and don't follow the style sheet.
 */
export function TextSamples() {
  return (
    <>
      <Sample title="Type">
        <div className="kit-type">
          <span className="tavrek-num kit-hero">61.5¢</span>
          <span className="tavrek-num kit-figure">+$38.12</span>
          <span className="kit-title">Page title</span>
          <span className="kit-body">Body, 14</span>
          <span className="tavrek-hint">Hint, 12</span>
          <span className="tavrek-label">Label, 11</span>
        </div>
      </Sample>
      <Sample title="Colors">
        <ul className="kit-colors">
          {colors.map((name) => (
            <li key={name}>
              <i style={{ background: `var(--color-tavrek-${name})` }} />
              {name}
            </li>
          ))}
        </ul>
      </Sample>
      <Sample title="Terms">
        <GuideTerm label="min_cash_reserve_fraction" hint="The part of the balance that stays uninvested." />
      </Sample>
    </>
  );
}
