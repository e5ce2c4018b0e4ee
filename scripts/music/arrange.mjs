/** @import { Tune } from "./tunes.mjs" */

/**
 * @typedef {{ channel: number, pitch: number, at: number, length: number, velocity: number }} Note Times in eighths.
 * @typedef {{ root: number, intervals: number[], at: number, length: number }} Chord
 */

export const CHANNELS = { verse: 0, bridge: 1, chords: 2, bass: 3, drums: 9 };
const BAR = 8;
const FORM = /** @type {const} */ (["verse", "turnaround", "verse", "ending", "bridge", "verse", "ending"]);

/** Third, fifth and seventh, in semitones above the root. @type {Record<string, number[]>} */
const chordIntervals = { maj7: [4, 7, 11], 6: [4, 7, 9], 7: [4, 7, 10], m7: [3, 7, 10], m7b5: [3, 6, 10] };
const LOWEST_BASS_ROOT = 33;
const LOWEST_CHORD_NOTE = 52;

const KICK = 36;
const SIDE_STICK = 37;
const CLOSED_HAT = 42;
const PEDAL_HAT = 44;
const RIDE = 51;
const SHAKER = 82;

/** Patterns span two bars, one character an eighth. A digit is a stroke of that force, and `-` holds it. */
const feels = {
  swing: {
    chords: "5--4-......5--..",
    drums: {
      [RIDE]: "5.645.645.645.64",
      [PEDAL_HAT]: "..5...5...5...5.",
      [KICK]: "3...2...3...2...",
      [SIDE_STICK]: "..............4.",
    },
    bassLine: walkingBass,
  },
  bossa: {
    chords: "5-.5-.5-..5-.5-.",
    drums: {
      [SHAKER]: "5343534353435343",
      [CLOSED_HAT]: "..3...3...3...3.",
      [KICK]: "5..35..35..35..3",
      [SIDE_STICK]: "5..5..5...5..5..",
    },
    bassLine: bossaBass,
  },
};

/**
 * Writes out melody, chords, bass and drums.
 *
 * @param {Tune} tune
 */
export function arrange(tune) {
  const bars = FORM.flatMap((name) => {
    const melodies = tune[name].melody.split("|");
    const channel = name === "bridge" ? CHANNELS.bridge : CHANNELS.verse;
    return tune[name].changes
      .split("|")
      .map((changes, bar) => ({ changes, melody: melodies[bar] ?? "", channel }));
  });
  const length = bars.length * BAR;
  const chords = bars.flatMap(({ changes }, bar) => readChords(changes, bar * BAR));
  const feel = feels[tune.feel];
  /** @type {Note[]} */
  const notes = [
    ...bars.flatMap(({ melody, channel }, bar) => readMelody(melody, bar * BAR, channel)),
    ...strokesOf(feel.chords, length).flatMap((stroke) => comp(stroke, chords)),
    ...chords.flatMap((chord, index) => feel.bassLine(chord, chords[(index + 1) % chords.length] ?? chord)),
    ...Object.entries(feel.drums).flatMap(([pitch, pattern]) =>
      strokesOf(pattern, length).map((stroke) => ({
        ...stroke,
        channel: CHANNELS.drums,
        pitch: Number(pitch),
      })),
    ),
  ];
  return { notes, length };
}

/** @param {string} bar @param {number} at @returns {Chord[]} */
function readChords(bar, at) {
  const names = bar.trim().split(" ");
  const length = BAR / names.length;
  return names.map((name, index) => {
    const { pitchClass, rest } = readNoteName(name);
    const intervals = chordIntervals[rest];
    if (!intervals) throw new Error(`Unknown chord ${name}`);
    return { root: pitchClass, intervals, at: at + index * length, length };
  });
}

/** @param {string} bar @param {number} start @param {number} channel */
function readMelody(bar, start, channel) {
  /** @type {Note[]} */
  const notes = [];
  let at = start;
  for (const token of bar.trim().split(" ")) {
    const [name = "", eighths = "1"] = token.split(":");
    const length = Number(eighths);
    if (name !== "r") {
      const { pitchClass, rest: octave } = readNoteName(name);
      const pitch = 12 * (Number(octave) + 1) + pitchClass;
      notes.push({ channel, pitch, at, length, velocity: length > 1 ? 84 : 72 });
    }
    at += length;
  }
  if (at !== start + BAR) throw new Error(`The bar "${bar}" has ${at - start} eighths`);
  return notes;
}

/** @param {string} name */
function readNoteName(name) {
  const [, letter = "", sign = "", rest = ""] = /^([A-G])([#b]?)(.*)$/.exec(name) ?? [];
  return { pitchClass: "C D EF G A B".indexOf(letter) + (sign === "#" ? 1 : sign === "b" ? -1 : 0), rest };
}

/** @param {string} pattern @param {number} length */
function strokesOf(pattern, length) {
  return [...pattern.repeat(length / pattern.length).matchAll(/(\d)-*/g)].map((match) => ({
    at: match.index,
    length: match[0].length,
    velocity: Number(match[1]) * 12,
  }));
}

/**
 * Every note of a chord lies in one octave, so the voices move as little as they can. An offbeat takes the next beat's chord.
 *
 * @param {Omit<Note, "channel" | "pitch">} stroke @param {Chord[]} chords
 */
function comp(stroke, chords) {
  const beat = Math.ceil(stroke.at / 2) * 2;
  const { root = 0, intervals = [] } = chords.find(({ at, length }) => beat < at + length) ?? {};
  return intervals.map((interval) => ({
    ...stroke,
    channel: CHANNELS.chords,
    pitch: above(LOWEST_CHORD_NOTE, root + interval),
  }));
}

/**
 * Quarters through the chord, up and down by turns, and by a half step into the next root.
 *
 * @param {Chord} chord @param {Chord} next
 */
function walkingBass({ root, intervals: [third = 0, fifth = 0, seventh = 0], at, length }, next) {
  const home = above(LOWEST_BASS_ROOT, root);
  const goal = above(LOWEST_BASS_ROOT, next.root);
  const isRising = home < 37 || (at / BAR) % 2 === 0;
  const steps = isRising ? [0, third, fifth] : [0, seventh - 12, fifth - 12];
  const line = steps.slice(0, length / 2 - 1).map((step) => home + step);
  const last = line.at(-1) ?? home;
  const side = Math.abs(last - goal) === 1 ? goal - last : Math.sign(last - goal) || 1;
  return [...line, goal + side].map((pitch, beat) => bassNote(pitch, at + beat * 2, 2));
}

/** @param {Chord} chord @param {Chord} next */
function bossaBass({ root, intervals: [, fifth = 0], at, length }, next) {
  const home = above(LOWEST_BASS_ROOT, root);
  const low = above(LOWEST_BASS_ROOT - 4, root + fifth);
  const pitches = length === BAR ? [home, low, low] : [home];
  return [...pitches, above(LOWEST_BASS_ROOT, next.root)].map((pitch, index) =>
    index % 2 === 0 ? bassNote(pitch, at + index * 2, 3) : bassNote(pitch, at + index * 2 + 1, 1),
  );
}

/** @param {number} pitch @param {number} at @param {number} length @returns {Note} */
function bassNote(pitch, at, length) {
  return { channel: CHANNELS.bass, pitch, at, length, velocity: at % 4 === 0 ? 92 : 82 };
}

/** The lowest pitch of a class that isn't below `floor`. @param {number} floor @param {number} pitchClass */
function above(floor, pitchClass) {
  return floor + ((((pitchClass - floor) % 12) + 12) % 12);
}
