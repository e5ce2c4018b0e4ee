import { expect, test } from "vitest";
import { LineReader } from "./lineReader";

const OUTPUT = Buffer.from('{"price":"50¢"}\r\n\n  \n{"title":"Wer gewinnt? 🏆"}\nthe end is still open');
const LINES = ['{"price":"50¢"}', '{"title":"Wer gewinnt? 🏆"}'];

test.each([1, 2, 3, 7, 20, 1000])("lines are whole when they arrive in chunks of %i bytes", (size) => {
  const lines: string[] = [];
  const reader = new LineReader((line) => lines.push(line));
  for (let start = 0; start < OUTPUT.length; start += size) reader.push(OUTPUT.subarray(start, start + size));
  expect(lines).toEqual(LINES);
});
