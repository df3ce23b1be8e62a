"""Experiments: which values each player's game has, and what came of it.

experiments.json beside this file names them: a topic (the PosterName of a poster), its cases, the share of a hundred
players who are in each, and the values that these get. It may change while the server runs: players have it with their
next question, which is their next session or won level. Who is in a case stays there as long as the case does.

With `./serve --data FILE` the file tells afterwards how the groups differ:

    sqlite3 FILE "select * from compared where topic='poster-978m2cge2'"    of each event: how often, and how much, by player
"""
import hashlib, hmac, json, pathlib, re, urllib.parse

import serve
from reports import read
from serve import call, do, now, rows, say, table, view

KEY = b"open-secret-for-experiments-here"  # the game has the same in its settings
SOURCE = pathlib.Path(__file__).parents[2] / "src/experiments/Words.h"
WORDS = dict(re.findall(r'Word (\w+) = "(\w+)"', SOURCE.read_text().split("namespace experiments::wire")[1]))
W = type("Words", (), WORDS)

table("cases", "topic text primary key, cases text")  # as the file has them; tests write here
table("groups", "device text, topic text, name text, since int, primary key(device, topic)")
table("app_events", "id text primary key, name text, value real, device text, name_of_case text, session text, made int, "
      "reason text", "device")

view("compared", """select g.topic, g.name, e.name event, count(*) * 1.0 / p.players times, sum(e.value) / p.players value,
  p.players from groups g join app_events e on e.device=g.device and e.made >= g.since * 1000
  join (select topic, name, count(*) players from groups group by topic, name) p on p.topic=g.topic and p.name=g.name
  group by g.topic, g.name, e.name order by g.topic, e.name, g.name""")


def running():
    own = {each["topic"]: json.loads(each["cases"]) for each in rows("select * from cases")}
    return {**(json.loads(pathlib.Path(serve.experiments).read_text()) if serve.experiments else {}), **own}


def choose(topic, cases, device, held=None):
    """The player's case. Where it begins and ends among all players goes by the name alone."""
    if held in cases: return held
    place = int(hashlib.sha256(f"{topic} {device}".encode()).hexdigest()[:8], 16) % 10000 / 100
    for name, case in cases.items():
        place -= case["share"]
        if place < 0: return name
    return None


def variations(values):
    kind = lambda value: "boolean" if isinstance(value, bool) else "string" if isinstance(value, str) else "double"
    return [{W.Name: name, W.Type: kind(value), W.Value: value} for name, value in values.items()]


def told(topic, name, values):
    mark = hashlib.sha256(json.dumps([name, values]).encode()).hexdigest()[:12]
    return {W.Info: {W.TopicId: topic, W.CaseId: name, W.ConfigId: mark, W.Hash: mark}, W.Variations: variations(values)}


def message(body):
    """What a signed form holds."""
    form = dict(urllib.parse.parse_qsl(body.decode()))
    true = hmac.new(KEY, form[W.Payload].encode(), hashlib.sha256).hexdigest()
    return json.loads(form[W.Payload]) if hmac.compare_digest(form[W.Signature], true) else None


def answer(data): return json.dumps({"meta": {"code": 200}, "data": data})
def refused(why): return json.dumps({"meta": {"code": 403, "error_message": why}})


@call("POST", "/v7/brenlo/remote/dispose", raw=True)
async def config(request, body):
    question = message(body)
    if not question: return refused("bad signature")
    content = question[W.Content]
    device, asked = content[W.User]["device"]["deviceId"], content.get(W.Topics, {})
    held = {each[W.Name]: each[W.Value] for each in asked.get(W.Cases, [])}
    mine, topics, all_cases = asked.get(W.Configs, {}), [], running()
    for topic in asked.get(W.Wanted, {}).get(W.Ids, []):
        cases = all_cases.get(topic, {})
        name = choose(topic, cases, device, held.get(topic))
        if name:
            topics.append(told(topic, name, cases[name]["values"]))
            do("insert into groups values(?,?,?,?) on conflict do update set name=excluded.name, since=excluded.since "
               "where name<>excluded.name", device, topic, name, now())
        elif topic in mine: topics.append(told(topic, "", {}))  # it is over: what came with the game holds again
    return answer({W.Topics: topics, W.Info: {W.Record: {W.User: {"vxUid": device, "deviceId": device},
                                                         W.ServerTime: now() * 1000}}})


def keep(sent):
    basic = sent[W.Basic]
    for each in sent[W.Events]:
        detail, identity = each[W.Detail], each[W.Identity]
        do("insert or ignore into app_events values(?,?,?,?,?,?,?,?)", identity[W.EventId], identity[W.EventName],
           detail.get(W.Value), basic[W.User]["deviceId"], next(iter(detail.get(W.Data, {}).get(W.Cases, [])), None),
           each[W.Time].get(W.Session), each[W.Time][W.Moment], basic[W.Request][W.Reason])
    say("experiments: " + ", ".join(each[W.Identity][W.EventName] for each in sent[W.Events]))


@call("POST", "/v7/brenlo/remote/marks", raw=True)
async def marks(request, body):
    sent = message(body)
    if not sent: return refused("bad signature")
    keep(sent)
    return answer({})


@call("POST", "/kafka/msgs", raw=True)
async def messages(request, body):
    for sent in read(body): keep(sent)
    return ""
