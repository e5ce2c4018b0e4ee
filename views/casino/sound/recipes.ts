/*
 * Each function here schedules one sound effect on a Synth and returns at once, while the audio
 * clock plays it. Offsets are in seconds from synth.start, so the layers of an effect line up.
 * Tones and bursts stop by themselves. drag and roulette also take raw noise, which runs until its
 * source is stopped: both shape its gain themselves, roulette sets the stop beforehand, and drag
 * returns the function that does it.
 */
import { clamp } from "#model/values/clamp";
import { NEAR_SILENCE, type Synth } from "./Synth";

export function gunshot(synth: Synth): void {
  synth.burst({ filter: "highpass", hz: 1400, peak: 0.9, decay: 0.08 });
  synth.burst({ filter: "lowpass", hz: 3200, toHz: 200, peak: 1, attack: 0.003, decay: 0.42 });
  synth.tone({ wave: "sine", hz: 150, toHz: 38, peak: 1, decay: 0.22 });
}

export function dryFire(synth: Synth): void {
  for (const at of [0, 0.028])
    synth.burst({ at, filter: "bandpass", hz: 3200, q: 2, peak: 0.6, decay: 0.012 });
}

export function reload(synth: Synth): void {
  synth.burst({ at: 0.05, filter: "bandpass", hz: 1800, q: 1.5, peak: 0.6, decay: 0.05 });
  for (let round = 0; round < 6; round++)
    synth.burst({ at: 0.3 + 0.12 * round, filter: "bandpass", hz: 4200, q: 3, peak: 0.35, decay: 0.02 });
  synth.burst({ at: 1.4, filter: "bandpass", hz: 2200, q: 1.2, peak: 0.8, decay: 0.06 });
}

export function lighter(synth: Synth): void {
  synth.burst({ filter: "bandpass", hz: 4500, q: 2.5, peak: 0.5, decay: 0.05 });
  synth.burst({ at: 0.06, filter: "lowpass", hz: 900, peak: 0.35, attack: 0.12, decay: 0.45 });
}

/** A drag on the cigarette, which lasts until the returned function is called. */
export function drag(synth: Synth): () => void {
  const { start, output } = synth;
  const { source, gain } = synth.noise({ filter: "bandpass", hz: 1500, q: 0.8 });
  // The ramp needs the value set at start as its anchor. With no later event the gain then holds
  // at 0.09 until the drag ends.
  gain.setValueAtTime(NEAR_SILENCE, start).linearRampToValueAtTime(0.09, start + 0.5);
  for (let crackle = 0; crackle < 26; crackle++) {
    // The random step is multiplied by the index, so the scatter widens: crackle 1 falls at 0.22
    // to 0.28 s, crackle 25 anywhere from 1.9 to 3.4 s, and neighbours may swap places.
    const at = 0.15 + crackle * synth.between(0.07, 0.13);
    synth.burst({ at, filter: "highpass", hz: 5000, peak: synth.between(0.08, 0.18), decay: 0.008 });
  }
  return () => {
    const now = output.context.currentTime;
    gain.setTargetAtTime(0, now, 0.05);
    // Crackles are scheduled up to 3.4 s ahead, so fading the noise alone would leave them audible
    // after an early end.
    output.gain.setTargetAtTime(0, now, 0.05);
    // 0.3 s is six time constants of the fade. About 0.25% of the level is left by then, too
    // little for the cut to click.
    source.stop(now + 0.3);
  };
}

export function exhale(synth: Synth, strength: number): void {
  // Strength lengthens the breath as well as raising it: 0 gives peak 0.18 and decay 0.7 s, 1
  // gives 0.38 and 1.6 s.
  const envelope = { at: 0.05, peak: 0.18 + 0.2 * strength, attack: 0.15, decay: 0.7 + 0.9 * strength };
  synth.burst({ ...envelope, filter: "lowpass", hz: 1500, toHz: 320 });
}

export function gulp(synth: Synth): void {
  synth.tone({
    wave: "triangle",
    hz: synth.between(270, 310),
    toHz: 140,
    peak: 0.5,
    decay: 0.12,
    lowPassHz: 900,
  });
  synth.burst({ at: 0.02, filter: "bandpass", hz: 700, q: 1.5, peak: 0.12, decay: 0.08 });
}

const HACKS = [
  { at: 0, peak: 0.5 },
  { at: 0.26, peak: 0.42 },
  { at: 0.5, peak: 0.3 },
];

export function cough(synth: Synth): void {
  for (const { at, peak } of HACKS) {
    synth.burst({ at, filter: "bandpass", hz: 520, q: 1.4, peak, attack: 0.01, decay: 0.16 });
    synth.tone({ at, wave: "sawtooth", hz: 160, toHz: 110, peak: 0.15 * peak, decay: 0.12, lowPassHz: 600 });
  }
}

export function clink(synth: Synth): void {
  synth.tone({ wave: "sine", hz: 2600, peak: 0.4, decay: 0.35 });
  synth.tone({ at: 0.004, wave: "sine", hz: 3920, peak: 0.25, decay: 0.25 });
  synth.burst({ filter: "lowpass", hz: 400, peak: 0.3, decay: 0.05 });
}

/** Ice in the tin, then the pour. */
export function shaker(synth: Synth, duration: number): void {
  for (let at = 0; at < duration - 0.5; at += 0.11) {
    const hz = synth.between(3800, 5300);
    synth.burst({ at, filter: "bandpass", hz, q: 2, peak: synth.between(0.25, 0.4), decay: 0.04 });
    synth.burst({ at: at + 0.03, filter: "highpass", hz: 5000, peak: 0.12, decay: 0.02 });
  }
  // A duration under 0.4 s would put the pour before the effect's start, hence the floor of 0. For
  // 2 s the last rattle begins at 1.43 s and the pour at 1.6 s.
  const pourAt = Math.max(0, duration - 0.4);
  synth.burst({ at: pourAt, filter: "bandpass", hz: 900, q: 0.8, peak: 0.25, attack: 0.05, decay: 0.45 });
}

export function land(synth: Synth): void {
  synth.tone({ wave: "sine", hz: 110, toHz: 55, peak: 0.6, decay: 0.12 });
  synth.burst({ filter: "lowpass", hz: 500, peak: 0.3, decay: 0.08 });
}

export function card(synth: Synth): void {
  synth.burst({ filter: "bandpass", hz: 3600, q: 0.8, peak: 0.5, attack: 0.004, decay: 0.03 });
}

export function chips(synth: Synth, count: number): void {
  for (let chip = 0; chip < count; chip++) {
    const at = 0.05 * chip + synth.between(0, 0.02);
    synth.tone({ at, wave: "sine", hz: synth.between(3000, 4600), peak: 0.25, decay: 0.05 });
    synth.burst({ at, filter: "highpass", hz: 2500, peak: 0.15, decay: 0.015 });
  }
}

/** The ball rolls, rattles over the frets ever more slowly, and drops into its pocket. */
export function roulette(synth: Synth, duration: number): void {
  const { start } = synth;
  const rattleFrom = 0.55 * duration;
  const { source, frequency, gain } = synth.noise({ filter: "bandpass", hz: 900 });
  frequency.setValueAtTime(900, start).exponentialRampToValueAtTime(260, start + 0.7 * duration);
  gain.setValueAtTime(NEAR_SILENCE, start).linearRampToValueAtTime(0.18, start + 0.2);
  // Setting 0.18 again anchors the fall at rattleFrom; without it the ramp would start at 0.2 s,
  // where the rise ends. The rise must be over by rattleFrom, which takes a duration above about
  // 0.37 s.
  gain
    .setValueAtTime(0.18, start + rattleFrom)
    .exponentialRampToValueAtTime(NEAR_SILENCE, start + 0.8 * duration);
  source.stop(start + duration);

  // The step uses the gap before it grows by 18%: for 5.5 s the rattles fall at 3.025, 3.085,
  // 3.156 s and so on. They end at least 0.05 s early, so the drop into the pocket stands apart.
  for (let at = rattleFrom, gap = 0.06; at < duration - 0.05; at += gap, gap *= 1.18)
    synth.burst({ at, filter: "bandpass", hz: synth.between(2600, 3800), q: 3, peak: 0.35, decay: 0.02 });
  synth.burst({ at: duration, filter: "bandpass", hz: 1800, q: 2, peak: 0.7, decay: 0.05 });
}

export function slots(synth: Synth, duration: number): void {
  for (let tick = 0; tick < 20 * duration; tick++)
    synth.burst({ at: tick / 20, filter: "bandpass", hz: 2200, q: 4, peak: 0.12, decay: 0.012 });
  for (const reelStop of [0.6, 0.8, 1])
    synth.tone({ at: reelStop * duration, wave: "sine", hz: 140, toHz: 70, peak: 0.6, decay: 0.12 });
}

const BELL_NOTES_HZ = [1047, 1319, 1568, 2093];

export function bells(synth: Synth, isBig: boolean): void {
  for (let run = 0; run < (isBig ? 3 : 1); run++) {
    for (const [note, hz] of BELL_NOTES_HZ.entries()) {
      const at = 0.45 * run + 0.09 * note;
      synth.tone({ at, wave: "sine", hz, peak: 0.4, decay: 0.4 });
      synth.tone({ at, wave: "sine", hz: 2.01 * hz, peak: 0.12, decay: 0.25 });
    }
  }
}

export function click(synth: Synth): void {
  synth.tone({ wave: "square", hz: 1800, peak: 0.25, decay: 0.02, lowPassHz: 3500 });
}

export function door(synth: Synth): void {
  synth.burst({ filter: "lowpass", hz: 700, peak: 0.35, attack: 0.1, decay: 0.35 });
  synth.tone({
    at: 0.05,
    wave: "sawtooth",
    hz: 85,
    toHz: 62,
    peak: 0.08,
    attack: 0.05,
    decay: 0.3,
    lowPassHz: 380,
  });
}

/** A babble as long as the text, whose pitch and melody follow from the speaker's name. */
export function voice(synth: Synth, name: string, text: string): void {
  let hash = 0;
  // The shift by 0 keeps the hash an unsigned 32-bit number, so the remainder below is never
  // negative and baseHz stays within 520 to 939. The name "A" hashes to 65 and gives 585 Hz.
  for (let index = 0; index < name.length; index++) hash = (hash * 31 + name.charCodeAt(index)) >>> 0;
  const baseHz = 520 + (hash % 420);
  const syllables = clamp(Math.round(text.length / 5), 3, 10);
  for (let syllable = 0; syllable < syllables; syllable++) {
    // Three bits of the hash, moved along by one each syllable, choose one of eight pitch steps.
    // With hash 65 the first syllable gets step 1 and factor 0.92, the second step 0 and 0.88,
    // before a random lift of up to 0.06.
    const hz = baseHz * (0.88 + ((hash >>> syllable) & 7) * 0.04 + synth.between(0, 0.06));
    const envelope = { at: 0.075 * syllable, peak: 0.22, attack: 0.006, decay: 0.05 };
    synth.tone({ ...envelope, wave: "square", hz, toHz: 1.08 * hz, lowPassHz: 2400 });
  }
}

/** Dense at first, thinning out towards the end. */
export function applause(synth: Synth, duration: number): void {
  const claps = Math.round(26 * duration);
  for (let clap = 0; clap < claps; clap++) {
    // The latest possible moment grows from 60% towards the full duration, so the early part can
    // collect claps from every draw. For 2 s there are 52 claps, the first of them within 1.2 s.
    const at = synth.between(0, (0.6 + (0.4 * clap) / claps) * duration);
    const hz = synth.between(900, 2700);
    synth.burst({ at, filter: "bandpass", hz, q: 1.2, peak: synth.between(0.08, 0.2), decay: 0.03 });
  }
}

export function recordScratch(synth: Synth): void {
  const needle = { wave: "sawtooth", peak: 0.25, lowPassHz: 2600 } as const;
  synth.tone({ ...needle, hz: 420, toHz: 1500, decay: 0.12 });
  // The fall starts from 1500 Hz just as the rise arrives there, at about 0.12 s, so the two join
  // into one movement.
  synth.tone({ ...needle, at: 0.12, hz: 1500, toHz: 160, decay: 0.25 });
  synth.burst({ filter: "bandpass", hz: 1800, q: 1, peak: 0.2, decay: 0.35 });
}
