/*
 * Holds the talk of the club's staff and of the bartender in the hall as plain data, in the shape
 * that `TalkSession` plays. The session picks one greeting and one goodbye for each talk, offers
 * the topics in the order written here, and shows each string of a `say` as a box of its own. None
 * of these topics has a `next`, so each answer leads back to the same menu. Prices, keys and other
 * facts in the answers are fixed text, and a change elsewhere does not reach them.
 */
import type { DialoguePersona } from "./DialoguePersona";

/**
 * `satisfies` checks each entry against `DialoguePersona` without widening the object to a record,
 * so its keys stay known and a misspelt key fails to compile. `as const` turns the lists into
 * readonly tuples, which fit because the persona's lists are readonly too. The keys are separate
 * from the `id` fields, which carry the prefix "club.". Topic order decides the digit keys: the
 * bouncer has three topics, so 4 says goodbye, while for the other two it is 3. With two
 * greetings, a draw below 0.5 gives the first and any other the second.
 */
export const CLUB_PERSONAS = {
  bouncer: {
    id: "club.bouncer",
    name: "Knuckles Malone",
    title: "The Door · The Velvet Tail",
    greet: ["You on the list? There ain’t a list. I just like holdin’ it.", "Evenin’. Wipe your tail."],
    bye: ["Behave. I bruise easy. Emotionally.", "Go on. I’ll be here, bein’ a door."],
    barks: ["Tails in, folks.", "I’m smilin’. This is it.", "Knit one, purl two…"],
    topics: [
      {
        ask: "What is this club?",
        say: [
          "The Velvet Tail. Only room in the buildin’ that don’t stand for nothin’. No signals, no orders, no metaphors.",
          "Your bot keeps workin’ while you’re in here. It tried to come in once. Didn’t have shoes.",
        ],
      },
      {
        ask: "Who are the dancers?",
        say: [
          "Artists. They got a union and a dental plan. You watch, you clap, you stay off the stage.",
          "I auditioned myself. They said I had the presence of a wardrobe. Nicest thing anybody ever said to me.",
        ],
      },
      {
        ask: "About this revolver…",
        say: [
          "Stays in your pocket. It can’t hurt nobody, but it makes Gramps jump, and then the record skips.",
          "Then I gotta raise my voice. And I been savin’ it for choir.",
        ],
      },
    ],
  },
  bartender: {
    id: "club.bartender",
    name: "Dot Whiskerton",
    title: "Behind the Bar · The Velvet Tail",
    greet: [
      "What’ll it be, hon? You’ve got a face like a drawdown.",
      "Sit, hon. Tell Dot which market hurt you.",
    ],
    bye: ["Drink some water, hon. I hear it’s nice.", "Don’t text your positions after midnight."],
    barks: ["Shaken, hon. Like everybody.", "That olive’s seen things.", "Last call! Kidding. Never."],
    topics: [
      {
        ask: "What’s good?",
        say: [
          "The Velvet Tail. Forty-five chips, strongest cocktail on the card. It’s purple, and the recipe is “ask Dot”.",
          "And now you’ve asked. Wasn’t that nice? Overdo it and you’ll wake up by the front door, with every chip still on you. We’re classy.",
        ],
      },
      {
        ask: "Is any of this real money?",
        say: [
          "Not a cent, hon. Play chips. Can’t buy ’em, can’t cash ’em, and they never touch your wallet.",
          "I’ve been tipped two million of them. I’m saving up for a play house.",
        ],
      },
    ],
  },
  dj: {
    id: "club.dj",
    name: "DJ Gramps",
    title: "On the Decks · The Velvet Tail",
    greet: [
      "EH? Speak up, sonny, somebody’s playing music!",
      "Mind the cable. It’s either the bass or my pacemaker.",
    ],
    bye: ["Stay hep, whippersnapper!", "What? Yes, quarter past nine!"],
    barks: ["Make some noise! Not that much.", "I dropped the bass. My back!", "This one’s for my hip!"],
    topics: [
      {
        ask: "Do you take requests?",
        say: [
          "Certainly! I’ve got both kinds: jazz, and louder.",
          "A young fella once asked me for house. I told him to save up like I did.",
        ],
      },
      {
        ask: "Who wrote the music?",
        say: [
          "Cat by the name of Tavrek Wendrel. All five records! The credit pops up top whenever one starts.",
          "It’s CC BY 4.0, which means take it home, only say whose it is. Wish my brother had treated my lawn mower that way.",
        ],
      },
    ],
  },
} as const satisfies Record<string, DialoguePersona>;

/**
 * Stands alone, so a type annotation is enough; there are no keys to keep as with `CLUB_PERSONAS`.
 * Its `id` starts with "hall.", which keeps it apart from the bartender of the club. With two
 * topics, 1 and 2 ask and 3 says goodbye. Of the three barks, a draw of 0.5 gives floor(0.5 * 3) =
 * 1, the second. The top price of forty-five chips is also spoken by the club's bartender, so a
 * new price means editing both texts.
 */
export const HALL_BARTENDER: DialoguePersona = {
  id: "hall.bartender",
  name: "Lou Bottlesworth",
  title: "The Round Bar · The Casino",
  greet: [
    "Welcome to my end of the bar. I have been looking for it for years.",
    "Good evening. Forgive me if I drift left.",
  ],
  bye: ["I shall see you around. It is all I can do.", "Do call again. I pass this way every minute or so."],
  barks: ["Another lap, then.", "A lemonade… for whom, though?", "This round is also round."],
  topics: [
    {
      ask: "What’s on the menu?",
      say: [
        "Six cocktails, from twenty chips to forty-five. Step up to the counter, press E, and I shall come round. I was going to anyway.",
        "The glass goes into slot six. Hold F to drink. One does not gulp, though I am told one can hear it.",
      ],
    },
    {
      ask: "Is any real money spent here?",
      say: [
        "Only on the bot’s bets, which leave through the High-Limit room, and only in Live. My drinks and your games are play chips.",
        "I offer the one kind of liquidity that is there when you want it.",
      ],
    },
  ],
};
