/*
 * Keeps a short queue of beats for each seat and plays them through that seat's avatar. addCall
 * turns a tool call into a beat and trims the queue. In each update, every queue with beats may
 * start one, provided its avatar is free. The bubble, feed line and effects come when the avatar
 * reaches its spot, not when the call is queued.
 */
import type { AgentRecord } from "#model/agents/agentRecord";
import { resolveActivitySeat } from "#model/agents/seats/resolveActivitySeat";
import { type SeatRecord, seatLabel } from "#model/agents/seats/seatRecord";
import type { AgentCallEvent } from "#ui/shell/activity/activityEvents";
import type { RoomBeat } from "../../../kit/beats/roomBeat";
import { toolCallBeat } from "../../../kit/beats/toolCallBeat";
import type { CrewWorker } from "../../crew/CrewWorker";
import { act, type CrewStep, go, work } from "../../crew/crewSteps";
import type { Staging } from "../Staging";

interface CallQueue {
  seat: SeatRecord;
  beats: RoomBeat[];
}

const MAX_QUEUED_CALLS = 3;
const REFUSAL_ALARM_SEC = 1.4;

/** Sends each agent's avatar to the room of its tool call. */
export class AgentTasks {
  /** By seat id. They stay when empty. */
  readonly #queues = new Map<string, CallQueue>();
  readonly #staging: Staging;

  constructor(staging: Staging) {
    this.#staging = staging;
  }

  /** Of the avatars on the floor, once any of them has had something to do. */
  get count(): number {
    // Queues are never removed, so after the first call this is simply the number of avatars
    // present.
    return this.#queues.size > 0 ? this.#staging.members("agent").length : 0;
  }

  addCall(call: AgentCallEvent, agents: readonly AgentRecord[] | null, logSuffix: string): void {
    const named = resolveActivitySeat(call, agents);
    // The seat resolved from the call is the key, even if the stored seat is then resolved again
    // with the remembered model.
    const queue = this.#queues.get(named.id) ?? { seat: named, beats: [] };
    // Not every call names the model, and the avatar's tag would keep changing.
    queue.seat = named.model ? named : resolveActivitySeat({ ...call, model: queue.seat.model }, agents);
    this.#queues.set(named.id, queue);

    const { beats } = queue;
    const beat = toolCallBeat(call, seatLabel(queue.seat));
    beats.push({ ...beat, log: beat.log + logSuffix });
    // The oldest routine beat goes first, which can be the one just added. If none is routine,
    // findIndex gives -1 and Math.max turns it into 0, so the oldest beat goes.
    if (beats.length > MAX_QUEUED_CALLS) beats.splice(Math.max(0, beats.findIndex(isRoutine)), 1);
  }

  update(): void {
    for (const queue of this.#queues.values()) if (queue.beats.length > 0) this.#serve(queue);
  }

  #serve({ seat, beats }: CallQueue): void {
    const avatar = this.#staging.host.agent(seat);
    // Without an avatar the beats are dropped, not kept, so no stale calls are acted out once
    // there is room.
    if (!avatar) {
      beats.length = 0;
      return;
    }
    avatar.tag = { label: seatLabel(seat), color: seat.color };
    // A busy avatar stops the expression before the shift, so the beat stays in the queue.
    const beat = avatar.free && beats.shift();
    if (beat) avatar.assign(this.#callSteps(avatar, beat, seat.color));
  }

  #callSteps(avatar: CrewWorker, beat: RoomBeat, color: string): CrewStep[] {
    const { floor } = this.#staging.host;
    const { room, anim = "look", run: isRefused } = beat;
    const report = act(() => {
      this.#staging.announce(avatar, beat);
      // The maximum keeps a longer alarm that is already running from being cut short.
      if (isRefused) floor.alarm = Math.max(floor.alarm, REFUSAL_ALARM_SEC);
      if (room === "research") floor.oddsPing(color);
    });
    // A connecting agent reports at its home spot and visits no room.
    if (beat.connect) return [go(avatar.home), report, work("cheer", 1.1)];
    // Avatars are spread over two spots by id: in the desk room, id 3 goes to "desk.agentB" and id
    // 4 to "desk.agentA".
    return [
      ...(isRefused ? [work("panic", 0.4)] : []),
      go(`${room}.agent${avatar.id % 2 === 1 ? "B" : "A"}`, isRefused),
      work(anim, 0.6),
      report,
      work(isRefused ? "type" : "look", 0.9),
    ];
  }
}

/** The first to be left out when the avatar falls behind. */
function isRoutine({ run, room, text }: RoomBeat): boolean {
  // Refusals, desk calls and texts that mention a forecast are kept longest.
  return !run && room !== "desk" && !text.includes("forecast");
}
