/*
 * Renders names to static markup and checks where they are split, and that no character gets lost
 * on the way.
 */
import { renderToStaticMarkup } from "react-dom/server";
import { expect, it } from "vitest";
import { MarketName } from "./MarketName";

// An ending of `undefined` stands for a name that is rendered whole, without spans.
it.each<[name: string, ending: string | undefined]>([
  ["Bitcoin Up or Down - December 27, 10:45PM-11:00PM ET", "27, 10:45PM-11:00PM ET"],
  ["Dogecoin Up or Down - December 27, 10PM ET", "27, 10PM ET"],
  ["Bitcoin above $120,000 on October 31?", undefined],
  ["Owls vs. Blades: total over 5.5?", undefined],
  ["—", undefined],
])("“%s” is cut before %j", (name, ending) => {
  const html = renderToStaticMarkup(<MarketName name={name} />);
  // With the tags gone, the space between the two spans must still be there.
  expect(html.replace(/<[^>]+>/g, "")).toBe(name);
  expect(/<span>([^<]+)<\/span><\/span>$/.exec(html)?.[1]).toBe(ending);
});
