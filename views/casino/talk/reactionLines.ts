/**
 * Supplies the spoken lines for casino characters, one group per occasion, such as drunkenness, a
 * hold-up or gunfire. There is no logic here: whoever imports a group decides who speaks and which
 * entry is used.
 */
export const CLUB_PATRON_BARKS = [
  "Bravo!",
  "Encore!",
  "Such footwork. Such tailwork.",
  "I told my wife I’m backtesting.",
  "Waiter! Another olive!",
  "Now THAT’S momentum.",
];

export const CLUBBER_BARKS = [
  "This one SWINGS!",
  "Who’s buyin’?",
  "That’s my tail, pal!",
  "I call this one the Dip!",
  "Louder, Gramps!",
  "I’m long on this song!",
];

/**
 * The barks test looks up entry 0 instead of quoting it, so the wording may change freely as long
 * as the list is not empty.
 */
export const DRUNK_LINES = [
  "You’re swayin’, friend.",
  "I’m the one in the middle.",
  "That’s a lot of liquidity.",
  "Don’t place any orders like that.",
];

export const HELD_UP_LINES = [
  "Easy… easy, pal.",
  "They’re PLAY chips!",
  "I’ve got forty kids at home!",
  "Take Max! He’s senior!",
  "Is this about the slippage?",
  "I only carry the tickets!",
  "Refills are FREE, you know!",
  "This is not a risk setting!",
];

export const GUNFIRE_PANIC_LINES = [
  "HIT THE DECK!",
  "Somebody get Pelko!",
  "VOLATILITY!",
  "Not the chandelier!",
  "Sell! SELL!",
  "That wasn’t in the backtest!",
  "I’m too young to settle!",
  "Play dead! PLAY DEAD!",
];

export const NEAR_MISS_LINES = [
  "Missed me, ya bum!",
  "That was my good whisker!",
  "I just had this pressed!",
  "Talk about a tight spread!",
  "My whole ledger flashed by!",
];

export const PIT_BOSS_GUN_LINES = [
  "NOT IN MY CASINO!",
  "THAT WALL WAS IMPORTED!",
  "WHO SOLD THE OWNER A GUN?!",
  "THAT’S COMIN’ OUTTA SOMEBODY’S CHEESE!",
];

/**
 * A lone string, unlike the lists around it. Picking from it by index as from a list would give a
 * single letter.
 */
export const PIT_BOSS_SHOT_AT_LINE = "YOU SHOT AT ME?! IN MY OWN JOINT?!";

export const BOUNCER_GUN_LINES = ["Put. It. Away.", "Not in the Tail, pal!", "You made me drop a stitch."];

export const BOUNCER_STAGE_LINES = [
  "HEY! Off the stage, pal!",
  "You ain’t in the union!",
  "Nobody paid to see THAT.",
  "Down. Don’t make me do stairs.",
];
