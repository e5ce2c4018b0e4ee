import { clamp } from "#model/values/clamp";

export interface ListenerState {
  walking: boolean;
  inClub: boolean;
  /** Metres to the club's door. */
  doorDist: number;
  /** 0 shut, 1 wide open. */
  doorOpen: number;
  /** The opacity of the blackout's veil. */
  black: number;
}

/** Each room's gain, and its low-pass cut-off in hertz. */
export interface MusicMix {
  hall: number;
  club: number;
  hallCut: number;
  clubCut: number;
}

export const OPEN_CUTOFF_HZ = 18000;
const BLACKOUT_CUTOFF_HZ = 600;
const CLUB_EARSHOT_M = 9;

const OVERVIEW_MIX: MusicMix = { hall: 0.2, club: 0, hallCut: OPEN_CUTOFF_HZ, clubCut: OPEN_CUTOFF_HZ };

/** The room one stands in plays clearly; the other comes muffled through the club's door. */
export function roomMusicMix({ walking, inClub, doorDist, doorOpen, black }: ListenerState): MusicMix {
  if (!walking) return OVERVIEW_MIX;
  const awake = 1 - 0.8 * black;
  const open = clamp(doorOpen, 0, 1);
  const ownCut = black > 0 ? BLACKOUT_CUTOFF_HZ : OPEN_CUTOFF_HZ;
  if (inClub) {
    return {
      hall: (0.05 + 0.1 * open) * awake,
      hallCut: 450 + 2200 * open,
      club: 0.5 * awake,
      clubCut: ownCut,
    };
  }
  const nearness = Math.max(0, 1 - doorDist / CLUB_EARSHOT_M);
  return {
    hall: 0.32 * awake,
    hallCut: ownCut,
    club: 0.24 * nearness * (0.3 + 0.7 * open) * awake,
    clubCut: 420 + 2600 * open,
  };
}
