/** @import { Tune } from "./tunes.mjs" */
/** @import { Note } from "./arrange.mjs" */
import { CHANNELS } from "./arrange.mjs";

const TICKS_PER_BEAT = 480;
/** Where in the beat its second eighth falls. */
const OFFBEAT = { swing: 0.65, bossa: 0.5 };
const NOTE_GAP_TICKS = 20;
/** Lets the last notes ring out. */
const TAIL_TICKS = 8 * TICKS_PER_BEAT;
const UPRIGHT_BASS = 32;
const JAZZ_KIT = 32;

const [NOTE_OFF, NOTE_ON, CONTROL, PROGRAM] = [0x80, 0x90, 0xb0, 0xc0];
const [VOLUME, PAN, REVERB] = [7, 10, 91];

/**
 * A standard MIDI file of one track.
 *
 * @param {Tune} tune @param {Note[]} notes
 */
export function toMidi({ bpm, feel, band }, notes) {
  const mix = [
    { channel: CHANNELS.verse, ...band.verse, pan: 70, reverb: 70 },
    { channel: CHANNELS.bridge, ...band.bridge, pan: 74, reverb: 70 },
    { channel: CHANNELS.chords, ...band.chords, volume: band.chords.volume - 10, pan: 44, reverb: 55 },
    { channel: CHANNELS.bass, program: UPRIGHT_BASS, volume: 78, pan: 64, reverb: 15 },
    { channel: CHANNELS.drums, program: JAZZ_KIT, volume: 98, pan: 64, reverb: 40 },
  ];
  /** @param {number} eighths */
  const tickAt = (eighths) =>
    Math.round((Math.floor(eighths / 2) + (eighths % 2) * OFFBEAT[feel]) * TICKS_PER_BEAT);

  const events = [
    { tick: 0, bytes: [0xff, 0x51, 3, ...bigEndian(Math.round(60e6 / bpm), 3)] },
    ...mix.flatMap(({ channel, program, volume, pan, reverb }) =>
      [
        [PROGRAM | channel, program],
        [CONTROL | channel, VOLUME, volume],
        [CONTROL | channel, PAN, pan],
        [CONTROL | channel, REVERB, reverb],
      ].map((bytes) => ({ tick: 0, bytes })),
    ),
    ...notes.flatMap(({ channel, pitch, at, length, velocity }, index) => [
      // No player strikes twice alike.
      {
        tick: tickAt(at),
        bytes: [NOTE_ON | channel, pitch, velocity + Math.round(5 * Math.sin(index * 2.4))],
      },
      { tick: tickAt(at + length) - NOTE_GAP_TICKS, bytes: [NOTE_OFF | channel, pitch, 0] },
    ]),
  ].sort((a, b) => a.tick - b.tick);

  const track = [
    ...events.flatMap(({ tick, bytes }, index) => [
      ...variableLength(tick - (events[index - 1]?.tick ?? 0)),
      ...bytes,
    ]),
    ...[...variableLength(TAIL_TICKS), 0xff, 0x2f, 0],
  ];
  return Buffer.concat([chunk("MThd", [0, 0, 0, 1, ...bigEndian(TICKS_PER_BEAT, 2)]), chunk("MTrk", track)]);
}

/** @param {string} name @param {number[]} bytes */
function chunk(name, bytes) {
  return Buffer.concat([Buffer.from(name), Buffer.from(bigEndian(bytes.length, 4)), Buffer.from(bytes)]);
}

/** @param {number} value @param {number} size */
function bigEndian(value, size) {
  return Array.from({ length: size }, (_, index) => (value >> (8 * (size - 1 - index))) & 0xff);
}

/** @param {number} value */
function variableLength(value) {
  const bytes = [value & 0x7f];
  for (let rest = value >> 7; rest > 0; rest >>= 7) bytes.unshift((rest & 0x7f) | 0x80);
  return bytes;
}
