"""A web server that answers as the address asks, and wrongly on request.

    python3 httpserver.py [--certificate FILE [--host NAME]]

Prints "port N", then each request as a line of JSON: method, path, headers, body. With --certificate it speaks TLS and
first writes a fresh certificate, for 127.0.0.1 or the host named, into FILE.

The query of an address tells the answer:
  status=404          body=TEXT or size=N     header=Name:Value (any number)     gzip=1 | cut
  framing=length | none | chunked             cut=N: closes after N bytes of the body
  pause=MS: before each 1000 bytes            silent=head | body: sends nothing more
  wrong=1: bytes that are no answer           echo=1: the request's body     ring=1: redirects to itself
  endless=1: a body without an end
"""

import argparse
import gzip
import http.server
import json
import os
import ssl
import subprocess
import sys
import time
import urllib.parse

sys.path.append(os.path.join(os.path.dirname(__file__), "..", "..", "tools"))
from companion import say  # noqa: E402


class Handler(http.server.BaseHTTPRequestHandler):
    protocol_version = "HTTP/1.1"

    def do_GET(self):
        body = self.rfile.read(int(self.headers.get("Content-Length", 0)))
        say(json.dumps({"method": self.command, "path": self.path, "headers": dict(self.headers),
                        "body": body.decode(errors="replace")}))
        self.close_connection = True
        self.answer(urllib.parse.parse_qs(urllib.parse.urlsplit(self.path).query), body)

    do_POST = do_GET

    def answer(self, query, request_body):
        def option(name, default=""):
            return query.get(name, [default])[0]

        if option("wrong"):
            self.wfile.write(bytes(range(256)))
            return
        if option("silent") == "head":
            self.wait_for_close()
            return
        body = request_body if option("echo") else option("body").encode()
        if option("size"):
            size = int(option("size"))
            body = (bytes(range(251)) * (size // 251 + 1))[:size]
        if option("gzip"):
            body = gzip.compress(body)
        if option("gzip") == "cut":
            body = body[: len(body) // 2]

        framing = option("framing", "length")
        self.send_response(int(option("status", "200")))
        for header in query.get("header", []):
            self.send_header(*header.split(":", 1))
        if option("ring"):
            self.send_header("Location", self.path)
        if option("gzip"):
            self.send_header("Content-Encoding", "gzip")
        if framing == "length":
            self.send_header("Content-Length", str(len(body)))
        elif framing == "chunked":
            self.send_header("Transfer-Encoding", "chunked")
        self.send_header("Connection", "close")
        self.end_headers()
        if option("silent") == "body":
            self.wait_for_close()
            return

        cut = int(option("cut", "-1"))
        self.send_body(body if cut < 0 else body[:cut], framing == "chunked", int(option("pause", "0")) / 1000)
        while option("endless"):
            self.wfile.write(bytes(1 << 16))
        if framing == "chunked" and cut < 0:
            self.wfile.write(b"0\r\n\r\n")

    def send_body(self, body, chunked, pause):
        piece = 1000 if pause or chunked else 1 << 20
        for start in range(0, len(body), piece):
            time.sleep(pause)
            part = body[start:start + piece]
            self.wfile.write(b"%x\r\n%s\r\n" % (len(part), part) if chunked else part)

    def wait_for_close(self):
        self.wfile.flush()
        self.connection.recv(1)

    def log_message(self, *_):
        pass


class Server(http.server.ThreadingHTTPServer):
    def handle_error(self, *_):
        pass  # clients go as they like


def make_certificate(path, host):
    subprocess.run(["openssl", "req", "-x509", "-newkey", "ec", "-pkeyopt", "ec_paramgen_curve:prime256v1", "-nodes",
                    "-days", "2", "-subj", "/CN=test", "-addext",
                    "subjectAltName=" + ("DNS:" + host if host else "IP:127.0.0.1"), "-keyout", path + ".key",
                    "-out", path], check=True, stderr=subprocess.DEVNULL)


def main():
    parser = argparse.ArgumentParser()
    parser.add_argument("--certificate")
    parser.add_argument("--host")
    arguments = parser.parse_args()
    server = Server(("127.0.0.1", 0), Handler)
    if arguments.certificate:
        make_certificate(arguments.certificate, arguments.host)
        context = ssl.SSLContext(ssl.PROTOCOL_TLS_SERVER)
        context.load_cert_chain(arguments.certificate, arguments.certificate + ".key")
        server.socket = context.wrap_socket(server.socket, server_side=True, do_handshake_on_connect=False)
    say("port", server.server_port)
    server.serve_forever()


main()
