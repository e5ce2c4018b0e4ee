#!/bin/sh
# The browser SEEN_BROWSER without a screen, and with a port through which a test finds its window.
exec "$SEEN_BROWSER" --headless=new --remote-debugging-port=0 "$@"
