// The casino's music, composed for Tavrek Wendrel and licensed under CC BY 4.0.

/**
 * Bars are parted by `|`. A bar of the melody holds eight eighths; `C5:3` lasts three of them, and `r` is a rest.
 *
 * @typedef {{ changes: string, melody: string }} Section
 *
 * @typedef {{ program: number, volume: number }} Instrument Of General MIDI. The volume makes all about as loud.
 *
 * @typedef {object} Tune Played as verse, turnaround, verse, ending, bridge, verse, ending: 32 bars.
 * @property {string} file
 * @property {number} bpm
 * @property {"swing" | "bossa"} feel
 * @property {Record<"verse" | "bridge" | "chords", Instrument>} band
 * @property {Section} verse
 * @property {Section} turnaround
 * @property {Section} ending
 * @property {Section} bridge
 */

const PIANO = { program: 0, volume: 122 };
const ELECTRIC_PIANO = { program: 4, volume: 80 };
const VIBRAPHONE = { program: 11, volume: 127 };
const ORGAN = { program: 17, volume: 88 };
const NYLON_GUITAR = { program: 24, volume: 88 };
const JAZZ_GUITAR = { program: 26, volume: 74 };
const MUTED_TRUMPET = { program: 59, volume: 84 };
const TENOR_SAX = { program: 66, volume: 82 };
const FLUTE = { program: 73, volume: 72 };

/** @type {Tune[]} */
export const tunes = [
  {
    file: "lobby-time",
    bpm: 112,
    feel: "swing",
    band: { verse: VIBRAPHONE, bridge: JAZZ_GUITAR, chords: PIANO },
    verse: {
      changes: "Fmaj7 | D7 | Gm7 | C7 | Am7 | D7",
      melody: `r A4 C5 E5:3 D5 C5 | F#5:3 D5 C5:2 A4:2 | Bb4 D5 F5 A5:3 G5 F5 |
        E5:4 r:2 D5 Eb5 | E5:2 C5 A4 G4:2 A4 C5 | Eb5:2 D5 C5 A4:2 F#4:2`,
    },
    turnaround: { changes: "Gm7 | C7", melody: "G4 Bb4 D5 F5:3 D5:2 | E5:3 C5:3 r:2" },
    ending: { changes: "Gm7 C7 | F6", melody: "Bb4 D5 F5 D5 E5:2 G5:2 | F5:6 r:2" },
    bridge: {
      changes: "Cm7 | F7 | Bbmaj7 | Bbmaj7 | Bbm7 | Eb7 | Am7 D7 | Gm7 C7",
      melody: `G5:3 Eb5:3 C5 D5 | Eb5:2 D5 C5 A4:4 | r F4 A4 C5 D5:2 F5:2 |
        A5:6 r:2 | Ab5:3 F5:3 Db5 Eb5 | F5:2 Eb5 Db5 G4:4 |
        C5:2 E5:2 F#5:2 A5:2 | G5:2 D5:2 E5:2 r:2`,
    },
  },
  {
    file: "bossa-antigua",
    bpm: 120,
    feel: "bossa",
    band: { verse: FLUTE, bridge: VIBRAPHONE, chords: NYLON_GUITAR },
    verse: {
      changes: "Dm7 | Bbmaj7 | Gm7 | A7 | Dm7 | G7",
      melody: `A5:3 F5:2 E5 D5:2 | F5:3 A5:3 r:2 | Bb5:3 A5:2 G5 D5:2 |
        E5:3 C#5:3 r:2 | r D5 F5 A5:2 C6:2 A5 | B5:3 A5:2 F5:3`,
    },
    turnaround: { changes: "Em7b5 | A7", melody: "G5:3 E5:2 D5 Bb4:2 | C#5:6 r:2" },
    ending: { changes: "Em7b5 A7 | Dm7", melody: "G5:2 Bb5:2 A5 G5 E5:2 | D5:6 r:2" },
    bridge: {
      changes: "Gm7 | C7 | Fmaj7 | Dm7 | Ebmaj7 | Ebmaj7 | Em7b5 | A7",
      melody: `r:2 D5 F5 A5:3 G5 | E5:3 G5:2 Bb5:3 | A5:6 G5 E5 |
        F5:4 r:4 | r:2 Bb4 D5 G5:3 F5 | D5:3 F5:2 A5:3 |
        Bb5:3 G5:3 E5:2 | A5:4 r:4`,
    },
  },
  {
    file: "backbay-lounge",
    bpm: 100,
    feel: "swing",
    band: { verse: PIANO, bridge: VIBRAPHONE, chords: JAZZ_GUITAR },
    verse: {
      changes: "Ebmaj7 | Cm7 | Fm7 | Bb7 | Gm7b5 | C7",
      melody: `G4:2 Bb4 D5:3 r Bb4 | Eb5 D5 C5 G4:5 | r Ab4 C5 Eb5 G5:2 F5:2 |
        D5:3 C5 Ab4:2 r:2 | Db5:3 Bb4 F5:3 Db5 | E5:2 G5 Db5:3 C5:2`,
    },
    turnaround: { changes: "F7 | Fm7 Bb7", melody: "A4 C5 Eb5 G5:5 | Ab5:2 F5:2 D5:2 r:2" },
    ending: { changes: "Fm7 Bb7 | Eb6", melody: "Ab4 C5 Eb5 C5 D5:2 F5:2 | Eb5:6 r:2" },
    bridge: {
      changes: "Abmaj7 | Db7 | Gm7 | C7 | Cm7 | F7 | Fm7 | Bb7",
      melody: `r:2 Eb5 G5:3 Bb5:2 | Ab5:3 F5 Eb5:2 B4:2 | r:2 D5 F5:3 A5:2 |
        G5:3 E5 D5:2 Bb4:2 | C5 Eb5 G5 Bb5:3 G5:2 | A5:3 G5 Eb5:4 |
        F5:2 Eb5 C5 Ab4:2 C5:2 | Bb4:4 r:4`,
    },
  },
  {
    file: "smooth-lovin",
    bpm: 90,
    feel: "bossa",
    band: { verse: TENOR_SAX, bridge: JAZZ_GUITAR, chords: ELECTRIC_PIANO },
    verse: {
      changes: "Abmaj7 | Gm7 | Fm7 | Bb7 | Ebmaj7 | Cm7",
      melody: `r:2 Eb4 G4 Bb4:3 C5 | Bb4:3 F4:5 | r:2 C4 Eb4 G4:3 Ab4 |
        G4:3 D4:3 r:2 | r G4 Bb4 D5:3 C5 Bb4 | G4:3 Bb4:2 Eb4:3`,
    },
    turnaround: { changes: "Bbm7 | Eb7", melody: "F4:2 Ab4:2 C5:3 Bb4 | G4:6 r:2" },
    ending: { changes: "Bbm7 Eb7 | Abmaj7", melody: "Db5:2 C5 Bb4 G4:2 Bb4:2 | Ab4:6 r:2" },
    bridge: {
      changes: "Dbmaj7 | Gb7 | Cm7 | F7 | Bbm7 | Dbmaj7 | Bbm7 | Eb7",
      melody: `C5:4 Eb5:3 C5 | Bb4:3 Ab4:2 E4:3 | G4:4 Bb4:3 G4 |
        A4:3 C5:2 Eb5:3 | Db5:6 C5 Bb4 | Ab4:3 F4:3 r:2 |
        r F4 Ab4 C5 Eb5:2 Db5:2 | Bb4:4 r:4`,
    },
  },
  {
    file: "bass-walker",
    bpm: 126,
    feel: "swing",
    band: { verse: MUTED_TRUMPET, bridge: PIANO, chords: ORGAN },
    verse: {
      changes: "Gm7 | Gm7 | C7 | C7 | Eb7 | D7",
      melody: `r G4 Bb4 C5 Db5 D5:3 | r:4 F5 D5 r:2 | r G4 Bb4 C5 Eb5 E5:3 |
        r:4 G5 E5 r:2 | G5:3 F5 Db5:2 Bb4:2 | C5 D5 C5 A4 F#4:2 r:2`,
    },
    turnaround: { changes: "Gm7 | Am7b5 D7", melody: "G4 Bb4 r G4:3 r:2 | r:2 Eb5:2 D5 C5 A4:2" },
    ending: { changes: "Am7b5 D7 | Gm7", melody: "C5 Eb5 G5 Eb5 D5:2 F#5:2 | G5:4 r:4" },
    bridge: {
      changes: "Cm7 | F7 | Bbmaj7 | Ebmaj7 | Am7b5 | Eb7 | D7 | D7",
      melody: `Eb5:3 G5:3 r:2 | F5 Eb5 D5 C5 A4:2 r:2 | D5:3 F5:3 r:2 |
        G5 F5 D5 Bb4 G4:2 r:2 | A4 C5 Eb5 G5:5 | G5 F5 Db5 Bb4:5 |
        A4:2 D5:2 F#5:2 A5:2 | Eb5 D5 r:6`,
    },
  },
];
