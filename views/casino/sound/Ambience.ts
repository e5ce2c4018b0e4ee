/*
 * Connects the user's walk through the casino to its sound. The constructor hooks into three
 * sources: a new track sets the credit on display, the club's door plays its sound, and spoken
 * lines become voices. Each `update` then passes on the listener's place, works out the mix of the
 * two rooms' music from the walk, and ages the credit until it is dropped.
 */
import { Vector3 } from "three";
import type { FloorBubbles, Speaker } from "../FloorBubbles";
import { NOW_PLAYING_S } from "../hud/overlayPainters";
import { CLUB_DOOR } from "../plan/clubLayout";
import { HALL_ANCHORS } from "../plan/furniture";
import type { WalkMode } from "../walk/WalkMode";
import type { CasinoSound } from "./CasinoSound";
import { roomMusicMix } from "./roomMusicMix";
import { musicCredit } from "./tracks";

type Walk = Pick<WalkMode, "isWalking" | "walker" | "doors">;

const PIT_BOSS_VOICE = "Pelko";

/** What is heard from where the user stands: the music of the two rooms, the club's door, and voices. */
export class Ambience {
  /** The credit of the track that has just begun. */
  nowPlaying: { text: string; age: number } | null = null;

  readonly #audio: CasinoSound;
  readonly #walk: Walk;

  constructor(audio: CasinoSound, walk: Walk, speech: Pick<FloorBubbles, "onSay">) {
    this.#audio = audio;
    this.#walk = walk;
    audio.onTrack = (track) => {
      this.nowPlaying = { text: musicCredit(track), age: 0 };
    };
    walk.doors.onClubDoorOpens = () => audio.door(CLUB_DOOR);
    speech.onSay = (who, text) => this.#speak(who, text);
  }

  /** `black` is the opacity of a blackout's veil. */
  update(dt: number, black: number): void {
    const { isWalking, walker, doors } = this.#walk;
    const { inTheClub, clubDoorDist, clubOpen } = doors;
    // While the user isn't walking, the last position stays in force, so effects are still heard
    // from there.
    if (isWalking) this.#audio.setListener(walker.x, walker.z, walker.yaw);
    const mix = roomMusicMix({
      walking: isWalking,
      inClub: inTheClub,
      doorDist: clubDoorDist,
      doorOpen: clubOpen,
      black,
    });
    this.#audio.update(dt, mix);

    if (!this.nowPlaying) return;
    this.nowPlaying.age += dt;
    // Muting drops the credit for good: it doesn't return with the sound, only with the next
    // track.
    if (this.nowPlaying.age > NOW_PLAYING_S || this.#audio.muted) this.nowPlaying = null;
  }

  #speak(who: Speaker, text: string): void {
    const { isWalking, doors } = this.#walk;
    // The captain is a plain string without a head to ask, so the voice comes from the podium.
    // Others are heard from where their head is at this moment.
    const at = who === "captain" ? HALL_ANCHORS.podium : who.headWorld(new Vector3());
    if (isWalking && doors.sameRoom(at))
      this.#audio.voice(who === "captain" ? PIT_BOSS_VOICE : who.name, text, at);
  }
}
