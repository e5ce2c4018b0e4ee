// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import { ConfirmDialog } from "./ConfirmDialog";
import { Modal } from "./Modal";
import { PromptDialog } from "./PromptDialog";

// Unmounting also takes each dialog off the module-wide list of focus holders; one left over could
// count as the topmost in the next test.
afterEach(cleanup);

const press = (key: string, target: Element = document.activeElement ?? document.body) =>
  fireEvent.keyDown(target, { key });

it("a confirmation closes on a press beside it, and on nothing else", () => {
  const onClose = vi.fn();
  render(<ConfirmDialog open title="Sell all?" onConfirm={() => undefined} onClose={onClose} />);
  const layer = screen.getByRole("dialog", { name: "Sell all?" });
  press("Escape");
  fireEvent.mouseDown(screen.getByText("Sell all?"));
  fireEvent.mouseUp(layer);
  fireEvent.click(layer);
  // The Escape above has already ended the discarding of repeated input, so here it is
  // DialogLayer's own check of the detail that ignores the second press.
  fireEvent.mouseDown(layer, { detail: 2 });
  expect(onClose).not.toHaveBeenCalled();
  fireEvent.mouseDown(layer);
  expect(onClose).toHaveBeenCalledTimes(1);
});

it("the double click that opened a confirmation neither answers nor closes it", () => {
  const onAnswer = vi.fn();
  render(<ConfirmDialog open title="Sell all?" onConfirm={onAnswer} onClose={onAnswer} />);
  // Nothing was pressed since the dialog mounted, so its capture listeners on the window still
  // drop whatever has a detail above 1.
  fireEvent.mouseDown(screen.getByRole("dialog"), { detail: 2 });
  for (const button of screen.getAllByRole("button")) fireEvent.click(button, { detail: 2 });
  expect(onAnswer).not.toHaveBeenCalled();
});

it.each([true, false])("its answer can be given at once, unless it sells: %s", (spends) => {
  vi.spyOn(Element.prototype, "getBoundingClientRect").mockReturnValue(new DOMRect(0, 0, 100, 30));
  render(<ConfirmDialog open title="Sure?" danger spends={spends} onConfirm={vi.fn()} onClose={vi.fn()} />);
  // Read right after the render, while the SpendingButton that a spending question gets is still
  // waiting.
  expect(screen.getByText("Confirm").getAttribute("aria-disabled") === "true").toBe(spends);
  vi.restoreAllMocks();
});

it("the double click or held Enter that closed a dialog does nothing to the page beneath", () => {
  const onClick = vi.fn();
  const page = (open: boolean) => (
    <>
      <input type="checkbox" onClick={onClick} />
      <Modal open={open} onClose={() => undefined} />
    </>
  );
  const { rerender } = render(page(true));
  // This first press ends the discarding that began when the dialog mounted, so what follows shows
  // that closing begins it anew.
  fireEvent.mouseDown(screen.getByRole("dialog"), { detail: 1 });
  rerender(page(false));
  const beneath = screen.getByRole("checkbox");
  // fireEvent returns false when the default action was prevented, here by the capture listener on
  // the window.
  expect(fireEvent.keyDown(beneath, { key: "Enter", repeat: true })).toBe(false);
  fireEvent.click(beneath, { detail: 2 });
  expect(onClick).not.toHaveBeenCalled();

  // A fresh press removes the listeners, so the click after it reaches the checkbox although its
  // detail is 2.
  fireEvent.mouseDown(beneath, { detail: 1 });
  fireEvent.click(beneath, { detail: 2 });
  expect(onClick).toHaveBeenCalledTimes(1);
});

it("a modal closes on Escape, unless another dialog lies over it", () => {
  const onClose = vi.fn();
  const page = (isAsking: boolean) => (
    <Modal open label="Page" onClose={onClose}>
      <ConfirmDialog open={isAsking} title="Sure?" onConfirm={() => undefined} onClose={() => undefined} />
    </Modal>
  );
  const { rerender } = render(page(false));
  rerender(page(true));
  // The confirmation is now the last focus holder, so the Modal's listener sees that it is
  // covered; the confirmation itself has no Escape handler.
  press("Escape");
  rerender(page(false));
  fireEvent.mouseDown(screen.getByRole("dialog"));
  // discardRepeatedInput drops a held Enter but not a held Escape, so it is the Modal's own check
  // of event.repeat that counts here.
  fireEvent.keyDown(document.body, { key: "Escape", repeat: true });
  expect(onClose).not.toHaveBeenCalled();
  press("Escape");
  expect(onClose).toHaveBeenCalledTimes(1);
});

it("a prompt submits its trimmed text, and never an empty one", () => {
  const onSubmit = vi.fn();
  const onClose = vi.fn();
  render(<PromptDialog open title="Name" onSubmit={onSubmit} onClose={onClose} />);
  const input = screen.getByRole("textbox");
  const save = screen.getByRole<HTMLButtonElement>("button", { name: "Save" });
  fireEvent.change(input, { target: { value: "  " } });
  press("Enter", input);
  expect(save.disabled).toBe(true);
  expect(onSubmit).not.toHaveBeenCalled();
  fireEvent.change(input, { target: { value: " Night " } });
  press("Enter", input);
  expect(onSubmit.mock.calls).toEqual([["Night"]]);
  press("Escape", input);
  // Still the first call: submitting leaves the prompt open until the caller closes it.
  expect(onClose).toHaveBeenCalledTimes(1);
});

it("keeps the focus inside and gives it back", () => {
  const page = (open: boolean) => (
    <>
      <button type="button">Open</button>
      <ConfirmDialog
        open={open}
        title="Sure?"
        // biome-ignore lint/a11y/noAutofocus: some dialogs start in a field
        body={<input autoFocus />}
        onConfirm={() => undefined}
        onClose={() => undefined}
      />
    </>
  );
  const { rerender } = render(page(false));
  const opener = screen.getByText("Open");
  // Has to come before the dialog renders, because useFocusInside reads where to return the focus
  // during its first render.
  act(() => opener.focus());
  rerender(page(true));
  const input = screen.getByRole("textbox");
  expect(document.activeElement).toBe(input);
  screen.getByText("Confirm").focus();
  // Confirm is the last stop, so wrapFocus finds none after it and moves to the first, the input.
  press("Tab");
  expect(document.activeElement).toBe(input);
  rerender(page(false));
  expect(document.activeElement).toBe(opener);
});

it("a dialog that replaced another gives the focus back to what opened the first", () => {
  const page = (step: string | null) => (
    <>
      <button type="button">Open</button>
      {step && (
        <Modal key={step} open onClose={() => undefined}>
          <button type="button">{step}</button>
        </Modal>
      )}
    </>
  );
  const { rerender } = render(page(null));
  screen.getByText("Open").focus();
  rerender(page("Continue"));
  screen.getByText("Continue").focus();
  // The new key unmounts one Modal and mounts another in the same commit. The first gives the
  // focus back to Open; the second then finds the button it remembered gone and takes Open as its
  // opener instead.
  rerender(page("Save"));
  rerender(page(null));
  expect(document.activeElement).toBe(screen.getByText("Open"));
});
