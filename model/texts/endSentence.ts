/** For a text of somebody else's before a sentence of ours: some end in a full stop, some don't. */
export function endSentence(text: string): string {
  return /[.!?]$/.test(text) ? text : `${text}.`;
}
