"""Friends: it takes two to become some, and one to end it.

Refusals that the game knows: 20008 nobody has this id, 10203 he was asked already, 10207 it had ended before.
Simulated players take some minutes to accept, and now and then one of them asks.
"""
import serve
from players import chance, is_robot, look, number, own_team, words
from serve import always, do, message, now, refuse, row, rows, table, tell

MOST = 100
LIKE_YOU, COMMON_FRIENDS, TEAM_MATE = 0, 1, 2  # why somebody is proposed, or asks
MINUTE, DAY = 60, 86400

table("friends", "uid text, friend text, primary key(uid, friend)")
table("friend_requests", "uid text, friend text, time int, is_open int default 1, primary key(uid, friend)",
      "friend")


def friends(uid): return [each["friend"] for each in rows("select friend from friends where uid=?", uid)]


def is_asked(uid, other):
    return bool(row("select 1 from friend_requests where uid=? and friend=? and is_open", uid, other))


def befriend(one, other):
    for pair in ((one, other), (other, one)):
        do("insert or ignore into friends values(?,?)", *pair)
        do("update friend_requests set is_open=0 where uid=? and friend=?", *pair)
    for each in (one, other): tell(each, 10083, friend_list(each))


def forget(uid):
    had = friends(uid)
    for kept in ("friends", "friend_requests"): do(f"delete from {kept} where uid=? or friend=?", uid, uid)
    for each in had: tell(each, 10083, friend_list(each))


def request(uid, other):
    do("insert or replace into friend_requests values(?,?,?,1)", uid, other, now())
    tell(other, 10081, received(other))


# --- as the game reads them

def record(uid):
    player = row("select * from everybody where uid=?", uid)
    told = look(player)
    return {"friend_user_id": uid, "friend_name": told["user_name"], "friend_main_level": told["main_level"],
            "friend_icon": player["clan_icon"] or "", "friend_avatar": told["avatar"],
            "friend_infinite_badge": player["endless"], "friend_clan_id": player["clan_id"] or "",
            "friend_clan_name": player["clan_name"] or "", "friend_social_profile": told["social_profile"],
            **{key: told[key] for key in ("avatar_frame_id", "avatar_badge", "name_style", "is_season_vip")}}


def record_for(uid, other):
    common = len(set(friends(uid)) & set(friends(other)))
    is_mate = own_team(uid) and own_team(uid) == own_team(other)
    reason = COMMON_FRIENDS if common else TEAM_MATE if is_mate else LIKE_YOU
    return {**record(other), "source": {"type": reason, "num": common}}


def friend_list(uid): return {"friend_list": [record(each) for each in [uid, *friends(uid)]]}


def received(uid):
    found = rows("select uid from friend_requests where friend=? and is_open order by time desc limit 50", uid)
    return {"request_list": [record_for(uid, each["uid"]) for each in found]}


# --- the questions

def named(body):
    uid = words(body, "friend_user_id")
    return uid if row("select 1 from players where uid=?", uid) else refuse(20008, "nobody has this id")


@message(10083)
async def all_friends(who, body): return friend_list(who.uid)


@message(10081)
async def requests(who, body): return received(who.uid)


@message(10079)
async def search(who, body):
    uid = named(body)
    return {**record_for(who.uid, uid), "is_requested": is_asked(who.uid, uid)}


@message(10080)
async def ask(who, body):
    uid = named(body)
    if uid == who.uid: refuse(400, "is himself")
    if is_asked(who.uid, uid): refuse(10203, "asked already", friend_user_id=uid)
    check_room(who.uid)
    if is_asked(uid, who.uid):
        befriend(who.uid, uid)
    elif uid not in friends(who.uid):
        request(who.uid, uid)
    return {"friend_user_id": uid}


def check_room(*uids):
    if any(len(friends(uid)) >= MOST for uid in uids): refuse(10204, "has all friends that one may have")


@message(10082)
async def reply(who, body):
    """reply_status 1: accepted."""
    uid, status = named(body), number(body, "reply_status", 1, 2)
    if is_asked(uid, who.uid):
        if status == 1:
            check_room(who.uid, uid)
            befriend(who.uid, uid)
        do("update friend_requests set is_open=0 where uid=? and friend=?", uid, who.uid)
    elif status == 1 and uid not in friends(who.uid):
        refuse(404, "hasn't asked")
    return {"friend_user_id": uid, "reply_status": status}


@message(10084)
async def part(who, body):
    uid = words(body, "friend_user_id")
    if uid not in friends(who.uid): refuse(10207, "it had ended before")
    do("delete from friends where (uid=? and friend=?) or (friend=? and uid=?)", who.uid, uid, who.uid, uid)
    tell(uid, 10083, friend_list(uid))
    return {"friend_user_id": uid}


@message(10120)
async def proposals(who, body):
    return {"friend_list": [record_for(who.uid, each) for each in strangers(who.uid)[:4]]}


def strangers(uid):
    """Who are about as far, real players first. They are others on another day."""
    found = rows("select uid from everybody where uid<>?1 and name<>'' "
                 "and uid not in (select friend from friends where uid=?1) "
                 "and uid not in (select friend from friend_requests where uid=?1 and is_open) "
                 "and uid not in (select uid from friend_requests where friend=?1 and is_open) "
                 "order by is_robot, abs(level - (select level from players where uid=?1)), uid limit 40", uid)
    return sorted([each["uid"] for each in found], key=lambda uid: (is_robot(uid), chance(uid, now() // DAY)))


# --- simulated ones

@always
def be_friendly(uid):
    if not serve.people: return
    for each in rows("select friend, time from friend_requests where uid=? and is_open", uid):
        pause = (1 + 14 * chance(each["friend"], each["time"])) * MINUTE
        if is_robot(each["friend"]) and each["time"] + pause <= now(): befriend(uid, each["friend"])
    last = row("select max(since, ifnull((select max(time) from friend_requests where friend=players.uid), 0)) time "
               "from players where uid=?", uid)
    if last and last["time"] + (2 + 3 * chance(uid, last["time"])) * DAY <= now():
        who = [each for each in strangers(uid) if is_robot(each) and not is_asked(each, uid)]
        if who: request(who[-1], uid)
