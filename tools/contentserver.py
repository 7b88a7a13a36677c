#!/usr/bin/env python3
"""Gives out the files of a folder to the sample game and the tests, on this machine only, and badly on request.

    tools/contentserver.py FOLDER [--answer "HOW [FILES]"]... [--port N]

It prints "port N", then "GET PATH HOW" for each request as it comes, and ends with the program that started it. The
packer writes such a folder: "_default/version.txt", and "VERSION/NAME" for each bundle. Any web server would do.

--answer, or the same words as a line on the input, tell how to answer from then on. FILES is a pattern for the path,
such as */Lua.bundle; the last order that fits holds, and one without a pattern replaces all before it. It prints "done"
once a line of the input holds. HOW is one of:

    normal
    slow=N     N KB a second
    cut        announces the whole file and closes after half of it
    short      half of the file, as if that were all
    garbled    the right length, with other bytes
    endless    the file again and again, with no length
    held       nothing, until another order fits
    404        or any other status, with a few words
"""

import argparse
import fnmatch
import http.server
import os
import posixpath
import select
import time
import urllib.parse

from companion import end_with_parent, obey, say


class Orders:
    def __init__(self):
        self.given = []

    def add(self, line):
        how, _, files = line.partition(" ")
        if how not in ("normal", "cut", "short", "garbled", "endless", "held") and int(how.removeprefix("slow=")) < 1:
            raise ValueError(how)
        self.given = [(how, files)] + self.given if files else [(how, "*")]

    def of(self, path):
        return next((how for how, files in self.given if fnmatch.fnmatchcase(path, files)), "normal")


class Handler(http.server.BaseHTTPRequestHandler):
    protocol_version = "HTTP/1.1"

    def do_GET(self):
        self.close_connection = True
        # From the root, ".." leads nowhere.
        path = posixpath.normpath("/" + urllib.parse.unquote(self.path.split("?")[0]).lstrip("/"))
        file = self.server.folder + path
        how = self.server.orders.of(path) if os.path.isfile(file) else "404"
        say("GET", path, how)
        while how == "held":
            if select.select([self.connection], [], [], 0.005)[0]:
                return  # the client has given up
            how = self.server.orders.of(path)
        if how.isdigit():
            self.begin(int(how), 9)
            self.wfile.write(b"not here\n")
            return
        with open(file, "rb") as opened:
            self.answer(how, opened.read())

    def answer(self, how, data):
        half = data[: len(data) // 2]
        self.begin(200, None if how == "endless" else len(half if how == "short" else data))
        if how in ("cut", "short"):
            self.wfile.write(half)
        elif how == "garbled":
            self.wfile.write(data.translate(bytes(range(255, -1, -1))))
        elif how == "endless":
            block = (data or b" ") * (65536 // max(len(data), 1) + 1)
            while True:
                self.wfile.write(block)
        elif how.startswith("slow="):
            step = max(int(how[5:]) * 1024 // 50, 1)
            for at in range(0, len(data), step):
                time.sleep(0.02)
                self.wfile.write(data[at : at + step])
        else:
            self.wfile.write(data)

    def begin(self, status, length):
        self.send_response(status)
        self.send_header("Connection", "close")
        if length is not None:
            self.send_header("Content-Length", str(length))
        self.end_headers()

    def log_message(self, *_):
        pass


class Server(http.server.ThreadingHTTPServer):
    request_queue_size = 64

    def handle_error(self, *_):
        pass  # clients go as they like


def main():
    parser = argparse.ArgumentParser(description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter)
    parser.add_argument("folder")
    parser.add_argument("--answer", action="append", default=[], metavar='"HOW [FILES]"')
    parser.add_argument("--port", type=int, default=0)
    arguments = parser.parse_args()

    server = Server(("127.0.0.1", arguments.port), Handler)
    server.folder = os.path.abspath(arguments.folder)
    server.orders = Orders()
    for order in arguments.answer:
        server.orders.add(order)
    end_with_parent()
    obey(server.orders.add)
    say("port", server.server_port)
    server.serve_forever()


if __name__ == "__main__":
    main()
