"""Friends: it takes two to become some, and one to end it.

Refusals that the game knows: 20008 nobody has this id, 10203 he was asked already, 10207 it had ended before.
Simulated players take some minutes to accept, and now and then one of them asks.
"""
import serve
from players import chance, is_robot, look, number, words
from serve import always, do, message, now, refuse, row, rows, table, tell

MOST = 100
LIKE_YOU, COMMON_FRIENDS, TEAM_MATE = 0, 1, 2  # why somebody is proposed, or asks
DAY = 86400

table("friends", "uid text, friend text, primary key(uid, friend)")
table("friend_requests", "uid text, friend text, time int, is_open int default 1, primary key(uid, friend)", "friend")


def friends(uid): return [each["friend"] for each in rows("select friend from friends where uid=?", uid)]


def befriend(one, other):
    for pair in ((one, other), (other, one)):
        do("insert or ignore into friends values(?,?)", *pair)
        do("update friend_requests set is_open=0 where uid=? and friend=?", *pair)
    for each in (one, other): tell(each, 10083, friend_list(each))


def record(uid):
    player = row("select players.*, clan_id, teams.name clan_name from players left join members using(uid) left join "
                 "teams on id=clan_id where uid=?", uid)
    told = look(player)
    return {"friend_user_id": uid, "friend_name": told["user_name"], "friend_icon": str(told["avatar"]),
            "friend_main_level": told["main_level"], "friend_infinite_badge": player["endless"],
            "friend_clan_id": player["clan_id"] or "", "friend_clan_name": player["clan_name"] or "",
            "friend_avatar": told["avatar"], "friend_social_profile": told["social_profile"],
            **{key: told[key] for key in ("avatar_frame_id", "avatar_badge", "name_style", "is_season_vip")}}


def with_reason(uid, other):
    common = len(set(friends(uid)) & set(friends(other)))
    is_mate = row("select 1 from members one join members other using(clan_id) where one.uid=? and other.uid=?", uid, other)
    reason = COMMON_FRIENDS if common else TEAM_MATE if is_mate else LIKE_YOU
    return {**record(other), "source": {"type": reason, "num": common}}


def find(body):
    uid = words(body, "friend_user_id")
    return uid if row("select 1 from players where uid=?", uid) else refuse(20008, "nobody has this id")


def is_asked(uid, other):
    return bool(row("select 1 from friend_requests where uid=? and friend=? and is_open", uid, other))


# --- the questions

def friend_list(uid): return {"friend_list": [record(each) for each in [uid, *friends(uid)]]}


@message(10083)
async def all_friends(who, body): return friend_list(who.uid)


@message(10079)
async def search(who, body):
    uid = find(body)
    return {**with_reason(who.uid, uid), "is_requested": is_asked(who.uid, uid)}


@message(10080)
async def ask(who, body):
    uid = find(body)
    if uid == who.uid: refuse(400, "is himself")
    if is_asked(who.uid, uid): refuse(10203, "asked already", friend_user_id=uid)
    if len(friends(who.uid)) >= MOST: refuse(10204, "has all friends that one may have")
    if is_asked(uid, who.uid):
        befriend(who.uid, uid)
    elif uid not in friends(who.uid):
        request(who.uid, uid)
    return {"friend_user_id": uid}


def request(uid, other):
    do("insert or replace into friend_requests values(?,?,?,1)", uid, other, now())
    tell(other, 10081, received(other))


def received(uid):
    return {"request_list": [with_reason(uid, each["uid"]) for each in rows(
        "select uid from friend_requests where friend=? and is_open order by time desc limit 50", uid)]}


@message(10081)
async def requests(who, body): return received(who.uid)


@message(10082)
async def reply(who, body):
    """reply_status 1: accepted."""
    uid, status = find(body), number(body, "reply_status", 1, 2)
    if is_asked(uid, who.uid):
        if status == 1 and max(len(friends(who.uid)), len(friends(uid))) >= MOST: refuse(10204, "has all friends")
        if status == 1: befriend(who.uid, uid)
        do("update friend_requests set is_open=0 where uid=? and friend=?", uid, who.uid)
    elif status == 1 and uid not in friends(who.uid): refuse(404, "hasn't asked")
    return {"friend_user_id": uid, "reply_status": status}


@message(10084)
async def part(who, body):
    uid = words(body, "friend_user_id")
    if uid not in friends(who.uid): refuse(10207, "it had ended before")
    do("delete from friends where (uid=? and friend=?) or (friend=? and uid=?)", who.uid, uid, who.uid, uid)
    tell(uid, 10083, friend_list(uid))
    return {"friend_user_id": uid}


def alike(uid):
    """Strangers who are about as far, real players first; others on another day."""
    found = rows("select uid from players where uid<>? and name<>'' and uid not in (select friend from friends where uid=?) "
                 "and uid not in (select friend from friend_requests where uid=? and is_open) order by uid like 'R%', "
                 "abs(level - (select level from players where uid=?)), uid limit 40", uid, uid, uid, uid)
    return sorted((each["uid"] for each in found), key=lambda each: (is_robot(each), chance(each, now() // DAY)))


@message(10120)
async def proposals(who, body):
    return {"friend_list": [with_reason(who.uid, each) for each in alike(who.uid)[:4]]}


# --- simulated ones

@always
def be_friendly(uid):
    if not serve.people: return
    for each in rows("select friend, time from friend_requests where uid=? and is_open", uid):
        minutes = 1 + 14 * chance(each["friend"], each["time"])
        if is_robot(each["friend"]) and each["time"] + 60 * minutes <= now(): befriend(uid, each["friend"])
    last = row("select max(since, ifnull((select max(time) from friend_requests where friend=players.uid), 0)) time "
               "from players where uid=?", uid)
    if last and last["time"] + (2 + 3 * chance(uid, last["time"])) * DAY <= now():
        strangers = [each for each in alike(uid) if is_robot(each) and not is_asked(each, uid)]
        if strangers: request(strangers[-1], uid)
