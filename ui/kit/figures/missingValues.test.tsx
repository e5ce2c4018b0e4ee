/*
 * Renders figures and price bars to static markup and compares the whole string, so a changed
 * class, title or attribute order fails too. Zero must draw a real value, and a missing one its
 * explanation.
 */
import { renderToStaticMarkup } from "react-dom/server";
import { expect, it } from "vitest";
import { formatCents } from "../formatters";
import { PriceBar } from "../market/PriceBar";
import { ValueCell } from "./ValueCell";

const noPrice = "No price — this bar is empty because nobody quoted it, not because it is at zero.";

// The title "Unused" must not appear, as only a missing value shows one. A price of 150 fills the
// bar to 100%, no further.
it.each([
  [<ValueCell key="" v={0} fmt={formatCents} title="Unused" />, "<span>0¢</span>"],
  [
    <ValueCell key="" v={Number.NaN} className="tavrek-num" />,
    '<span class="tavrek-num tavrek-missing" title="Nobody could produce this value">—</span>',
  ],
  [<PriceBar key="" v={0} />, '<div class="tavrek-pricebar"><i style="width:0%"></i></div>'],
  [<PriceBar key="" v={150} />, '<div class="tavrek-pricebar"><i style="width:100%"></i></div>'],
  [<PriceBar key="" v={null} />, `<div class="tavrek-pricebar" title="${noPrice}"></div>`],
])("tells zero from missing: %#", (element, html) => {
  expect(renderToStaticMarkup(element)).toBe(html);
});
