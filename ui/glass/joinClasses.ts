/** Class names, without the absent ones, as one `className`. */
export function joinClasses(...parts: (string | 0 | false | null | undefined)[]): string {
  return parts.filter(Boolean).join(" ");
}
