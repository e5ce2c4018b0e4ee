/**
 * Where the application's own window starts: browsers navigate within a site much faster than between sites. It is
 * empty, so it needs no key.
 */
export const blankPage = {
  path: "/desktop/opening",
  content: '<!doctype html><title>Tavrek Wendrel</title><body style="background:#0a0a0f">',
};
