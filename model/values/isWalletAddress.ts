/** "0x" and 40 hexadecimal digits; blanks around them don't count. */
export function isWalletAddress(text: string): boolean {
  return /^0x[0-9a-fA-F]{40}$/.test(text.trim());
}
