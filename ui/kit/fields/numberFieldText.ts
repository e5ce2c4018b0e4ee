/**
 * "1,000" and "1.000" are a thousand to some and one to others. Stored numbers are shown without trailing zeros, so
 * that a full stop before any other three digits may stay a decimal sign: 12.345 contracts.
 */
const AMBIGUOUS_THOUSANDS = /^[+-]?[1-9]\d{0,2}(,\d{3}|\.\d\d0)$/;
/** `Number` would read "0x10" as 16. */
const RADIX_PREFIX = /^0[box]/i;

/** What a Japanese keyboard writes: １０．５ */
const FULL_WIDTH = /[！-～]/g;
/** What Arabic, Persian and Hindi keyboards write, each from 0 to 9. */
const OTHER_DIGITS = ["٠١٢٣٤٥٦٧٨٩", "۰۱۲۳۴۵۶۷۸۹", "०१२३४५६७८९"].join("");
const OTHER_DIGIT = new RegExp(`[${OTHER_DIGITS}]`, "g");
const ARABIC_DECIMAL_SIGN = "٫";

/** What a text field shows of a limit; empty for none. */
export function numberText(value: number | null): string {
  return value === null ? "" : String(value);
}

/**
 * The number in a text field: null when it is empty, NaN when it is none. A comma is a decimal sign; where a
 * sign could separate thousands, the text is no number.
 */
export function parseNumberField(text: string): number | null {
  const trimmed = toLatinDigits(text).trim();
  if (trimmed === "") return null;
  if (AMBIGUOUS_THOUSANDS.test(trimmed) || RADIX_PREFIX.test(trimmed)) return Number.NaN;
  const value = Number(trimmed.replace(",", "."));
  return Number.isFinite(value) ? value : Number.NaN;
}

/** Null when the field is empty or holds no number. */
export function readNumberField(text: string): number | null {
  const value = parseNumberField(text);
  return Number.isNaN(value) ? null : value;
}

function toLatinDigits(text: string): string {
  return text
    .replace(FULL_WIDTH, (sign) => sign.normalize("NFKC"))
    .replace(OTHER_DIGIT, (digit) => String(OTHER_DIGITS.indexOf(digit) % 10))
    .replace(ARABIC_DECIMAL_SIGN, ".");
}
