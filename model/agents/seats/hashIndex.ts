/** An index below `count` that a text always gives again. */
export function hashIndex(text: string, count: number): number {
  let hash = 0;
  for (let index = 0; index < text.length; index++) {
    hash = (Math.imul(hash, 31) + text.charCodeAt(index)) | 0;
  }
  return Math.abs(hash) % count;
}
