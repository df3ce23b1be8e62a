#!/usr/bin/python3
"""Answers for every back end that the game talks to, on one port, from one database file.

    ./serve                          prints the line that starts a game with it
    ./serve --data FILE --port N     the players stay in FILE; without it they go with the process
    ./serve --alone                  nobody is simulated (people.py)
    ./serve --packages FOLDER        also hands out content; tools/pack --served FOLDER writes it, and FOLDER/game.pack,
                                     the game that fetches it: ./play --pack FOLDER/game.pack --server ADDRESS

Features add their answers in files of their own beside this one, which are found by themselves:

    table("teams", "id integer primary key, name text, badge int")
    @message(10007)                      # over the socket; @post("/game/rank/user") for a request
    async def team_info(who, body):
        return row("select * from teams where id=?", body["clan_id"]) or refuse(10014, "no such team")

    tell(uid, 10018, {...})              # to a player who is connected, unasked; it follows the answer

What a function changes is kept as a whole, or not at all when it refuses. Nothing goes on by a timer: what happens
by itself is worked out when a player asks, or shows by a heartbeat that he is still there (@always).

Tests order what goes wrong next: POST /control {"rule": {"on": "10007", "do": "silent", "times": 2}}
  silent  no answer          cut    the connection ends before         lost  it ends after the work was done
  fail    an error           twice  the work is done two times         wait  seconds until the work is done
  answer  this text instead of the true one
"late": seconds from the work to its answer.
"on" may be a pattern: "/qn/*", and "each": true lets it happen so often to each question; "status" is that of an error.
{"forget": true} ends all rules, {"time": 1798761600} sets the clock, {"people": true} brings the simulated players,
{"drop": [uid]} ends connections, {"sql": "..."} asks the tables, where now() is that clock. The answer tells what the server
was asked since it last forgot, and who is connected. An order is sent as application/json: curl --json.

Whoever writes a server for players has to know:
- Answers over the socket carry no number of their question. What is told unasked under 10018, 10021, 10054, 10081, 10083
  or 10124 may be taken for the answer to an open one, so it has the same form.
- A proof of a sign-in elsewhere has to be checked with that service. Here only its date is looked at; that of the games
  service has to name the player, and holds once.
- The time in a signature is the phone's own: a server that refuses old ones shuts out whoever has a wrong date.
- After "account.invalid_session" the game signs in again. A deleted account is known for good, and is 20007 for /game/ and
  the socket: else his other phone brings all of it back.
- A gift for an outage can be claimed again for a month, as the answer may have been lost.
- What was sent twice counts once: cards by gift_id, lives, likes and claims by player, reports by the highest number, letters
  by their words.
"""
import argparse, asyncio, collections, contextlib, fnmatch, gzip, hashlib, hmac, importlib, json, pathlib, socket
import sqlite3, sys, time, traceback

from aiohttp import WSMsgType, web

MAGIC = 0x5A17                       # opens every connection of the socket; the game has the same in its settings
KEYS = {"here": b"open-secret", "other": b"other-secret"}  # of an app: its id, which is the key's too, and the secret
LOGIN = 1000                         # the first message of a connection
CALLS, MESSAGES, TABLES, VIEWS, FUNCTIONS, ALWAYS = [], {}, {}, {}, {}, []
rules, online = [], {}               # what goes wrong next; who is connected
seen = collections.deque(maxlen=1000)  # what was asked: {"on": path or code, "body": text}
unsent = []                          # what players are told unasked, until the answer at hand is out
clock = 0                            # seconds that the server is ahead
moment = None                        # while something is done that was due earlier
people = True                        # whether there are simulated players
experiments = ""                     # the file that names them (experiments.py)
db = None


class Refused(Exception):
    def __init__(self, kind, status=400, data=None, why=""):
        self.kind, self.status, self.data, self.why = kind, status, data or {}, why


def table(name, columns, *sought): TABLES[name] = columns, sought  # by which columns it is searched
def view(name, select): VIEWS[name] = select
def function(name, f): FUNCTIONS[name] = f  # that the views ask; it has the same answer for all rows
def call(verb, path, raw=False):     # raw: not signed, gets the bytes as they came and answers with a text
    return lambda f: CALLS.append((verb, path, f, raw)) or f
def post(path): return call("POST", path)
def message(code): return lambda f: MESSAGES.__setitem__(code, f) or f
def always(f): return ALWAYS.append(f) or f  # f(uid), before each question of a player and at his heartbeats
def refuse(code, why="", **data): raise Refused(code, data=data, why=why)
def now(): return moment or int(time.time()) + clock
function("now", now)
def do(sql, *values): return db.execute(sql, values)
def rows(sql, *values): return [dict(r) for r in do(sql, *values)]
def row(sql, *values): return next(iter(rows(sql, *values)), None)


def say(text):
    """To whoever looks on; tests don't."""
    with contextlib.suppress(OSError): print(text, flush=True)


def tell(uid, code, data):
    """A message that nobody asked for; lost when the player isn't there. Of what was before he came, he asks himself."""
    if uid in online and now() >= online[uid].since: unsent.append((uid, code, data))


async def deliver():
    while unsent:
        uid, code, data = unsent.pop(0)
        if uid in online:
            with contextlib.suppress(ConnectionError): await online[uid].send(code, {"code": 0, "data": data})


@contextlib.contextmanager
def whole():
    """All that is changed in it, or nothing. No function waits for anything, so none comes between."""
    told_before = len(unsent)
    do("begin")
    try:
        yield
    except BaseException:
        do("rollback")
        del unsent[told_before:]
        raise
    do("commit")


async def rule_for(name, body):
    seen.append({"on": name, "body": body})
    for rule in rules:
        happened = rule.setdefault("happened", collections.Counter())
        which = name if rule.get("each") else ""
        if fnmatch.fnmatchcase(name, rule["on"]) and happened[which] < rule.get("times", 1):
            happened[which] += 1
            await asyncio.sleep(rule.get("wait", 0))
            return rule
    return {}


# --- requests

async def control(request):
    global clock, people
    if request.content_type != "application/json":  # any web page may post a text here, but nothing else
        return web.Response(status=415)
    order = await request.json()
    people = order.get("people", people)
    if "time" in order: clock = order["time"] - int(time.time())
    if "rule" in order: rules.append(order["rule"])
    for uid in order.get("drop", []):
        if uid in online: await online[uid].link.close()
    if order.get("forget"): seen.clear(), rules.clear()
    found = rows(order["sql"]) if "sql" in order else []
    return web.json_response({"seen": list(seen), "online": list(online), "rows": found})


def app_of(request, body):
    """The one whose key has signed it."""
    given, when, key = (request.headers.get("X-Quenmark-Sign", "") + ",,").split(",")[:3]
    true = hmac.new(KEYS.get(key, b""), key.encode() + when.encode() + body, hashlib.sha256).hexdigest()
    if key not in KEYS or not hmac.compare_digest(given, true):
        raise Refused("account.bad_signature", 403)
    return key


def player(request):
    """Whose session it is."""
    found = row("select uid, uid in deleted is_deleted from sessions where token=?",
                request.headers.get("X-Quenmark-Session-Token", ""))
    if found and found["is_deleted"] and request.path.startswith("/game/"): refuse(20007, "the account was deleted")
    if not found or found["is_deleted"]: raise Refused("account.invalid_session", 401)
    return found["uid"]


def cut(request):
    if request.transport: request.transport.abort()  # unless the game has done so
    return web.Response()


def answering(f, raw):
    async def run(request):
        body = await request.read()
        rule = await rule_for(request.path, body.decode(errors="replace"))
        what = rule.get("do")
        if what == "silent": await asyncio.sleep(3600)
        if what == "cut": return cut(request)
        if what == "fail":
            return web.json_response({"error": {"error_type": "server", "message": "no"}}, status=rule.get("status", 500))
        is_game = request.path.startswith(("/game/", "/api/"))
        try:
            if not raw:
                request["app"] = app_of(request, body)
                body = json.loads(body or b"{}")
                if is_game:  # who asks is no matter of what he says
                    body = {**body, "user_id": player(request)}
                    look_around(body["user_id"])
            for _ in range(2 if what == "twice" else 1):
                with whole(): answer = await f(request, body)
            await deliver()
        except Refused as e:
            if is_game: return web.json_response({"code": e.kind})
            return web.json_response({"error": {"error_type": e.kind, "message": str(e.kind)}}, status=e.status)
        await asyncio.sleep(rule.get("late", 0))
        if what == "lost": return cut(request)
        if not raw: answer = json.dumps({"code": 0, "data": answer} if is_game else answer)
        return web.Response(text=rule.get("answer", answer), content_type="text/plain" if raw else "application/json")
    return run


def handing_out(folder):
    """The files of a folder that tools/pack --served has written."""
    async def run(request):
        name = request.match_info["name"]
        rule = await rule_for(request.path, "")
        what, file = rule.get("do"), pathlib.Path(folder, pathlib.Path(name).name)
        if what == "silent": await asyncio.sleep(3600)
        if what == "cut": return cut(request)
        if "answer" in rule: return web.Response(text=rule["answer"])
        if what == "fail" or not file.is_file(): return web.Response(status=404)
        return web.FileResponse(file)
    return run


# --- messages

def number(n):
    return bytes([n]) if n < 240 else b"\xf0" + n.to_bytes(2, "little") if n < 65536 else b"\xf1" + n.to_bytes(4, "little")


def text(s):
    b = s.encode()
    if len(b) < 256: return b"\xfa" + bytes([len(b)]) + b
    if len(b) < 60000: return b"\xfb" + len(b).to_bytes(2, "little") + b
    packed = len(b).to_bytes(4, "little") + gzip.compress(b)
    return b"\xfd" + len(packed).to_bytes(2, "little") + packed


def read(b, i):
    kind, wide = b[i], {240: 2, 241: 4, 250: 1, 251: 2}.get(b[i], 0)
    value = int.from_bytes(b[i + 1:i + 1 + wide], "little") if wide else kind
    i += 1 + wide
    return (b[i:i + value].decode(errors="replace"), i + value) if kind >= 250 else (value, i)


class Player:
    def __init__(self, link): self.link, self.uid, self.sent, self.got, self.since = link, None, 0, 0, now()

    async def send(self, code, answer, error=0):
        self.sent = (self.sent + 1) % 256
        payload = number(code) + number(error) + text(answer if isinstance(answer, str) else json.dumps(answer))
        await self.link.send_bytes(bytes([1, self.sent]) + len(payload).to_bytes(2, "little") + payload + b"\0\0")


async def talk(request):
    link = web.WebSocketResponse()
    try: await link.prepare(request)
    except ConnectionResetError: return link         # he has gone already
    who, hello = Player(link), await link.receive()
    if hello.type != WSMsgType.BINARY or len(hello.data) != 4: return link
    if int.from_bytes(hello.data[:2], "little") ^ int.from_bytes(hello.data[2:], "little") != MAGIC: return link
    await link.send_bytes(hello.data)
    try:
        async for frame in link:
            if frame.type != WSMsgType.BINARY or not await hear(who, frame.data): break
    except ConnectionResetError: pass                # he has gone meanwhile
    finally:
        if online.get(who.uid) is who: del online[who.uid]
    return link


async def hear(who, b):
    """False: the connection ends."""
    if b[:1] == b"\0":                               # a heartbeat
        if who.uid:
            online.setdefault(who.uid, who)          # his other phone has left, which took his place
            look_around(who.uid)
        await deliver()
        return True
    who.got, end = (who.got + 1) % 256, 4 + int.from_bytes(b[2:4], "little")
    if not 4 < end <= len(b) or b[1] != who.got: return False
    code, i = read(b, 4)
    body = read(b, i)[0] if i < end else "{}"
    rule = await rule_for(str(code), body)
    what = rule.get("do")
    if what in ("silent", "cut"): return what == "silent"
    for _ in range(2 if what == "twice" else 1):
        answer, error = await answer_to(who, code, body, rule)
        if what != "lost": await who.send(code, answer, error)
    await deliver()
    return what != "lost"


async def answer_to(who, code, body, rule):
    try:
        if rule.get("do") == "fail": refuse(500)
        if code not in MESSAGES or not (who.uid or code == LOGIN): refuse(404)
        if "answer" in rule: return rule["answer"], 0
        if who.uid: look_around(who.uid)
        with contextlib.suppress(ValueError): body = json.loads(body)
        if not isinstance(body, dict): refuse(400, "not an object")
        with whole(): return {"code": 0, "data": await MESSAGES[code](who, body)}, 0
    except Refused as e:
        answer, kind = {"code": e.kind, "message": e.why, "data": e.data}, e.kind
    except Exception:
        on_fault()
        answer, kind = {"code": 500, "message": "server", "data": {}}, 500
    return answer, 0 if code == LOGIN else kind      # only the login reads its refusal out of the answer


def look_around(uid):
    for f in ALWAYS:
        try:
            with whole(): f(uid)
        except Exception:
            on_fault()  # the question is answered all the same


def on_fault(): traceback.print_exc()


def begin(file=":memory:"):
    global db
    db = sqlite3.connect(file, isolation_level=None)
    db.row_factory = sqlite3.Row
    for each in sorted(pathlib.Path(__file__).parent.glob("*.py")):
        if each.stem != "serve": importlib.import_module(each.stem)
    for name, f in FUNCTIONS.items(): db.create_function(name, 0, f, deterministic=True)
    for name in VIEWS: do(f"drop view if exists {name}")  # of an earlier version
    for name, (columns, sought) in TABLES.items():
        with whole(): make_table(name, columns)
        for each in sought: do(f"create index if not exists {name}_{each} on {name}({each})")
    for name, select in VIEWS.items(): do(f"create view {name} as {select}")


def make_table(name, columns):
    """One of an earlier version keeps its rows."""
    known = row("select sql from sqlite_master where name=?", name)
    if known and known["sql"] == f"CREATE TABLE {name}({columns})": return
    if known: do(f"alter table {name} rename to earlier")
    do(f"create table {name}({columns})")
    if not known: return
    earlier, new = ([each["name"] for each in rows(f"pragma table_info({each})")] for each in ("earlier", name))
    kept = ", ".join(each for each in new if each in earlier)
    do(f"insert or ignore into {name}({kept}) select {kept} from earlier")
    do("drop table earlier")


def answers():
    app = web.Application(client_max_size=1 << 24)
    app.router.add_post("/control", control)
    app.router.add_get("/socket", talk)
    for verb, path, f, raw in CALLS: app.router.add_route(verb, path, answering(f, raw))
    return app


def main():
    global people, experiments
    options = argparse.ArgumentParser(description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter)
    options.add_argument("--port", type=int, default=7070, help="0: any that is free")
    options.add_argument("--data", default=":memory:")
    options.add_argument("--alone", action="store_true", help="nobody is simulated")
    options.add_argument("--experiments", default=str(pathlib.Path(__file__).with_name("experiments.json")), help="their file")
    options.add_argument("--packages", help="folder of content that can be fetched")
    options = options.parse_args()
    people, experiments = not options.alone, options.experiments
    begin(options.data)
    app = answers()
    if options.packages: app.router.add_get("/{name:levelconfig-plumvex-[^/]+}", handing_out(options.packages))
    app.router.add_static("/help/pictures", pathlib.Path(__file__).with_name("helpdesk") / "pictures")
    place = socket.create_server(("127.0.0.1", options.port))
    line = f"./play --server http://127.0.0.1:{place.getsockname()[1]} --device one"
    web.run_app(app, sock=place, access_log=None, shutdown_timeout=1, print=lambda *_: print(line, flush=True))


if __name__ == "__main__":
    sys.modules["serve"] = sys.modules["__main__"]
    main()
