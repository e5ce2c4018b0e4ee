// @vitest-environment happy-dom
import { act, renderHook } from "@testing-library/react";
import { expect, it } from "vitest";
import { setCurrentMarket, useCurrentMarket } from "./currentMarket";

// Setting "0x1" again must not render, so the count stays at 1, while null differs and reaches the
// hook. The store is shared by the module, hence the value set before mounting.
it("follows the open market, and renders only when it changes", () => {
  let renders = 0;
  setCurrentMarket("0x1");
  const { result } = renderHook(() => {
    renders += 1;
    return useCurrentMarket();
  });
  expect(result.current).toBe("0x1");
  act(() => setCurrentMarket("0x1"));
  expect(renders).toBe(1);
  act(() => setCurrentMarket(null));
  expect(result.current).toBeNull();
});
