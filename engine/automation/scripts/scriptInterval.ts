import type { CryptoInterval } from "#model/config/cryptoEngineDefaults";

/** The windows that scripts trade, whatever the crypto engine is set to. */
export const SCRIPT_INTERVAL: CryptoInterval = "15m";
