/** The folder of the host's own bundle; pages, preload script and practice engine are built beside it. */
export const hostFolder = import.meta.dirname;
