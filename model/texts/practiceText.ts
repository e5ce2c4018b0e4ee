/** Stands wherever the practice engine could be taken for the real thing. */
export const PRACTICE_TEXT = "This is the practice engine: markets and money are simulated, also in Live.";
