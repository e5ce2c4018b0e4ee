import type { Rng } from "../../kit/random";
import { SceneClock } from "../../kit/SceneClock";
import { pickLine } from "../cast/personaLines";
import { POKER_PERSONAS } from "../cast/personas";
import { type MemberId, type SpeakerId, TABLE_MEMBERS } from "../cast/tableMembers";
import type { PokerHand } from "./PokerHand";
import { type Pose, TABLE_COLORS, type TableHost } from "./tableHost";

const BUBBLE_LIFE_S = 2.9;
const FIRST_BET_DELAY_S = 0.15;
const BET_GAP_S = 0.16;

/** The moves of which every hand and every celebration is made. */
export class TableActors {
  readonly host: TableHost;
  readonly random: Rng;
  /** For what outlasts a hand, or happens between two. */
  clock = new SceneClock();
  /** The last member whose line was shown. */
  mood: MemberId = "quant";

  constructor(host: TableHost, random: Rng) {
    this.host = host;
    this.random = random;
  }

  speak(who: SpeakerId, text: string, seconds = 1.8, force = false): void {
    const { host } = this;
    if (!host.say(who, text, { life: BUBBLE_LIFE_S, force })) return;
    host.speaking(who);
    if (who === "dealer") return;
    host.members[who].talking = seconds;
    this.mood = who;
    host.room.setMood(POKER_PERSONAS[who].color);
  }

  speakOneOf(who: SpeakerId, lines: readonly (string | null)[], seconds: number, force = false): void {
    this.speak(who, pickLine(lines, this.random), seconds, force);
  }

  pose(id: MemberId, pose: Pose, seconds: number): void {
    this.host.members[id].set(pose);
    this.clock.later(seconds, () => this.#endPose(id, pose));
  }

  /** For a change of players: nobody may be left with the words or the pose of whoever sat there before. */
  reset(): void {
    const { host } = this;
    this.clock = new SceneClock();
    host.clearSpeech();
    host.speaking(null);
    host.room.feltColor = TABLE_COLORS.resting;
    for (const id of TABLE_MEMBERS) {
      host.members[id].set("idle");
      host.members[id].climbTable(0);
    }
  }

  /** Announces a hand in the room. */
  present(hand: PokerHand, subject: string): void {
    const { room } = this.host;
    room.feltPulse = 1;
    room.feltColor = TABLE_COLORS.resting;
    room.feed(`#${hand.n} ${subject}`);
  }

  /** From `time` on, those who have a vote push their chips in, seat by seat. */
  cueBets(hand: PokerHand, time: number): void {
    const { host } = this;
    hand.at(time, () => {
      hand.phase = "vote";
      host.speaking(null);
    });
    for (const [seat, id] of TABLE_MEMBERS.entries()) {
      const side = hand.votes[id];
      if (side === null) continue;
      hand.at(time + FIRST_BET_DELAY_S + seat * BET_GAP_S, () => {
        host.members[id].set("vote");
        host.room.setBet(seat, side);
        hand.shownVotes += 1;
      });
    }
  }

  cueExit(hand: PokerHand, time: number): void {
    hand.at(time, () => {
      hand.phase = "out";
      this.host.room.feltColor = TABLE_COLORS.resting;
      for (const id of TABLE_MEMBERS) this.#endPose(id, "vote");
    });
  }

  #endPose(id: MemberId, pose: Pose): void {
    const figure = this.host.members[id];
    if (figure.pose === pose) figure.set("idle");
  }
}
