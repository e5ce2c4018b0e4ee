import { createContext } from "react";

/**
 * Whether buttons may use live glass here. Pages turn it off: nothing behind their many buttons would visibly
 * refract.
 */
export const LiveGlassContext = createContext(true);
