/*
 * Builds the object through which a seat's game reaches the rest of the casino. Calls from the
 * game fan out from here: a spin, for example, both starts its sound and moves the wheel or the
 * reels in the hall, with the same duration. The only state kept here is the number of blackjack
 * cards last shown.
 */
import { Vector3 } from "three";
import type { SessionHud } from "../../kit/hud/SessionHud";
import { defaultRng, randomPick } from "../../kit/random";
import type { GuestPlay } from "../agents/GuestPlay";
import type { CasinoWorld } from "../CasinoWorld";
import type { Say } from "../FloorBubbles";
import type { Bartender } from "../games/BarCounter";
import { type Cocktail, SHAKE_SECONDS } from "../games/cocktails";
import type { Hands } from "../hands/Hands";
import type { PlayState } from "../PlayState";
import { isAtRoundBar, type PlaySpot } from "../plan/playSpots";
import type { SeatHost } from "../seats/seatTable";
import type { CasinoSound } from "../sound/CasinoSound";

export interface SeatHostOptions {
  world: Pick<CasinoWorld, "hall" | "crew" | "club" | "bartender">;
  play: PlayState;
  guests: Pick<GuestPlay, "joinSpin" | "stacks">;
  hands: Pick<Hands, "takeCocktail">;
  hud: Pick<SessionHud, "log">;
  sound: CasinoSound;
  say: Say;
}

/** Connects the game of one sitting to the hall, the crew, the sound and the feed. */
export function createSeatHost(options: SeatHostOptions): SeatHost {
  const { world, play, guests, hud, sound } = options;
  const { hall } = world;
  let cardsShown = 0;
  return {
    save: play.save,
    rng: defaultRng,
    persist: play.persist,
    shoe: play.shoe,
    // Read again at each call, so a board that has been replaced is picked up. `save` and `shoe`
    // are read once, when the host is made.
    board: () => play.board,
    bjCards(table, dealer, hands) {
      hall.setBjCards(table, dealer, hands);
      // Counts the dealer's cards and those of all hands. Going from 4 to 5 plays one card sound,
      // and so does a jump from 0 to 4. A cleared table is silent but lowers the count, so the
      // next deal is heard.
      const count = dealer.length + hands.flat().length;
      if (count > cardsShown) sound.card();
      cardsShown = count;
    },
    dealerDeals: (table) => world.crew.dealerDeals(table),
    spinWheel(number, seconds) {
      sound.roulette(seconds);
      hall.spinRoulette(number, seconds);
    },
    wheelBusy: () => hall.rouletteBusy,
    wheelJoin: (number, seconds) => guests.joinSpin(number, seconds),
    spinSlot(machine, stops, seconds) {
      sound.slots(seconds);
      hall.pullLever(machine);
      hall.spinSlot(machine, stops, seconds);
    },
    slotWin(machine) {
      sound.bells(true);
      hall.slotWin(machine);
    },
    brag(text) {
      sound.chips(8);
      hud.log(text, "gold");
    },
    slotFrame: (machine) => hall.slotFrame(machine),
    agentStacks: () => guests.stacks(),
    bartenderAt: (spot) => bartenderAt(spot, options),
  };
}

function bartenderAt(spot: PlaySpot, { world, hands, sound, say }: SeatHostOptions): Bartender {
  // The round bar always gets the hall's bartender. Elsewhere the club is asked who serves at that
  // z, and the hall's bartender steps in if it names nobody.
  const figure = (isAtRoundBar(spot) ? null : world.club.bartenderAt(spot.z)) ?? world.bartender;
  return {
    name: figure.name,
    mix() {
      figure.mix(SHAKE_SECONDS);
      // The sound lasts as long as the figure's shaking and comes from where the head is as it
      // begins.
      sound.shaker(SHAKE_SECONDS, figure.headWorld(new Vector3()));
    },
    serve(drink) {
      hands.takeCocktail(drink);
      sound.clink();
      say(figure, servingLine(drink), "neutral", { force: true, life: 2.6 });
    },
  };
}

function servingLine({ name }: Cocktail): string {
  // Only the first line names the drink.
  return randomPick([`${name}, just the way you like it.`, "Sip it slow.", "Cheers. Mind the carpet."]);
}
