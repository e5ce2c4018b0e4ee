// @vitest-environment happy-dom
import { CompletionContext } from "@codemirror/autocomplete";
import { undo } from "@codemirror/commands";
import { forceLinting, forEachDiagnostic } from "@codemirror/lint";
import { EditorState } from "@codemirror/state";
import { EditorView } from "@codemirror/view";
import { cleanup, render, screen } from "@testing-library/react";
import { afterEach, describe, expect, it, vi } from "vitest";
import { toLintMarkers } from "../scriptRules";
import { ScriptEditor } from "./ScriptEditor";
import { completeScript } from "./scriptCompletions";

afterEach(cleanup);

/**
 * Looked up anew at each call, because a change of `readOnly` destroys the view and creates
 * another.
 */
const view = () => EditorView.findFromDOM(screen.getByRole("textbox")) as EditorView;

describe("completion", () => {
  // Completes with the cursor at the end of `doc`, as if while typing rather than on request.
  const complete = (doc: string) =>
    completeScript(new CompletionContext(EditorState.create({ doc }), doc.length, false), [
      { name: "minsLeft", doc: "Minutes left" },
    ]);

  // `my_market` counts as `market`, since the pattern does not ask where the name begins. The
  // counts cover whole lists, because narrowing them to the typed prefix is left to CodeMirror.
  // For `ctx` that is the one field given here plus `portfolio`, so 2.
  it.each([
    ["x = 1\n    de", "de", "decide", 8],
    ['market["', "", "ticker", 21],
    ["my_market .get( 'yes", "yes", "ticker", 21],
    ['if position[ "a', "a", "ticker", 10],
    ['signal.get("', "", "source", 13],
    ['ctx["mi', "mi", "minsLeft", 2],
  ])("after %j replaces %j", (text, replaced, first, count) => {
    const { from, options = [] } = complete(text) ?? {};
    expect([text.slice(from), options[0]?.label, options.length]).toEqual([replaced, first, count]);
  });

  // A hook name must be the first word of its line and cannot begin with a digit, a closed
  // quotation mark ends key completion, and a record without known keys gives null rather than an
  // empty list.
  it.each(["", "x = de", 'state["', "app.get('de", 'ctx["minsLeft"]', "1a"])(
    "offers nothing after %j",
    (text) => {
      expect(complete(text)).toBeNull();
    },
  );
});

it("reports edits to the newest listener, and never a text set from outside", () => {
  const [first, second] = [vi.fn(), vi.fn()];
  const { rerender } = render(<ScriptEditor value="an edit" onChange={first} />);
  view().dispatch({ changes: { from: 0, to: 3 } });
  expect(first.mock.calls).toEqual([["edit"]]);
  rerender(<ScriptEditor value="b" onChange={second} />);
  // Undo finds nothing because the outside text came with a fresh state, whose history is empty.
  expect([undo(view()), view().state.doc.toString()]).toEqual([false, "b"]);
  view().dispatch({ changes: { from: 1, insert: "c" } });
  expect(first).toHaveBeenCalledOnce();
  expect(second.mock.calls).toEqual([["bc"]]);

  // The new read-only view takes its text from the newest props, so "bc" has to survive the
  // change.
  rerender(<ScriptEditor value="bc" onChange={second} readOnly />);
  expect([view().state.doc.toString(), view().state.readOnly]).toEqual(["bc", true]);
});

it("shows each mark that could put code in another order than the one that runs", () => {
  const marks = [..."\u061C\u200E\u200F\u202A\u202B\u202C\u202D\u202E\u2066\u2067\u2068\u2069"];
  render(<ScriptEditor value={`lots = ["${marks.join("")}", 900, 5][1]`} onChange={vi.fn()} />);
  expect(document.querySelectorAll(".cm-specialChar")).toHaveLength(marks.length);
});

it("marks whole lines within the text, and clears the marks when the validator fails", async () => {
  const markers = toLintMarkers({ errors: ["line 2:  bad", "no hook"], warnings: ["line 99: late"] });
  const lintSource = vi.fn().mockResolvedValueOnce(markers).mockRejectedValue(new Error("down"));
  render(<ScriptEditor value={"one\ntwo\nthree"} onChange={() => {}} lintSource={lintSource} />);
  const marks = () => {
    const found: string[] = [];
    forEachDiagnostic(view().state, ({ severity, message }, from, to) => {
      found.push(`${view().state.sliceDoc(from, to)}: ${severity} ${message}`);
    });
    return found;
  };

  // Runs the waiting lint without its 600 ms delay. The result still arrives asynchronously, hence
  // the polling.
  forceLinting(view());
  await expect.poll(marks).toEqual(["one: error no hook", "two: error bad", "three: warning late"]);
  // The edit schedules another lint, and this time the source rejects.
  view().dispatch({ changes: { from: 0, insert: "#" } });
  forceLinting(view());
  await expect.poll(marks).toEqual([]);
});
