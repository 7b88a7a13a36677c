"""What the local servers share: they serve one program on this machine and end with it."""

import os
import sys
import threading
import time


speaking = threading.Lock()


def say(*words):
    with speaking:  # whole lines, whichever thread they come from
        print(*words, flush=True)


def end_with_parent():
    parent = int(os.environ.get("ENDS_WITH", os.getppid()))  # ./play names itself: closed at once, it has gone by now

    def watch():
        while os.getppid() == parent:
            time.sleep(0.5)
        os._exit(0)

    threading.Thread(target=watch, daemon=True).start()


def obey(do):
    """Hands each line of the input to do, and says "done" after each."""

    def read():
        for line in sys.stdin:
            try:
                if line.strip():
                    do(line.strip())
            except (OSError, ValueError, IndexError) as error:
                say("error", error)
            say("done")

    threading.Thread(target=read, daemon=True).start()
