/**
 * Where a window of ours starts, because browsers go from one site to another much slower than from page to
 * page. It holds nothing, so everyone may have it.
 */
export const openingPage = {
  path: "/desktop/opening",
  content: '<!doctype html><body style="background:#0a0a0f">',
};
