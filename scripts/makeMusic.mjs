// Makes the casino's music from music/tunes.mjs. Needs fluidsynth, ffmpeg and a General MIDI sound font:
//   node scripts/makeMusic.mjs FluidR3_GM.sf2
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { fileURLToPath } from "node:url";
import { arrange } from "./music/arrange.mjs";
import { toMidi } from "./music/toMidi.mjs";
import { tunes } from "./music/tunes.mjs";
import { runCommand } from "./runCommand.mjs";

const FOLDER = fileURLToPath(new URL("../views/casino/sound/music", import.meta.url));
const SAMPLE_RATE = 44100;
const STEREO = 2;
/** −18 dB. */
const TARGET_RMS = 0.126;
/** Leaves the encoder room to overshoot. */
const MAX_PEAK = 0.85;

const soundFont = process.argv[2];
if (!soundFont) throw new Error("Name a General MIDI sound font.");

const scratch = mkdtempSync(join(tmpdir(), "music-"));
const [midi, raw] = [join(scratch, "tune.mid"), join(scratch, "tune.raw")];
for (const tune of tunes) {
  const { notes, length } = arrange(tune);
  writeFileSync(midi, toMidi(tune, notes));
  await runCommand("fluidsynth", [
    ...`-niq -r ${SAMPLE_RATE} -T raw -O float -F`.split(" "),
    raw,
    soundFont,
    midi,
  ]);
  const seconds = ((length / 2) * 60) / tune.bpm;
  writeFileSync(
    raw,
    normalize(foldTail(new Float32Array(new Uint8Array(readFileSync(raw)).buffer), seconds)),
  );
  await runCommand("ffmpeg", [
    ...`-y -loglevel error -f f32le -ar ${SAMPLE_RATE} -ac ${STEREO} -i`.split(" "),
    raw,
    ..."-c:a libvorbis -q:a 1 -fflags +bitexact".split(" "),
    ...["-metadata", "artist=Tavrek Wendrel", "-metadata", "license=CC BY 4.0"],
    join(FOLDER, `${tune.file}.ogg`),
  ]);
}
rmSync(scratch, { recursive: true });

/**
 * What rings on after the last bar sounds under the first, so that the track loops without a seam.
 *
 * @param {Float32Array} samples @param {number} seconds
 */
function foldTail(samples, seconds) {
  const length = Math.round(seconds * SAMPLE_RATE) * STEREO;
  return samples.slice(0, length).map((sample, index) => sample + (samples[length + index] ?? 0));
}

/** @param {Float32Array} samples */
function normalize(samples) {
  const rms = Math.sqrt(samples.reduce((sum, sample) => sum + sample ** 2, 0) / samples.length);
  const peak = samples.reduce((most, sample) => Math.max(most, Math.abs(sample)), 0);
  const gain = Math.min(TARGET_RMS / rms, MAX_PEAK / peak);
  return samples.map((sample) => sample * gain);
}
