/** Class names, without the absent ones, as one `className`. */
export function joinClasses(...parts: unknown[]): string {
  return parts.filter(Boolean).join(" ");
}
