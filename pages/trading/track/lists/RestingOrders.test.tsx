// @vitest-environment happy-dom
import { fireEvent, render, screen } from "@testing-library/react";
import { expect, it } from "vitest";
import type { WorkingOrder } from "#model/engine/terminalOrders";
import { ToastProvider } from "#ui/kit/toasts/ToastProvider";
import { AppContext } from "#ui/shell/store/appContexts";
import { TradingApp } from "../../testing/tradingApp";
import { RestingOrders } from "./RestingOrders";

const app = new TradingApp();
/**
 * Builds the list with one order per id. The id doubles as the title, so a row can be found by its
 * text, and the cast allows the fields this test does not need to be left out.
 */
const list = (...ids: string[]) => (
  <ToastProvider>
    <AppContext value={app}>
      <RestingOrders
        orders={{
          error: null,
          asOf: null,
          last: ids.map(
            (id) => ({ orderId: id, conditionId: id, title: id, action: "buy", side: "yes" }) as WorkingOrder,
          ),
        }}
        onOpen={() => {}}
        onRefresh={async () => {}}
      />
    </AppContext>
  </ToastProvider>
);

it("lets no other order's cancel button slide under the pointer when an order fills", () => {
  // Queried afresh on each call, in document order, so the array shows both how many buttons there
  // are and which place each one holds.
  const areDisabled = () =>
    screen.getAllByLabelText<HTMLButtonElement>("Cancel this order").map(({ disabled }) => disabled);
  const { rerender } = render(list("first", "second"));
  // The pointer has to be over the list before the order goes, since that is what holds the rows
  // in place.
  fireEvent.pointerMove(screen.getByText("second"));
  rerender(list("second"));
  // The first row is gone from the data but keeps its place with a disabled button, and the second
  // has not moved up. Once the pointer leaves, only the second remains.
  expect(areDisabled()).toEqual([true, false]);
  fireEvent.pointerLeave(screen.getByText("second"));
  expect(areDisabled()).toEqual([false]);
});
