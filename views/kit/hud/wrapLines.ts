export interface TextMeasurer {
  measureText(text: string): { width: number };
}

/** Breaks at blanks, in the context's current font. A word that is too wide stands alone. */
export function wrapLines(context: TextMeasurer, text: string, width: number): string[] {
  const lines: string[] = [];
  let line = "";
  for (const word of text.split(" ")) {
    const longer = line ? `${line} ${word}` : word;
    const isFull = line !== "" && context.measureText(longer).width > width;
    if (isFull) lines.push(line);
    line = isFull ? word : longer;
  }
  return [...lines, line];
}
