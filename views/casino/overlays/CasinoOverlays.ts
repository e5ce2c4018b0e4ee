/*
 * Paints a frame's 2D layer over the rendered scene, in an order that settles both what covers
 * what and which label gives way. `update` starts a new frame of the label stack. `draw` then
 * reserves the places of the fixed panels, lets the room signs, bubbles and name tags find room
 * around them, and paints the session's figures and the walker's panels on top. One viewpoint is
 * shared by all of these steps, so a place taken in one is respected in the next.
 */
import type { Room } from "../../kit/beats/roomBeat";
import { drawNameTags } from "../../kit/hud/drawNameTags";
import { drawTopShade } from "../../kit/hud/drawTopShade";
import type { SessionHud } from "../../kit/hud/SessionHud";
import type { ScreenBox } from "../../kit/hud/screenBox";
import type { Stage } from "../../kit/stage/Stage";
import type { CasinoWorld } from "../CasinoWorld";
import type { OverviewCamera } from "../camera/OverviewCamera";
import { ndcToPixels } from "../camera/pointerToNdc";
import type { FloorActivity } from "../FloorActivity";
import type { FloorBubbles } from "../FloorBubbles";
import { countOpenTickets } from "../games/sportsbook/tickets";
import { hotbarLeft } from "../hud/drawHotbar";
import { drawBubbles } from "../hud/floorLabels";
import type { HudLayout } from "../hud/hudLayout";
import {
  chipCounterBox,
  drawChipCounter,
  drawFloatLabels,
  drawHintBar,
  drawNowPlaying,
  drawTooltip,
  nowPlayingBox,
} from "../hud/overlayPainters";
import { drawSpotPrompt, drawTalkPrompt } from "../hud/prompts";
import type { PlayState } from "../PlayState";
import type { SpotKind } from "../plan/playSpots";
import type { RoomHeat } from "../RoomHeat";
import type { Seat } from "../seats/seatTable";
import type { Ambience } from "../sound/Ambience";
import type { WalkMode } from "../walk/WalkMode";
import { placeAgentTags } from "./placeAgentTags";
import { placeSpeech } from "./placeSpeech";
import { RoomSigns } from "./RoomSigns";
import { ROOM_COUNTERS } from "./roomCounters";
import { Viewpoint } from "./Viewpoint";

export interface OverlaySources {
  stage: Stage;
  world: CasinoWorld;
  overview: OverviewCamera;
  walk: WalkMode;
  hud: SessionHud;
  speech: FloorBubbles;
  rooms: RoomHeat;
  play: PlayState;
  ambience: Ambience;
  activity: FloorActivity;
}

/**
 * How far from the walker's eyes a game's floating label may be and still show.
 */
const SEAT_LABEL_REACH = 12;
/** Their screens fill the picture, and the people behind them can't be seen. */
const SCREEN_SEATS: readonly SpotKind[] = ["slots", "sportsbook"];
/**
 * Factors on the interface scale while the overview is zoomed in: at a scale of 1, tags are drawn
 * at 1.1 and bubbles at 1.12. On foot neither applies.
 */
const CLOSE_SCALES = { tag: 1.1, bubble: 1.12 };
/** A share of the height below the cage's pile, on which a payday's bags land. */
const BANNER_BELOW_PILE = 0.68;

/** All that is painted over the 3D picture. */
export class CasinoOverlays {
  readonly #sources: OverlaySources;
  readonly #viewpoint: Viewpoint;
  readonly #signs: RoomSigns;

  constructor(sources: OverlaySources) {
    this.#sources = sources;
    this.#viewpoint = new Viewpoint(sources.stage, sources.overview, sources.walk);
    // The signs get the same viewpoint as the tags and bubbles, so that all compete for places in
    // one stack. The counter is a callback because its figures are read anew at each draw.
    this.#signs = new RoomSigns(this.#viewpoint, sources.rooms, (room) => this.#counterOf(room));
  }

  update(dt: number): void {
    // Has to run before the frame's `draw`, which reserves and places labels in this stack.
    this.#viewpoint.labels.beginFrame(dt);
  }

  /** From the back to the front. */
  readonly draw = (): void => {
    const { stage, overview, walk, hud, ambience } = this.#sources;
    const { seat } = walk.seating;
    const { context, width, height } = stage;
    const layout = { W: width, H: height, u: this.#viewpoint.uiScale };
    const output = { context, width, height, uiScale: layout.u };
    // The same feed goes into `hud.boxes` and `hud.draw`, so the places kept clear match what is
    // painted. While the walker is busy, both get an empty one.
    const feed = walk.isBusy ? [] : hud.feed;
    const nowPlaying = seat ? null : ambience.nowPlaying;
    // A payday's banner passes too soon to make all labels move.
    const hudBoxes = stage.isPortrait ? [] : hud.boxes(output, { feed, banner: null });
    // Comes before anything is placed, since a label only makes way for boxes that are already in
    // the stack.
    this.#keepLabelsClear(layout, hudBoxes, nowPlaying?.text);
    drawTopShade(context, layout);
    // The signs claim their places before the bubbles and tags do, so those move around the signs.
    // At a seat or in the club no sign takes a place.
    if (!seat && !walk.doors.inTheClub) this.#signs.draw(overview.modes.followed);
    this.#drawTagsAndBubbles();
    // Nobody reads a room's sign with their eyes shut.
    walk.hands.drawBlackout(context, layout);
    // Painted after the blackout, so the session's figures stay visible over it.
    hud.draw(output, {
      isShaded: true,
      portrait: stage.isPortrait,
      // On a tall output it stands where the hotbar lies.
      showBrand: !(stage.isPortrait && walk.isWalking),
      feed,
      feedRight: walk.isWalking && !stage.isPortrait ? hotbarLeft(layout) : undefined,
      bannerY: stage.isPortrait || walk.isWalking ? undefined : BANNER_BELOW_PILE,
    });
    if (nowPlaying) drawNowPlaying(context, layout, nowPlaying.text, nowPlaying.age);
    if (walk.isWalking) this.#drawWalk(layout);
  };

  /** Of all that lies over them, and of the face of whoever the walker talks to. */
  #keepLabelsClear(layout: HudLayout, hudBoxes: readonly ScreenBox[], nowPlaying?: string): void {
    const { stage, walk } = this.#sources;
    const { labels } = this.#viewpoint;
    labels.reserve(hudBoxes);
    if (walk.isWalking) labels.reserve([chipCounterBox(layout)]);
    if (nowPlaying) labels.reserve([nowPlayingBox(stage.context, layout, nowPlaying)]);
    // Without a talk this passes undefined, which clears the face of an earlier one. Otherwise
    // labels would go on vanishing around a spot where no face is shown.
    this.#viewpoint.showFace(walk.talk?.face);
  }

  /** The bubbles are placed first, to stay near their speakers, and drawn last, over the leaders. */
  #drawTagsAndBubbles(): void {
    const { stage, world, walk, speech, activity } = this.#sources;
    const viewpoint = this.#viewpoint;
    const { seat } = walk.seating;
    // Returns before anything is placed, so neither bubbles nor tags, nor their leaders, appear
    // over a game's screen.
    if (seat && SCREEN_SEATS.includes(seat.spot.kind)) return;
    const tagScale = viewpoint.uiScale * (viewpoint.isClose ? CLOSE_SCALES.tag : 1);
    const bubbleScale = viewpoint.uiScale * (viewpoint.isClose ? CLOSE_SCALES.bubble : 1);
    const bubbles = placeSpeech(viewpoint, speech.bubbles, walk, world.hall.pelkoHop, bubbleScale);
    // Placed after the bubbles, so a tag moves out of a bubble's way and not the reverse. The club
    // shows no agent tags, though its bubbles remain.
    const tags = walk.doors.inTheClub ? [] : placeAgentTags(viewpoint, activity, speech, tagScale);
    drawNameTags(stage.context, tags, tagScale);
    drawBubbles(stage.context, bubbles, bubbleScale, stage.width);
  }

  #counterOf(room: Room): string {
    const { activity, hud, play } = this.#sources;
    return ROOM_COUNTERS[room]({
      director: activity.director,
      stats: hud.stats,
      markets: play.board.rows.length,
    });
  }

  #drawWalk(layout: HudLayout): void {
    const { stage, walk, play } = this.#sources;
    const { seat } = walk.seating;
    drawChipCounter(stage.context, layout, play.save.chips, countOpenTickets(play.save.tickets));
    // A seat goes before a talk, and a talk before free walking, so only one of the three sets of
    // panels is painted.
    if (seat) this.#drawSeat(seat, layout);
    else if (walk.talk) walk.talk.draw(stage.context, layout);
    else this.#drawFreeWalk(layout);
  }

  #drawFreeWalk(layout: HudLayout): void {
    const { stage, walk, play } = this.#sources;
    const { context } = stage;
    const { target, hands } = walk;
    // A target that isn't a spot to play at is a person, which the next branch relies on.
    if (target?.kind === "play") drawSpotPrompt(context, layout, target.spot, play.board.isPractice);
    else if (target) drawTalkPrompt(context, layout, target.person);
    hands.draw(context, layout);
  }

  #drawSeat({ game, rig }: Seat, layout: HudLayout): void {
    const { context } = this.#sources.stage;
    const { cursor, under } = this.#sources.walk.seating;
    const labels = rig.labels().flatMap((label) => {
      const point = this.#viewpoint.project(label.at, SEAT_LABEL_REACH);
      // The coordinates are copied at once, because `project` hands out the same point object on
      // each call. A label out of sight becomes an empty array, which `flatMap` drops.
      return point ? { ...label, x: point.x, y: point.y } : [];
    });
    drawFloatLabels(context, labels, layout.u);
    // A tooltip needs both a cursor and a thing under it that has a tip. The cursor is in
    // normalized device coordinates and is turned into pixels of the layout.
    if (cursor && under?.tip)
      drawTooltip(context, layout, ...ndcToPixels(cursor, layout.W, layout.H), under.tip);
    drawHintBar(context, layout, game.hint());
  }
}
