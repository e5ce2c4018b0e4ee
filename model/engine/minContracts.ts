/** The exchange's smallest order. What is held can always be sold whole. */
export const MIN_CONTRACTS = 5;
