import { dirname } from "node:path";

type Command = [program: string, ...args: string[]];

interface SystemCommands {
  /** Opens an address, file or folder in the program that the user has for it. */
  open(target: string): Command;
  /** Shows a file in the file manager. */
  reveal(path: string): Command;
  /** A title may begin with an agent's name, which must not pass for a switch. */
  notify?(title: string, body: string): Command;
}

const linuxCommands: SystemCommands = {
  open: (target) => ["xdg-open", target],
  reveal: (path) => ["xdg-open", dirname(path)],
  notify: (title, body) => ["notify-send", "--app-name=Tavrek Wendrel", "--", title, escapeMarkup(body)],
};

/** Linux desktops take the body, which may name a market, for markup: a link in it would lead wherever it likes. */
function escapeMarkup(text: string): string {
  return text.replaceAll("&", "&amp;").replaceAll("<", "&lt;").replaceAll(">", "&gt;");
}

const otherCommands: Partial<Record<NodeJS.Platform, SystemCommands>> = {
  darwin: {
    open: (target) => ["open", target],
    reveal: (path) => ["open", "-R", path],
    notify: (title, body) => ["osascript", "-e", APPLE_NOTICE, "--", title, body],
  },
  win32: {
    open: (target) => ["rundll32", "url.dll,FileProtocolHandler", target],
    // Of a path with a blank in it, one argument for both would show nothing.
    reveal: (path) => ["explorer", "/select,", path],
  },
};

const APPLE_NOTICE = `on run {title, body}
  display notification body with title title
end run`;

/** How this system does what lies outside the application. */
export const systemCommands = otherCommands[process.platform] ?? linuxCommands;
