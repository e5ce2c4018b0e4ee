/*
 * Gives CodeMirror its dark look as one list of extensions. A theme styles the editor's parts
 * through CodeMirror's class names, and a highlight style colours the parsed tokens. The lint
 * rules are generated for each severity and spread into the theme, so an error has one colour in
 * the text, the tooltip and the gutter.
 */
import { HighlightStyle, syntaxHighlighting } from "@codemirror/language";
import { EditorView } from "@codemirror/view";
import { tags } from "@lezer/highlight";

const CARET = "#a78bfa";
/**
 * Translucent, since drawSelection paints its layer behind the lines: an opaque colour would hide
 * a selection on the active line.
 */
const ACTIVE_LINE = "rgb(255 255 255 / 0.035)";
/**
 * The keys become part of class names, so they must equal the severities that the diagnostics
 * carry.
 */
const severityColors = { error: "#f87171", warning: "#fbbf24" };

const violet = (opacity: number) => `rgb(139 92 246 / ${opacity})`;

/**
 * Each severity yields three pairs of selector and rule, such as the one for
 * `.cm-lintRange-error`, and flatMap joins them into the flat list that Object.fromEntries takes.
 * `backgroundImage` and `content` are reset because CodeMirror's own styles draw the underline and
 * the gutter marker there as images.
 */
const lintMarks = Object.entries(severityColors).flatMap(([severity, color]) => [
  [
    `.cm-lintRange-${severity}`,
    { backgroundImage: "none", textDecoration: `underline wavy ${color}`, textUnderlineOffset: "3px" },
  ],
  [`.cm-diagnostic-${severity}`, { borderLeft: `3px solid ${color}` }],
  [`.cm-lint-marker-${severity}`, { content: "normal", backgroundColor: color }],
]);

const surfaces = EditorView.theme(
  {
    "&.cm-editor": { height: "100%", backgroundColor: "transparent", color: "#e5e7eb", fontSize: "12.5px" },
    "&.cm-focused, .cm-content:focus-visible": { outline: "none" },
    ".cm-scroller": { fontFamily: "var(--font-figure)", fontVariantLigatures: "none", lineHeight: "19px" },
    ".cm-content": { padding: "8px 0", caretColor: CARET },
    ".cm-cursor, .cm-dropCursor": { borderLeftColor: CARET },
    ".cm-gutters": { backgroundColor: "transparent", border: "none", color: "#6b7280" },
    ".cm-activeLine, .cm-activeLineGutter": { backgroundColor: ACTIVE_LINE },
    ".cm-selectionBackground, &.cm-focused > .cm-scroller > .cm-selectionLayer .cm-selectionBackground": {
      backgroundColor: violet(0.3),
    },
    "&.cm-focused .cm-matchingBracket": { backgroundColor: violet(0.35) },
    ".cm-tooltip": {
      backgroundColor: "#12121a",
      border: `1px solid ${violet(0.35)}`,
      borderRadius: "8px",
      fontSize: "12.5px",
    },
    ".cm-tooltip-hover, .cm-tooltip-lint": { overflow: "hidden" },
    ".cm-tooltip.cm-tooltip-autocomplete > ul": {
      maxHeight: "200px",
      padding: "4px",
      fontFamily: "var(--font-figure)",
      "& > li": { padding: "3px 8px", borderRadius: "5px" },
      "& > li[aria-selected]": { backgroundColor: violet(0.55), color: "#fff" },
    },
    ".cm-completionDetail": { marginLeft: "12px", color: "#b3b8c2", fontStyle: "normal" },
    ".cm-tooltip.cm-completionInfo": { maxWidth: "320px", padding: "6px 10px" },
    ".cm-diagnostic": { padding: "6px 10px" },
    ".cm-gutter-lint": { width: "14px", "& .cm-gutterElement": { padding: "6px 0 0 7px" } },
    ".cm-lint-marker": { width: "7px", height: "7px", borderRadius: "50%" },
    ...Object.fromEntries(lintMarks),
  },
  { dark: true },
);

/**
 * Tokens that match no tag here, such as plain variables, keep the theme's text colour.
 */
const syntaxColors = HighlightStyle.define([
  { tag: tags.keyword, color: "var(--color-tavrek-purple)" },
  { tag: tags.string, color: "#a5d6b7" },
  { tag: [tags.number, tags.bool, tags.null], color: "var(--color-tavrek-pink)" },
  {
    tag: [tags.function(tags.variableName), tags.function(tags.propertyName)],
    color: "var(--color-tavrek-sky)",
  },
  { tag: [tags.className, tags.meta], color: "var(--color-tavrek-indigo)" },
  { tag: tags.comment, color: "var(--color-tavrek-dim)" },
]);

export const editorTheme = [surfaces, syntaxHighlighting(syntaxColors)];
