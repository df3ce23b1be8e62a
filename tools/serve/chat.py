"""What the members of a team tell each other: texts, milestones, requests for help, gifts, and their answers.

A message goes to those who have read the chat before: earlier, they would take it for all that they have missed.
"""
import json

import cards, nest, serve
from players import number, own_team, part, team_of, words
from serve import do, message, now, refuse, row, rows, table, tell

HOUR, DAY = 3600, 86400
LIVES, CARD, ACTIVITY = 1, 4, 5  # what one can ask for
OPEN_FOR = {LIVES: 4 * HOUR, CARD: DAY, ACTIVITY: DAY}
SEASON_GIFTS = 1, 14             # of those who have the season pass
GIFTS = *SEASON_GIFTS, 11, 12, 13
LONGEST_SEASON = 35              # days
AT_ONCE = 100                    # messages in an answer; the game keeps no more

# until: open for answers. An answer is a help, a like or a claim. taken: the asker has got what it brought.
table("chat", "id integer primary key autoincrement, clan_id text, uid text, time int, kind text, until int, "
      "more text", "clan_id", "uid")
table("answers", "id integer primary key autoincrement, message int, uid text, time int, taken int default 0, "
      "unique(message, uid)", "uid")


# --- what is there

def id_of(each): return ("help-" if each["kind"] == "help" else "") + str(each["id"])


def find(uid, given, kind):
    """The message of his team that has this id, if there is one."""
    digits = given.removeprefix("help-")
    if not digits.isdecimal() or len(digits) > 15: return None
    return row("select * from chat where id=? and clan_id=? and kind=?", int(digits), team_of(uid), kind)


def answers(each):
    return [found["uid"] for found in rows("select uid from answers where message=? order by id", each["id"])]


def wire(each, reader):
    given, sender = answers(each), row("select name from players where uid=?", each["uid"])
    it = {"message_id": id_of(each), "message_type": each["kind"], "time": each["time"], "user_id": each["uid"],
          "user_name": sender["name"], **json.loads(each["more"])}
    match each["kind"]:
        case "help": it |= {"request_id": id_of(each), "user_id_helped": given, "num": len(given)}
        case "rich_message": it["reaction_summary"] = [{"reaction_type": "like", "count": len(given)}]
        case "share": it |= {"share_id": id_of(each), "share_deadline": each["until"], "num": len(given)}
    if each["kind"] == "share" and each["uid"] == reader: it["message_type"] = "self_share"
    return it


def open_ones(team):
    return rows("select * from chat where clan_id=? and until>? order by id desc limit ?", team, now(), AT_ONCE)


def told(team, messages, reader):
    """With all open requests and gifts, always: so a game learns who has answered, and which are over."""
    found = {each["id"]: each for each in [*messages, *open_ones(team)]}
    return {"clan_id": team, "message_list": [wire(found[id], reader) for id in sorted(found)[-AT_ONCE:]]}


def activity(team):
    return row("select count(*) n from chat where clan_id=? and time>?", team, now() - 7 * DAY)["n"]


# --- what is done

def spread(id):
    """To all members, as it is now."""
    each = row("select * from chat where id=?", id)
    for member in rows("select uid from members where clan_id=?", each["clan_id"]):
        if getattr(serve.online.get(member["uid"]), "reads", None) == each["clan_id"]:
            tell(member["uid"], 10018, told(each["clan_id"], [each], member["uid"]))


def post(team, uid, kind, until=0, **more):
    spread(do("insert into chat(clan_id, uid, time, kind, until, more) values(?,?,?,?,?,?)", team, uid, now(),
              kind, until, json.dumps(more)).lastrowid)


def join(each, uid):
    """The id of the group that the two are in, when he has asked for a partner."""
    asked = json.loads(each["more"])
    if asked.get("request_type") != ACTIVITY: return ""
    return nest.join(asked["activity_info"]["round"], each["uid"], uid)


def answer(each, uid):
    """Helps, claims or likes, once from each."""
    if uid in answers(each): return
    join(each, uid)
    do("insert into answers(message, uid, time) values(?,?,?)", each["id"], uid, now())
    if each["kind"] == "help":
        if len(answers(each)) >= json.loads(each["more"])["max_num"]:
            do("update chat set until=0 where id=?", each["id"])
        asked = json.loads(each["more"])
        if asked["request_type"] == CARD:
            cards.give(id_of(each), each["uid"], uid, asked["request_info"]["card_info"]["id"])
        tell(each["uid"], 10021, lives(each["uid"]))
    spread(each["id"])


def request(team, uid, kind, **more):
    """One of a kind at a time, and in a new round of an event one for that. The time of the one that stands in its way."""
    def what(asked):
        return kind != LIVES and (asked["request_info"]["card_info"]["round"], asked["activity_info"])
    for each in rows("select * from chat where uid=? and kind='help' and time>?", uid, now() - OPEN_FOR[kind]):
        earlier = json.loads(each["more"])
        if earlier["request_type"] == kind and what(earlier) == what(more): return each["time"]
    has_pass = row("select 1 from players where uid=? and vip_until>?", uid, now())
    post(team, uid, "help", now() + OPEN_FOR[kind], request_type=kind,
         max_num=1 if kind != LIVES else 8 if has_pass else 5, **more)
    return 0


def forget_requests(uid):
    """He has left: nobody can answer them any more, and he may ask his next team at once. What came is still his."""
    do("delete from chat where uid=? and kind='help' and id not in (select message from answers)", uid)
    do("update chat set clan_id='' where uid=? and kind='help'", uid)


def give(team, uid, kind, until):
    """Of each kind, one at a time, in whatever team: reported again, it is the same. A season's pass needs no team."""
    if kind in SEASON_GIFTS: do("update players set vip_until=max(vip_until, ?) where uid=?", until, uid)
    if not team or row("select 1 from chat where uid=? and kind='share' and until>? and json_extract(more, '$.share_type')=?",
           uid, now(), kind): return
    post(team, uid, "share", until, share_type=kind)


def tell_milestone(team, uid, text, what, **reached):
    """Again within a day, it is the same: the game hasn't heard the answer."""
    more = {"content": text, "payload": {"name": "clan.milestone." + what, "interaction": {"enabled": True},
                                         "params": reached}}
    if not row("select 1 from chat where clan_id=? and uid=? and time>? and more=?", team, uid, now() - DAY,
               json.dumps(more)):
        post(team, uid, "rich_message", **more)


# --- the questions

@message(10018)
async def read(who, body):
    """What is newer than the last that he has."""
    team, last = team_of(who.uid), words(body, "max_message_id")
    who.reads = team
    newer = rows("select * from chat where clan_id=? and id>? and kind not in ('help', 'share') "
                 "order by id desc limit ?", team, int(last) if last.isdecimal() else 0,
                 AT_ONCE - len(open_ones(team)))
    return told(team, newer, who.uid)


@message(10017)
async def say(who, body):
    """A text, or something with a payload: {"name": "clan.milestone..."} and others."""
    team, payload, text = team_of(who.uid), part(body, "payload"), words(body, "message", 100)
    if len(json.dumps(payload)) > 1000 or not payload and not text: refuse(400, "too much to tell, or nothing")
    kind = words(payload, "name", 100)
    if kind.startswith("clan.milestone."):
        tell_milestone(team, who.uid, text, kind.removeprefix("clan.milestone."), **part(payload, "params"))
    elif payload: post(team, who.uid, "rich_message", content=text, payload=payload)
    else: post(team, who.uid, "clan_msg", content=text)
    return {"status": 0}


@message(10019)
async def ask(who, body):
    """status 1: not yet again, as he has asked at request_time."""
    team, kind = team_of(who.uid), number(body, "request_type")
    if kind not in OPEN_FOR: refuse(400, "nothing to ask for")
    card, event = part(part(body, "request_info"), "card_info"), part(body, "activity_info")
    asked = {
        "content": words(body, "content", 100),
        "request_info": {"card_info": {key: number(card, key) for key in ("set", "id", "type", "round")}},
        "activity_info": {"activity_name": words(event, "activity_name"), "round": number(event, "round"),
                          "boss_id": number(event, "boss_id")}}
    earlier = request(team, who.uid, kind, **asked)
    return {"status": 1 if earlier else 0, "request_type": kind, "request_time": earlier}


@message(10020)
async def help(who, body):
    """Asked twice, it is done once. 10025: the request is gone; 10026: somebody was faster."""
    given = words(body, "request_id")
    each = find(who.uid, given, "help")
    if not each or each["uid"] == who.uid: refuse(10025, "the request is gone", request_id=given, status=2)
    asked, helpers = json.loads(each["more"]), answers(each)
    if who.uid not in helpers and each["until"] <= now():
        if asked["request_type"] == CARD and helpers: refuse(10026, "somebody was faster", request_id=given, status=0)
        refuse(10025, "the request is gone", request_id=given, status=2)
    answer(each, who.uid)
    return {"status": 0, "request_id": given, "request_info": asked.get("request_info", {}),
            "group_id": join(each, who.uid)}


def lives(uid):
    """What others gave and he hasn't taken yet."""
    found = rows("select answers.*, chat.id asked, coalesce(name, '') name from answers join chat on chat.id=message "
                 "left join players on players.uid=answers.uid where chat.uid=? and kind='help' and not taken and "
                 "json_extract(more, '$.request_type')=? order by answers.id limit 50", uid, LIVES)
    return {"reply_list": [
        {"reply_id": str(each["id"]), "request_id": f"help-{each['asked']}", "request_type": LIVES, "content": "",
         "user_id": each["uid"], "user_name": each["name"], "time": each["time"]} for each in found]}


@message(10021)
async def received(who, body): return lives(who.uid)


@message(10022)
async def taken(who, body):
    do("update answers set taken=1 where id=? and message in (select id from chat where uid=?)",
       number(body, "reply_id"), who.uid)
    return {"status": 0}


@message(10157)
async def take_back(who, body):
    each = find(who.uid, words(body, "request_id"), "help")
    if each and each["uid"] == who.uid: do("update chat set clan_id='' where id=?", each["id"])
    return {"request_id": words(body, "request_id")}


@message(10041)
async def share(who, body):
    """status 1: nothing to share, or nobody to share it with. A season's pass counts all the same, and lasts as long as the
    season, which is never long."""
    team, kind, until = own_team(who.uid), number(body, "purchase_type"), now() + DAY
    if kind in SEASON_GIFTS:
        until = min(max(until, number(body, "end_date", most=10**11)), now() + LONGEST_SEASON * DAY)
    if kind in GIFTS: give(team, who.uid, kind, until)
    return {"status": 0 if team and kind in GIFTS else 1, "user_id": who.uid}


@message(10040)
async def claim(who, body):
    """Claimed before: done."""
    given = words(body, "share_id")
    each = find(who.uid, given, "share")
    if not each or each["uid"] == who.uid or each["until"] <= now() and who.uid not in answers(each):
        refuse(10025, "the gift is gone")
    answer(each, who.uid)
    return {"share_id": given}


@message(10153)
async def like(who, body):
    answer(find(who.uid, words(body, "message_id"), "rich_message") or refuse(404, "no such message"), who.uid)
    return {}


@message(10154)
async def reactions(who, body):
    def reaction(each):
        given = answers(each)
        return {"reaction_type": "claim" if each["kind"] == "share" else "like", "count": len(given), "user_ids": given}
    found = rows("select * from chat where clan_id=? and kind in ('share', 'rich_message') order by id desc limit ?",
                 team_of(who.uid), AT_ONCE)
    return {"reaction_info": [{"message_id": id_of(each), "reaction_detail": [reaction(each)]} for each in found]}
