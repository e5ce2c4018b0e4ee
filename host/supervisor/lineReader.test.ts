/*
 * Feeds the same bytes to a `LineReader` in chunks of different sizes and expects the same lines
 * each time, wherever the cuts fall.
 */
import { expect, test } from "vitest";
import { LineReader } from "./lineReader";

/**
 * The blank lines and the carriage return must vanish, and the last piece is not reported because
 * no line feed ends it.
 */
const OUTPUT = Buffer.from('{"price":"50¢"}\r\n\n  \n{"title":"Wer gewinnt? 🏆"}\nthe end is still open');
const LINES = ['{"price":"50¢"}', '{"title":"Wer gewinnt? 🏆"}'];

test.each([1, 2, 3, 7, 20, 1000])("lines are whole when they arrive in chunks of %i bytes", (size) => {
  const lines: string[] = [];
  const reader = new LineReader((line) => lines.push(line));
  for (let start = 0; start < OUTPUT.length; start += size) reader.push(OUTPUT.subarray(start, start + size));
  expect(lines).toEqual(LINES);
});

test("long lines follow each other", () => {
  const lines = ["a¢", "b", "c"].map((text, index) => text.repeat(100_000 * (index + 1)));
  const output = Buffer.from(`${lines.join("\n")}\n`);
  const received: string[] = [];
  const reader = new LineReader((line) => received.push(line));
  // "a¢" takes three bytes and 1001 is no multiple of three, so some cuts fall inside a "¢".
  for (let start = 0; start < output.length; start += 1001) reader.push(output.subarray(start, start + 1001));
  // Lengths come first, so a failure prints three numbers before it prints huge texts.
  expect(received.map((line) => line.length)).toEqual([200_000, 200_000, 300_000]);
  expect(received).toEqual(lines);
});
