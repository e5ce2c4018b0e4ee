/*
 * Explains in fixed text how to set up and use remote control through a chat bot. It goes from the
 * setup steps to the commands and ends with a warning card about what leaves the computer and how
 * orders from chat are held back. No setting or connection state is read, so a reader sees the
 * same words whether or not a bot is connected.
 */
import { TriangleAlert } from "lucide-react";
import { Section } from "#ui/kit/Section";
import { GuideCard, GuideStep, GuideSteps, GuideToneCard, GuideTopic } from "./guideBlocks";

/**
 * The command names, the six digits and the 90 seconds are typed into the text and not taken from
 * a shared constant. Whoever changes one of them elsewhere has to change it here by hand.
 */
export function RemoteSection() {
  // The explicit {" "} pieces matter: JSX drops a line break next to a tag together with its
  // indentation, so without them "send the bot" would run straight into "/pair".
  return (
    <Section title="Remote control from your phone">
      <GuideCard>
        <p className="tavrek-guide-lead">
          Check on your account, or pull back, from anywhere through a Discord or Telegram bot{" "}
          <b>of your own</b>. It is off until you turn it on, and answers nobody until you have paired with
          it.
        </p>
        <GuideSteps>
          <GuideStep title="Make the bot">
            On Telegram, send <code>/newbot</code> to BotFather. On Discord, create an application in the
            developer portal, add a bot and turn on its <b>Message Content</b> intent; without that it
            receives your commands as empty messages.
          </GuideStep>
          <GuideStep title="Paste the token">
            Either service gives you a token. Paste it on the Remote page: it is checked with the service
            first, then stored encrypted on this computer.
          </GuideStep>
          <GuideStep title="Pair yourself">
            Switch on <b>Enable remote control</b>, connect the bot, generate a pairing code, and send the bot{" "}
            <code>/pair</code> followed by the six digits before they expire. Only paired accounts can command
            it.
          </GuideStep>
        </GuideSteps>
        <GuideTopic title="What you can send">
          <p>
            To look: <code>/status /positions /pnl /balance /orders /price</code>
          </p>
          <p>
            To manage risk: <code>/pause /resume /flatten /cancelall</code>
          </p>
          <p>Unasked, the bot writes only when a standing instruction fires or is blocked.</p>
        </GuideTopic>
        <GuideToneCard tone="warn" icon={TriangleAlert} title="Two things to be clear about">
          <p>
            <b>The replies leave your computer.</b> Your positions and P&L travel through Discord's or
            Telegram's servers like any other message.
          </p>
          <p>
            <b>Ordering from chat is a separate switch</b>, off by default. With it on, every order is
            previewed first, needs <code>/confirm</code> within 90 seconds and is capped at the amount per
            order that you set. In Paper it goes to the paper book.
          </p>
        </GuideToneCard>
      </GuideCard>
    </Section>
  );
}
