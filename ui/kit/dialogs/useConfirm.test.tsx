// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, expect, it } from "vitest";
import { type Confirm, useConfirm } from "./useConfirm";

let confirm: Confirm;

function Page() {
  const [ask, dialog] = useConfirm();
  confirm = ask;
  return dialog;
}

afterEach(cleanup);

it("answers each question with the user's choice, and never swaps the one that is being read", async () => {
  render(<Page />);
  const answers: string[] = [];
  // The answer isn't awaited: an open question settles only with a later press, so waiting here
  // would hang.
  const ask = (title: string) =>
    act(
      async () =>
        void confirm({ title, body: "One.\n\nTwo." }).then((yes) => answers.push(`${title} ${yes}`)),
    );
  const press = (name: string) => act(async () => fireEvent.click(screen.getByRole("button", { name })));

  await ask("Reset?");
  await ask("Go live?");
  expect(screen.getByRole("dialog", { name: "Reset?" }).querySelectorAll("p")).toHaveLength(2);
  await press("Confirm");
  // The first answer has set isAsking back to false, so this question opens the dialog instead of
  // being declined.
  await ask("Delete?");
  await press("Cancel");
  // "Go live?" comes first because it was declined at once, while "Reset?" was still open.
  expect(answers).toEqual(["Go live? false", "Reset? true", "Delete? false"]);
  expect(screen.queryByRole("dialog")).toBeNull();
});
