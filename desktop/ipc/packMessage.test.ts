/*
 * Packs messages, feeds their parts to one unpacker and compares what comes out with what went in.
 */
import { expect, test } from "vitest";
import { createUnpacker, packMessage } from "./packMessage";

function travel(...messages: unknown[]): unknown[] {
  const arrived: unknown[] = [];
  const unpack = createUnpacker((message) => arrived.push(message));
  // Flattens one level only: each text is followed by its byte arrays, which stay whole.
  for (const part of messages.flatMap(packMessage)) unpack(part);
  return arrived;
}

test("messages arrive with the values that JSON alone would lose", () => {
  const message = {
    args: [undefined, null, Number.NaN, { limit: Number.NEGATIVE_INFINITY, side: undefined }],
    text: "€ \u2028 \0",
  };
  expect(travel(message, undefined, "next")).toStrictEqual([message, undefined, "next"]);
});

test("byte arrays arrive as byte arrays, each in its place", () => {
  const message = {
    args: [{ bytes: Uint8Array.of(1, 2, 3), ext: "mp4" }, new Uint8Array(), Uint8Array.of(255)],
  };
  // The first message is complete only with its third array, and the empty one counts. "next"
  // awaits none, so its text alone delivers it.
  expect(travel(message, "next")).toStrictEqual([message, "next"]);
});

test("what a window's message channel refuses is refused here too", () => {
  expect(() => packMessage({ args: [{ onClick: () => {} }] })).toThrow("could not be cloned");
});
