/** Tells whoever changed a setting that the running engine doesn't follow it. */
export const NOT_TAKEN_TEXT =
  "Saved, but the engine has not taken the change yet: it may still trade as before.";
