/*
 * Projects a sign for each room into the picture, fills in its counter and heat, and paints them
 * all in one call. The label objects are made once and rewritten at each draw, so nothing in them
 * may be relied on from the frame before. Signs at full strength claim places in the viewpoint's
 * shared stack, nearest first.
 */
import { Vector3 } from "three";
import type { Room } from "../../kit/beats/roomBeat";
import { drawRoomLabels, type RoomLabel, roomLabelBox } from "../hud/floorLabels";
import { HALL_CEILING_HEIGHT, ROOMS } from "../plan/rooms";
import type { RoomHeat } from "../RoomHeat";
import type { Viewpoint } from "./Viewpoint";

const HANGING_HEIGHT = HALL_CEILING_HEIGHT - 1.1;
const WALK_REACH = 14;
/** While walking, this share of the picture's top is the session figures'. */
const HUD_SHARE = 0.16;
/**
 * For the other rooms while one is followed.
 */
const DIMMED_ALPHA = 0.35;
const SCALES = { portrait: 0.85, close: 1.1 };

/** Each room's name, and a figure of what goes on in it. */
export class RoomSigns {
  readonly #viewpoint: Viewpoint;
  readonly #rooms: RoomHeat;
  readonly #counterOf: (room: Room) => string;
  /** The nearest first, which keep their places. */
  readonly #signs = ROOMS.toReversed().map((room) => {
    const { icon, name, accent, cx, cz } = room;
    const label: RoomLabel = {
      icon,
      name,
      accent,
      counter: "",
      x: 0,
      y: 0,
      alpha: 0,
      hot: 0,
      focused: false,
    };
    return { room, label, hanging: new Vector3(cx, HANGING_HEIGHT, cz) };
  });
  readonly #labels = this.#signs.map(({ label }) => label);

  constructor(viewpoint: Viewpoint, rooms: RoomHeat, counterOf: (room: Room) => string) {
    this.#viewpoint = viewpoint;
    this.#rooms = rooms;
    this.#counterOf = counterOf;
  }

  draw(followed: Room | null): void {
    const { stage, isWalking, isClose, uiScale } = this.#viewpoint;
    // Portrait wins over close: a tall output gives 0.85 even when zoomed in.
    const u = uiScale * (stage.isPortrait ? SCALES.portrait : isClose ? SCALES.close : 1);
    for (const { room, label, hanging } of this.#signs) {
      const point = this.#viewpoint.project(isWalking ? hanging : room.sign, WALK_REACH);
      // Reset before the checks, so a sign that is skipped doesn't keep last frame's alpha.
      label.alpha = 0;
      // At a height of 720, a walker's signs at 115.2 pixels or higher are left out.
      if (!point || (isWalking && point.y <= HUD_SHARE * stage.height)) continue;
      label.x = point.x;
      label.y = point.y;
      label.focused = followed === room.id;
      label.alpha = followed === null || label.focused ? 1 : DIMMED_ALPHA;
      label.hot = Math.min(1, this.#rooms.hot[room.id]);
      label.counter = this.#counterOf(room.id);
      // The box is measured after the counter is set, as its text is part of the label. Dimmed
      // signs take no place, so they push nothing aside.
      if (label.alpha === 1)
        this.#viewpoint.makeWay(room, label, roomLabelBox(stage.context, label, u, stage.width));
    }
    drawRoomLabels(stage.context, this.#labels, u, stage.width);
  }
}
