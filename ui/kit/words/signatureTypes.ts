/** How the exchange checks an order's signature, by its own number. */
export const signatureTypes: Record<number, string> = {
  0: "EOA",
  1: "POLY_PROXY",
  2: "POLY_GNOSIS_SAFE",
  3: "POLY_1271",
};
