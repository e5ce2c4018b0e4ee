import { autocompletion, closeBrackets, closeBracketsKeymap } from "@codemirror/autocomplete";
import { defaultKeymap, history, historyKeymap, indentWithTab } from "@codemirror/commands";
import { python } from "@codemirror/lang-python";
import { bracketMatching, indentOnInput, indentUnit } from "@codemirror/language";
import { type Diagnostic, linter, lintGutter } from "@codemirror/lint";
import { EditorState, type Text } from "@codemirror/state";
import {
  drawSelection,
  dropCursor,
  EditorView,
  highlightActiveLine,
  highlightActiveLineGutter,
  highlightSpecialChars,
  keymap,
  lineNumbers,
  tooltips,
} from "@codemirror/view";
import { type RefObject, useLayoutEffect, useRef } from "react";
import { clamp } from "#model/values/clamp";
import { editorTheme } from "./editorTheme";
import { type CompletionField, completeScript } from "./scriptCompletions";
import "./scriptEditor.css";

export interface LintMarker {
  /** Counted from 1; 0 or missing marks the first line. */
  line?: number;
  severity: "error" | "warning";
  message: string;
}

export interface ScriptEditorProps {
  value: string;
  /** Called for the user's edits, not for a new `value`. */
  onChange: (text: string) => void;
  readOnly?: boolean;
  /** The keys of the hooks' `ctx`, for completion. */
  fields?: readonly CompletionField[];
  lintSource?: (text: string) => Promise<LintMarker[]>;
}

const LINT_DELAY_MS = 600;

/** These open the command palette, and must not delete a line on the way. */
const editingKeys = defaultKeymap.filter(({ key, mac }) => key !== "Shift-Mod-k" && mac !== "Ctrl-k");

/** CodeMirror lets these pass unseen, and they show the rest of a line in another order than the one that runs. */
const otherDirectionMarks = /[\u202A-\u202C\u2068]/g;

const standardSetup = [
  lintGutter(),
  lineNumbers(),
  highlightActiveLine(),
  highlightActiveLineGutter(),
  highlightSpecialChars({ addSpecialChars: otherDirectionMarks }),
  drawSelection(),
  dropCursor(),
  history(),
  bracketMatching(),
  closeBrackets(),
  indentOnInput(),
  indentUnit.of("    "),
  // The gutters are transparent, so text must never scroll beneath them.
  EditorView.lineWrapping,
  keymap.of([...closeBracketsKeymap, ...editingKeys, ...historyKeymap, indentWithTab]),
  EditorView.contentAttributes.of({
    // Editable text takes the focus anyway, but checkers of keyboard access look for this.
    tabindex: "0",
    "aria-label": "Script code",
    "aria-description": "Tab indents. Press Escape, then Tab, to leave the editor.",
  }),
];

/** The Python editor for strategy scripts. It fills its parent's height. */
export function ScriptEditor(props: ScriptEditorProps) {
  const { value, readOnly = false } = props;
  const container = useRef<HTMLDivElement>(null);
  const view = useRef<EditorView>(null);
  const newest = useRef(props);

  useLayoutEffect(() => {
    newest.current = props;
  });

  useLayoutEffect(() => {
    if (!container.current) return;
    const created = new EditorView({
      parent: container.current,
      state: createState(newest, readOnly),
    });
    view.current = created;
    return () => created.destroy();
  }, [readOnly]);

  useLayoutEffect(() => {
    const editor = view.current;
    // Compared by lines, since the editor's own text has no "\r".
    if (!editor || editor.state.doc.eq(editor.state.toText(value))) return;
    // A state without history: undoing edits of the old text would scatter pieces of it over the new one.
    editor.setState(createState(newest, editor.state.readOnly));
  }, [value]);

  return <div ref={container} className="script-editor" />;
}

function createState(newest: RefObject<ScriptEditorProps>, readOnly: boolean): EditorState {
  return EditorState.create({
    doc: newest.current.value,
    extensions: [
      standardSetup,
      python(),
      editorTheme,
      tooltips({ parent: document.body }),
      autocompletion({
        override: [(context) => completeScript(context, newest.current.fields)],
        icons: false,
        // Equally good matches keep the order of their table.
        compareCompletions: () => 0,
      }),
      linter(({ state }) => lint(state.doc, newest.current.lintSource), { delay: LINT_DELAY_MS }),
      EditorState.readOnly.of(readOnly),
      EditorView.updateListener.of(({ state, docChanged }) => {
        if (docChanged) newest.current.onChange(state.doc.toString());
      }),
    ],
  });
}

async function lint(doc: Text, lintSource: ScriptEditorProps["lintSource"]): Promise<Diagnostic[]> {
  try {
    const markers = (await lintSource?.(doc.toString())) ?? [];
    return markers.map(({ line, severity, message }) => {
      const { from, to } = doc.line(clamp(line || 1, 1, doc.lines));
      return { from, to, severity, message };
    });
  } catch {
    return [];
  }
}
