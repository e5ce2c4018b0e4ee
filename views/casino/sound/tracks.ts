/*
 * Holds the two playlists, looks up a track's address by its file name, and words its credit.
 */
import { makerDomain } from "#model/product/productLinks";

export interface Track {
  title: string;
  /** Without folder and ending. */
  file: string;
}

export const HALL_TRACKS: readonly Track[] = [
  { title: "Lobby Time", file: "lobby-time" },
  { title: "Bossa Antigua", file: "bossa-antigua" },
  { title: "Backbay Lounge", file: "backbay-lounge" },
];

export const CLUB_TRACKS: readonly Track[] = [
  { title: "Smooth Lovin", file: "smooth-lovin" },
  { title: "Bass Walker", file: "bass-walker" },
];

/**
 * Eager loading fills the table when the module loads, so trackUrl can answer without waiting. Its
 * keys have the form ./music/lobby-time.ogg, which the lookup must match.
 */
const urls = import.meta.glob<string>("./music/*.ogg", { eager: true, import: "default" });

/** Undefined for a file that is missing. */
export function trackUrl({ file }: Track): string | undefined {
  return urls[`./music/${file}.ogg`];
}

export function musicCredit({ title }: Track): string {
  return `“${title}” Tavrek Wendrel (${makerDomain}) · CC BY 4.0`;
}
