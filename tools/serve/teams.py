"""Who is in which team, and who may do what there. What they say to each other is in chat.py.

Refusals that the game knows: 10014 there is no such team, 10020 he is in none. A join tells its reason in words.
"""
import uuid

import chat
from players import chance, is_online, is_robot, look, name, number, own_team, words
from serve import always, do, message, now, refuse, row, rows, table, tell

MEMBER, LEADER, CO_LEADER = 0, 1, 2
OPEN, CLOSED = 1, 2
ROOM, MOST_CO_LEADERS = 50, 3
WEEK, FIRST_MONDAY = 7 * 86400, 4 * 86400
VISITS = []

table("teams", "id text primary key, name text, icon text default '1', intro text default '', "
      "level int default 0, open int default 1, num int default 50, made int default 0, tag text default 'Z'")
table("members", "uid text primary key, clan_id text, job int default 0, joined int default 0", "clan_id")
table("applicants", "clan_id text, uid text, time int, refused int default 0, primary key(clan_id, uid)")


def find(team): return row("select * from teams where id=?", team) or refuse(10014, "there is no such team")
def uids(team): return [each["uid"] for each in rows("select uid from members where clan_id=?", team)]
def others(team, uid): return [each for each in uids(team) if each != uid]


def tell_change(to, status, team, uid, **more):
    """1: look at your team again, 2: joined, 3: gone, 4: has another job, 5: wasn't taken."""
    for each in to: tell(each, 10023, {"status": status, "clan_id": team, "changed_user_id": uid, **more})


def notice(team, uid, what, position=""):
    of = row("select name from players where uid=?", uid)
    chat.post(team, uid, "system_notice", system_notice_type=what,
              system_notice_args={"user_name": of["name"], "position": position})


def before_entering(f): return VISITS.append(f) or f  # f(team)


def enter(team, uid, job=MEMBER):
    """Leaves his old one in the same step: nobody is between two teams."""
    if not is_robot(uid):
        for f in VISITS: f(team)
    if row("select 1 from members where uid=?", uid): leave(uid)
    do("insert into members values(?,?,?,?)", uid, team, job, now())
    do("delete from applicants where uid=? and not refused", uid)
    tell_change(others(team, uid), 2, team, uid)
    notice(team, uid, "join")


def leave(uid, what="leave"):
    was = row("select * from members where uid=?", uid) or refuse(10020, "in no team")
    team = was["clan_id"]
    do("delete from members where uid=?", uid)
    do("insert into departures values(?,?,?)", uid, team, now())
    chat.forget_requests(uid)
    tell_change(uids(team), 3, team, uid)
    notice(team, uid, what)
    heir = row("select uid from members where clan_id=? order by uid like 'R%', job=2 desc, joined, rowid", team)
    if not heir:
        for sql in ("teams where id=?", "chat where clan_id=?", "applicants where clan_id=?"):
            do("delete from " + sql, team)
    elif was["job"] == LEADER: appoint(team, heir["uid"], LEADER)


def appoint(team, uid, job, by=None):
    do("update members set job=? where uid=?", job, uid)
    tell_change(others(team, by), 4, team, uid, job=job)
    notice(team, uid, "promote" if job else "demote", ("Member", "Leader", "Co_leader")[job])


def led_by(uid, member=None):
    """The team that he leads, or helps to lead, and where he may decide about this member."""
    mine = row("select * from members where uid=?", uid) or refuse(10020, "in no team")
    if not mine["job"]: refuse(403, "only leaders may")
    if member is not None:
        his = row("select job from members where uid=? and clan_id=?", member, mine["clan_id"])
        if not his: refuse(404, "not in this team")
        if his["job"] in (LEADER, mine["job"]): refuse(403, "of the same rank, or a higher one")
    return mine["clan_id"]


# --- what a team looks like

def helps(uid):
    """In this week, which began on Monday. Simulated members help each other without a word."""
    week, into = divmod(now() - FIRST_MONDAY, WEEK)
    quiet = int(30 * chance(uid, week) * into / WEEK) if is_robot(uid) else 0
    return quiet + row("select count(*) n from answers join chat on chat.id=message where answers.uid=? and "
                       "kind='help' and answers.time>=?", uid, now() - into)["n"]


def summary(team):
    inside = row("select count(*) n, sum(level) score from everybody where clan_id=?", team["id"])
    return {"clan_id": team["id"], "clan_name": team["name"], "icon": team["icon"], "intro": team["intro"],
            "tag": team["tag"], "level": team["level"], "open": team["open"], "num": team["num"],
            "members": inside["n"], "score": inside["score"] or 0}


def online(team): return sum(map(is_online, uids(team)))


@message(10007)
async def team_info(who, body):
    team = find(words(body, "clan_id"))
    leader = row("select name from everybody where clan_id=? and job=1", team["id"])
    return {**summary(team), "chairman_name": leader["name"] if leader else "", "create_time": team["made"],
            "online_num": online(team["id"]), "help_number_weekly": sum(map(helps, uids(team["id"]))),
            "activeness": chat.activity(team["id"]), "group_tag": 0}


@message(10008)
async def team_list(who, body):
    """With a name: those that have it in theirs. Without one: where he could go, players like him first."""
    searched = words(body, "clan_name")
    if searched:
        return {"list": [summary(team) for team in rows(
            "select * from teams where instr(lower(name), lower(?)) order by name limit 50", searched)]}
    level = row("select level from players where uid=?", who.uid)["level"]
    found = [summary(team) for team in rows("select * from teams where open=1 and level<=?", level)]
    found = [team for team in found if 0 < team["members"] < team["num"]]
    return {"list": sorted(found, key=lambda team: abs(team["score"] / team["members"] - level))[:50]}


@message(10009)
async def member_list(who, body):
    team = find(words(body, "clan_id"))["id"]
    return {"clan_id": team, "list": [
        {**look(each), "level": each["level"], "score": each["level"], "job": each["job"],
         "badge": each["endless"], "help_number": helps(each["uid"])}
        for each in rows("select * from everybody where clan_id=?", team)]}


@message(10016)
async def where_he_is(who, body):
    if row("select 1 from deleted where uid=?", who.uid): refuse(20007, "the account was deleted")
    mine = row("select * from everybody where uid=? and clan_id<>''", who.uid) or refuse(10020, "in no team")
    return {**{key: mine[key] for key in ("clan_id", "clan_name", "job")}, "join_time": mine["joined"], "join_list": []}


# --- coming and going

def rules(body):
    return {"icon": words(body, "icon"), "intro": words(body, "intro", 100),
            "level": number(body, "level", 0, 10**5), "open": number(body, "open", OPEN, CLOSED),
            "num": number(body, "num", 1, ROOM)}


@message(10005)
async def create(who, body):
    """Asked again, when the answer was lost: the team that he has founded."""
    called, given = name(body, "clan_name"), rules(body)
    mine = row("select * from everybody where uid=? and clan_id<>''", who.uid)
    if mine and mine["job"] == LEADER and mine["clan_name"] == called: return {"clan_id": mine["clan_id"]}
    if mine: refuse(10017, "in_team")
    team = "T" + uuid.uuid4().hex[:15].upper()
    do("insert into teams(id, name, made, icon, intro, level, open, num) values(?,?,?,?,?,?,?,?)", team, called,
       now(), *given.values())
    enter(team, who.uid, LEADER)
    return {"clan_id": team}


@message(10006)
async def update(who, body):
    team, given = led_by(who.uid), rules(body)
    do("update teams set icon=?, intro=?, level=?, open=?, num=? where id=?", *given.values(), team)
    tell_change(others(team, who.uid), 1, team, who.uid)
    return {"clan_id": team, **given}


@message(10010)
async def join(who, body):
    """status 1: in, 2: its leaders are asked, 3: they don't want him."""
    team = find(words(body, "clan_id"))
    asked = row("select * from applicants where clan_id=? and uid=?", team["id"], who.uid)
    if row("select 1 from members where uid=? and clan_id=?", who.uid, team["id"]): return {"status": 1}
    if asked and asked["refused"] > now() - WEEK: return {"status": 3}
    if len(uids(team["id"])) >= team["num"]: refuse(10015, "team_full")
    if not row("select 1 from players where uid=? and level>=?", who.uid, team["level"]): refuse(10016, "under_level")
    if team["open"] == CLOSED:
        do("insert or replace into applicants(clan_id, uid, time) values(?,?,?)", team["id"], who.uid, now())
        return {"status": 2}
    enter(team["id"], who.uid)
    return {"status": 1}


@message(10013)
async def applicants(who, body):
    found = rows("select players.* from applicants join players using(uid) where clan_id=? and not refused "
                 "order by time", led_by(who.uid))
    return {"list": [look(each) for each in found]}


@message(10014)
async def review(who, body):
    """result 1: taken."""
    team, uid = led_by(who.uid), words(body, "member_id")
    if not row("select 1 from applicants where clan_id=? and uid=? and not refused", team, uid):
        refuse(404, "hasn't asked, or has found another team")
    if number(body, "result") != 1: return turn_away(team, uid, 5)
    if len(uids(team)) >= find(team)["num"]: refuse(10015, "team_full")
    enter(team, uid)
    tell_change([uid], 1, team, uid)
    return {}


def turn_away(team, uid, status):
    do("insert or replace into applicants values(?,?,?,?)", team, uid, now(), now())
    tell_change([uid], status, team, uid)
    return {}


@message(10011)
async def quit_team(who, body):
    leave(who.uid)
    return {}


@message(10012)
async def change_job(who, body):
    uid, job = words(body, "member_id"), number(body, "job", 0, CO_LEADER)
    team = led_by(who.uid, uid)
    if job == LEADER or row("select job from members where uid=?", who.uid)["job"] != LEADER:
        refuse(403, "only the leader appoints, and co-leaders")
    if job and len(rows("select 1 from members where clan_id=? and job=2", team)) >= MOST_CO_LEADERS:
        refuse(10018, "has all co-leaders that a team may have")
    appoint(team, uid, job, by=who.uid)
    return {"member_id": uid, "clan_id": team, "job": job}


@message(10015)
async def remove(who, body):
    uid = words(body, "member_id")
    team = led_by(who.uid, uid)
    leave(uid, "kick")
    return turn_away(team, uid, 3)


# --- who is there

told = {}  # how many of a team were online when it last heard of it


@always
def tell_who_is_online(uid):
    team = own_team(uid)
    count = team and online(team)
    if not team or told.get(team) == count: return
    told[team] = count
    for each in uids(team): tell(each, 10055, {"online_num": count})
