/**
 * Explains why a request is held back while settings are pending.
 */
export const CONFIG_PENDING_TEXT =
  "The engine has not taken your latest settings, so it can't be told whether this would use paper or real money. Nothing is sent until it has.";
