/** @import { Locator, Page } from "playwright-core" */

/**
 * @typedef {(page: Page) => Locator} Find
 *
 * @typedef {object} Shot A moment in the application. `*Stars*` emphasise words of a caption.
 * @property {number} seconds
 * @property {string} caption
 * @property {Find} target Gets the ring and the pointer.
 * @property {"click" | "mime" | "look" | { type: string }} [action] A click when left out; "mime" only pretends one.
 * @property {(page: Page) => Promise<unknown>} [before] What has to happen off camera first.
 * @property {string} [toast] The text of the one toast that belongs in the picture.
 * @property {boolean} [isOnCover] Its picture is on the cover and the poster.
 *
 * @typedef {object} Card What happens outside the application is told, never imitated.
 * @property {number} seconds
 * @property {string} caption
 * @property {string} place
 * @property {string} title
 * @property {string[]} lines
 *
 * @typedef {{ seconds: number, caption: string, isCover: true }} Cover
 * @typedef {Shot | Card | Cover} Scene
 */

const MADE_UP_KEY = `0x${"1".repeat(64)}`;
const MADE_UP_ADDRESS = `0x${"1234".repeat(10)}`;

/** @type {(name: string) => Find} */
const button = (name) => (page) => page.getByRole("button", { name, exact: true }).last();
/** @type {(label: string) => Find} */
const field = (label) => (page) => page.getByLabel(label);
/** @type {(title: string) => Find} */
const flowStep = (title) => (page) => page.locator(".tavrek-flow-step", { hasText: title });
/** @type {(find: Find) => (page: Page) => Promise<void>} */
const centre = (find) => (page) =>
  find(page).evaluate((element) => element.scrollIntoView({ block: "center" }));

/** @type {Scene} */
const opening = {
  seconds: 4,
  caption: "From the first start to your AI's first order, with every click shown.",
  isCover: true,
};

/** @type {{ title: string, scenes: Scene[] }[]} */
export const steps = [
  {
    title: "Sign up",
    scenes: [
      {
        seconds: 4,
        caption: "No account yet? Press *Sign up on Polymarket*. It opens in your browser.",
        target: button("Sign up on Polymarket"),
        action: "mime",
      },
      {
        seconds: 7,
        caption: "You need the account only for real money. Paper trading works without one.",
        place: "On Polymarket's own site",
        title: "Make your account",
        lines: [
          "Sign up, for example with *email or Google*.",
          "*Deposit* only what you can afford to lose.",
          "Come back to Tavrek Wendrel.",
        ],
      },
    ],
  },
  {
    title: "Know the risks",
    scenes: [
      { seconds: 2.5, caption: "Back in the app, press *Continue*.", target: button("Continue") },
      {
        seconds: 3.5,
        caption: "Read the disclaimer. If you accept the risks, tick the *first box*.",
        target: field("I've read the disclaimer"),
      },
      {
        seconds: 3,
        caption: "Tick the *second* only if you may use Polymarket where you live.",
        target: field("I confirm I am legally eligible"),
      },
      { seconds: 2, caption: "Press *Continue*.", target: button("Continue") },
      { seconds: 2.5, caption: "*Skip* for now: Claude comes in step 5.", target: button("Skip") },
      {
        seconds: 3.5,
        caption: "Press *Connect a wallet*. The app still starts on Paper.",
        target: button("Connect a wallet"),
      },
      { seconds: 2, caption: "The tour can wait: *Not now*.", target: button("Not now") },
    ],
  },
  {
    title: "Get your key",
    scenes: [
      {
        seconds: 7.5,
        caption: "With a browser wallet, the key is in that wallet's account details instead.",
        place: "On Polymarket's own site",
        title: "Copy two things, turn on one",
        lines: [
          "Your *private key*: Settings → Export private key.",
          "Your *deposit wallet's address*: profile or deposit screen.",
          "*Auto-redeem*, so that winnings become cash: Settings → Trading.",
        ],
      },
      {
        seconds: 4.5,
        caption: "The app keeps it on your computer and signs your orders there.",
        place: "Before you paste it",
        title: "Whoever has the key has the money",
        lines: ["Paste it into the *Wallet page* only.", "*Never* into a chat, not even with your AI."],
      },
    ],
  },
  {
    title: "Connect your wallet",
    scenes: [
      {
        seconds: 3.5,
        caption: "Paste your *private key*. On the practice engine, as here, use a made-up one.",
        before: centre(field("Deposit wallet address")),
        target: field("Wallet private key (0x-hex)"),
        action: { type: MADE_UP_KEY },
      },
      {
        seconds: 3,
        caption: "Paste the address of your *deposit wallet*.",
        target: field("Deposit wallet address"),
        action: { type: MADE_UP_ADDRESS },
      },
      { seconds: 2.5, caption: "Press *Save & connect*.", target: button("Save & connect") },
      {
        seconds: 2.5,
        caption: "Then press *Test*.",
        before: (page) => page.getByText(/ready to trade$/).waitFor(),
        target: button("Test"),
      },
      {
        seconds: 3.5,
        caption: "*Connected*, with your balance. This one is practice money.",
        toast: "ready to trade",
        target: (page) => page.locator(".tavrek-toast"),
        action: "look",
      },
    ],
  },
  {
    title: "Add Claude",
    scenes: [
      { seconds: 2, caption: "Open *AI Agents*.", target: button("AI Agents") },
      {
        seconds: 2.5,
        caption: "Choose *Claude Desktop*, or the client you use.",
        target: button("Claude Desktop"),
      },
      {
        seconds: 3,
        caption: "Press *Add to Claude Desktop*. The app edits its settings for you.",
        target: button("Add to Claude Desktop"),
      },
      {
        seconds: 3.5,
        caption: "Only the practice engine asks this: no real client can connect to it.",
        target: button("Add anyway"),
      },
      {
        seconds: 7,
        caption: "Keep Tavrek Wendrel open while Claude uses it.",
        place: "In Claude Desktop",
        title: "Restart it, then ask",
        lines: [
          "*Quit it fully* (right-click its tray icon → Quit) and open it again.",
          "Ask: *“Use tavrek-wendrel. Look through markets closing soon, read the rules, and record honest forecasts.”*",
        ],
      },
      {
        seconds: 4,
        caption: "Each call shows up as it happens. The agent here is *simulated*.",
        before: async (page) => {
          await page.locator(".tavrek-flow-calls li", { hasText: "BUY" }).nth(1).waitFor();
          await button("Refresh")(page).click();
        },
        target: flowStep("Watch it research"),
        isOnCover: true,
        action: "look",
      },
      {
        seconds: 4,
        caption: "It trades *on paper* first. Let it build a record before you go on.",
        target: flowStep("It trades on paper"),
        action: "look",
      },
    ],
  },
  {
    title: "Go live",
    scenes: [
      {
        seconds: 3.5,
        caption: "Ready to risk real money? *Go live* opens a checklist.",
        before: centre(flowStep("Connect your agent")),
        target: (page) => page.getByRole("button", { name: "Go live", exact: true }).first(),
      },
      { seconds: 2, caption: "Press *Test wallet*.", target: button("Test wallet") },
      {
        seconds: 4,
        caption: "Read your agent's *record*. If it proves no edge yet, the app asks for this tick.",
        target: field("I understand nothing here shows"),
      },
      {
        seconds: 4,
        caption: "*Use starter caps*: $5 an order, $20 a day, 3 positions, $10 daily loss.",
        target: button("Use starter caps"),
      },
      { seconds: 2, caption: "Press *Review & go live*.", target: button("Review & go live") },
      { seconds: 4, caption: "Read what will change, then press *Go live*.", target: button("Go live") },
      {
        seconds: 2.5,
        caption: "Your agent is live. Press *Close*.",
        before: (page) => page.getByText("Switched the app to Live and connected.").waitFor(),
        target: (page) => page.getByRole("dialog").getByText("Close", { exact: true }),
      },
    ],
  },
  {
    title: "Let your AI trade",
    scenes: [
      {
        seconds: 3.5,
        caption: "When your agent wants to buy, its order *waits for you*. Open it.",
        target: (page) => page.locator(".tavrek-approvals-cue"),
      },
      {
        seconds: 4.5,
        caption: "Check side, size and price, then *Approve & send*, or reject it.",
        target: (page) => page.getByRole("button", { name: "Approve & send" }).first(),
      },
      {
        seconds: 3,
        caption: "The order is checked against the market once more, then sent.",
        toast: "LIVE order filled",
        target: (page) => page.locator(".tavrek-toast"),
        action: "look",
      },
      {
        seconds: 4,
        caption: "*Back to paper* takes your agents off real money at any time.",
        target: button("Back to paper"),
        action: "look",
      },
    ],
  },
];

/** @type {Scene} */
const closing = {
  seconds: 5,
  caption: "Watch this again at any time: *Guide → Setup video*.",
  place: "That's all seven",
  title: "Start small",
  lines: [
    "An AI can be wrong with *total confidence*.",
    "Raise the caps only when its *record* gives you a reason.",
  ],
};

/**
 * The whole film, each scene with the index of its step. The seconds add up to `setupVideoLength`.
 *
 * @type {{ scene: Scene, stepIndex: number }[]}
 */
export const storyboard = [
  { scene: opening, stepIndex: -1 },
  ...steps.flatMap(({ scenes }, stepIndex) => scenes.map((scene) => ({ scene, stepIndex }))),
  { scene: closing, stepIndex: steps.length },
];
