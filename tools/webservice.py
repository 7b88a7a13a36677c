#!/usr/bin/env python3
"""A small platform web service for the sample game and the tests, on this machine only.

    tools/webservice.py [--settings FILE] [--set NAME:VALUE] [--account NAME:PASSWORD] [--answer HOW] [--port N]
    tools/webservice.py --self-test

It prints "port N", then a line for each request with what became of it, and ends with the program that started it.

    POST /opc/init/env                        the platform's addresses
    POST /opc/announcement/getAnnouncement    the notice
    POST /gameUser/login                      who a login token belongs to: {"state":1,"data":{"uid":...},"msg":""}
    POST /gameUser/getInnerToken              a token for an account's name and password
    POST /trade/order/checkOrder              an internal payment

Signatures are checked. The keys come as lines "NAME:VALUE" from a settings file, which the game can share, or one by
one with --set. One that is not given is empty, but RequestPlatformLoginInfoKey is RequestPlatformUserInfoKey:

    AppId, RequestPlatformUserInfoKey, RequestPlatformLoginInfoKey, NoticeKey, PayKey

So do the answers: tsSta (1), SLB, CDN, NOTICE, SERVERLIST, USER_LOGIN (addresses, by default this service's own) and
Notice (the notice's text).

--answer, or the same word as a line on the input, tells how to answer from then on: normal; silent, that is never;
garbled, half the answer; hollow, a success whose data are a mere text; or a number, that status. A line NAME:VALUE changes
a setting. It prints "done" once a line of the input holds.
"""

import argparse
import base64
import decimal
import hashlib
import http.server
import json

from companion import end_with_parent, obey, say


class Refused(Exception):
    pass


def digest(*parts):
    text = "".join("" if part is None else str(part) for part in parts)
    return hashlib.md5(text.encode("ascii", "replace")).hexdigest()


def money_text(money):
    rounded = decimal.Decimal(money).quantize(decimal.Decimal("0.1"), decimal.ROUND_HALF_UP)
    return format(rounded, ",.1f")


def environment_signature(body, key):
    return digest(body["appId"], body["gameId"], body["gameVersion"], body["branchVersion"], body["zoAppVersion"],
                  body["pid"], key)


def notice_signature(body, key):
    return digest(body["pid"], body["gid"], key)


def login_signature(body, key):
    return digest(body["pid"], body["gid"], body["time"], key)


def payment_signature(body, key):
    return digest(body["time"], key, body["oid"], body["doid"], body["dsid"], body["uid"], money_text(body["money"]),
                  body["coin"])


def check(signature, wanted):
    if signature != wanted:
        raise Refused("wrong signature")


class Service:
    """The answers, each from a request's body."""

    def __init__(self, settings, accounts):
        self.settings = settings
        self.accounts = accounts
        self.answer = "normal"

    def setting(self, name):
        return self.settings.get(name, "")

    def environment(self, body):
        check(body["sign"], environment_signature(body, self.setting("RequestPlatformUserInfoKey")))
        if body["appId"] != self.setting("AppId"):
            raise Refused("unknown application")
        addresses = {name: self.setting(name) for name in ("SLB", "CDN", "NOTICE", "SERVERLIST", "USER_LOGIN")}
        return {"state": 1, "data": {"tsSta": int(self.settings.get("tsSta", 1)), **addresses}, "msg": ""}

    def notice(self, body):
        check(body["sign"], notice_signature(body, self.setting("NoticeKey")))
        return {"code": 1, "content": base64.b64encode(self.setting("Notice").encode()).decode(), "timestamp": 0}

    def login(self, body):
        # One edition signs with a key of its own and sends "uid|gid|pid|server|token" as its token.
        parts = (body["token"] or "").split("|")
        composite = len(parts) == 5
        key = self.setting("RequestPlatformUserInfoKey")
        if composite:
            key = self.setting("RequestPlatformLoginInfoKey") or key
        check(body["key"], login_signature(body, key))
        if not parts[-1]:
            raise Refused("no token")
        return {"state": 1, "data": {"uid": parts[0] if composite else digest(parts[0])[:16]}, "msg": ""}

    def inner_token(self, body):
        name = body["username"]
        if name not in self.accounts or self.accounts[name] != body["password"]:
            raise Refused("wrong password")
        return {"uid": digest(name)[:16], "password": "", "pid": "0", "gid": "0",
                "token": digest("token of ", name), "username": name}

    def payment(self, body):
        check(body["sign"], payment_signature(body, self.setting("PayKey")))
        return {"state": 1, "data": "", "msg": ""}

    ANSWERS = {
        "/opc/init/env": environment,
        "/opc/announcement/getAnnouncement": notice,
        "/gameUser/login": login,
        "/gameUser/getInnerToken": inner_token,
        "/trade/order/checkOrder": payment,
    }

    def __call__(self, path, text):
        """What became of it, and the answer."""
        try:
            body = json.loads(text, parse_float=decimal.Decimal)
            return "accepted", self.ANSWERS[path](self, body)
        except Refused as refusal:
            reason = str(refusal)
        except (ValueError, KeyError, TypeError, ArithmeticError):
            reason = "not understood"
        return "refused: " + reason, {"state": 0, "code": 0, "msg": reason}


class Handler(http.server.BaseHTTPRequestHandler):
    protocol_version = "HTTP/1.1"

    def do_POST(self):
        service, path = self.server.service, self.path.split("?")[0]
        text = self.rfile.read(int(self.headers.get("Content-Length", 0)))
        if path not in service.ANSWERS:
            say("POST", path, "unknown")
            self.reply(404, b"")
            return
        result, answer = service(path, text)
        say("POST", path, result)  # never the body: it holds tokens and passwords
        data = json.dumps(answer).encode()
        if service.answer == "silent":
            self.connection.recv(1)  # until the client gives up
            self.close_connection = True
        elif service.answer == "garbled":
            self.reply(200, data[:len(data) // 2])
        elif service.answer == "hollow":
            self.reply(200, b'{"state": 1, "data": "oops"}')
        else:
            self.reply(200 if service.answer == "normal" else int(service.answer), data)

    def reply(self, status, data):
        self.send_response(status)
        self.send_header("Content-Type", "application/json;charset=UTF-8")
        self.send_header("Content-Length", str(len(data)))
        self.end_headers()
        self.wfile.write(data)

    def log_message(self, *_):
        pass


class Server(http.server.ThreadingHTTPServer):
    def __init__(self, port, service):
        super().__init__(("127.0.0.1", port), Handler)
        self.service = service
        own = "http://127.0.0.1:%d" % self.server_port
        for name, path in (("SLB", ""), ("CDN", ""), ("NOTICE", "/opc/announcement/getAnnouncement"),
                           ("SERVERLIST", "/opc/server/list/v1"), ("USER_LOGIN", "/gameUser/login")):
            service.settings.setdefault(name, own + path)

    def handle_error(self, *_):
        pass  # clients go as they like


def read_settings(lines):
    pairs = (line.strip().split(":", 1) for line in lines)
    return {pair[0].strip(): pair[1].strip() for pair in pairs if len(pair) == 2}


def self_test():
    def same(got, wanted):
        assert got == wanted, "%s, not %s" % (got, wanted)

    environment = {"appId": "app", "gameId": 4102, "gameVersion": 2, "branchVersion": 1, "zoAppVersion": 305,
                   "pid": "5", "gid": "1", "sign": "75612975771b00d7e6168e60f9655a11"}
    same(environment_signature(environment, "key"), environment["sign"])
    same(notice_signature({"pid": "0", "gid": "0"}, "key"), "c11b3fbd6646acf11bb7ce3c224c2ca0")
    same(login_signature({"pid": "5", "gid": "1", "time": 1700000000}, "key"), "9b8f2f98ad7c01ad8860d7347d8075ff")
    same(login_signature({"pid": "197", "gid": "0", "time": 1700000000}, "key"), "34723a9958cce0260db1a8b2b3f81c31")
    payment = {"time": 0, "oid": "", "doid": "", "dsid": "", "uid": "", "money": 0, "coin": 0}
    same(payment_signature(payment, "key"), "376cced9049e82ab6cd2f4e5da64d4a1")
    payment = {"time": 1700000000, "oid": "o1", "doid": "d1", "dsid": "s1", "uid": "u1", "money": 1280, "coin": 60}
    same(payment_signature(payment, "key"), "70972aa496c91b458d7f1f2ed2954d77")
    same([money_text(decimal.Decimal(text)) for text in ("-6", "12.25", "1.234568E+07")],
         ["-6.0", "12.3", "12,345,680.0"])

    service = Service({"AppId": "app", "RequestPlatformUserInfoKey": "key", "Notice": "公告 v1"}, {"n": "p"})
    same(service("/opc/init/env", json.dumps(environment))[0], "accepted")
    same(service("/opc/init/env", json.dumps({**environment, "pid": "6"}))[0], "refused: wrong signature")
    same(service("/opc/init/env", "{")[0], "refused: not understood")
    same(service("/opc/announcement/getAnnouncement",
                 json.dumps({"pid": "0", "gid": "0", "state": 2, "sign": digest("00")}))[1]["content"],
         "5YWs5ZGKIHYx")
    same(service("/gameUser/getInnerToken", '{"username":"n","password":"q"}')[0], "refused: wrong password")
    same(service("/gameUser/getInnerToken", '{"username":"n","password":"p"}')[0], "accepted")
    say("all well")


def main():
    parser = argparse.ArgumentParser(description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter)
    parser.add_argument("--settings", action="append", default=[], metavar="FILE")
    parser.add_argument("--set", action="append", default=[], metavar="NAME:VALUE")
    parser.add_argument("--account", action="append", default=[], metavar="NAME:PASSWORD")
    parser.add_argument("--answer", default="normal")
    parser.add_argument("--port", type=int, default=0)
    parser.add_argument("--self-test", action="store_true")
    arguments = parser.parse_args()
    if arguments.self_test:
        self_test()
        return

    settings = {}
    for name in arguments.settings:
        with open(name, encoding="utf-8-sig", errors="replace") as file:
            settings.update(read_settings(file))
    settings.update(read_settings(arguments.set))
    service = Service(settings, dict(account.split(":", 1) for account in arguments.account))
    server = Server(arguments.port, service)

    def answer(how):
        if how not in ("normal", "silent", "garbled", "hollow"):
            int(how)
        service.answer = how

    answer(arguments.answer)
    end_with_parent()
    obey(lambda line: settings.update(read_settings([line])) if ":" in line else answer(line))
    say("port", server.server_port)
    server.serve_forever()


if __name__ == "__main__":
    main()
