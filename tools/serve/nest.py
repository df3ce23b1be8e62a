"""The nest: who fights beside whom. Each side of a group has a place of its own and its points; the other side's are
those of his partner. Partners whom the game simulates have no side here, and no points.

Refusals that the game knows: 10900 that run is over, or his nest is full; 10905 that of his partner is.
"""
import uuid

import serve
from friends import friends, strangers
from players import chance, is_robot, look, number, own_team, words
from rounds import ROUNDS, by_table
from serve import do, message, now, refuse, row, rows, table

PLACES = 1, 2, 3
PLAYER, OF_THE_GAME = 0, 2
ACCEPTED, REFUSED = 1, 2
MINUTE, DAY = 60, 86400
MOST_PROPOSED = 50

ROUNDS["dragon_nest"] = run_at = by_table(5101)
table("nests", "round int, uid text, partner text, place int, id text, role int, time int, points int default 0, "
      "primary key(round, uid, partner)")
table("nest_invitations", "round int, uid text, invited text, time int, is_open int default 1, "
      "primary key(round, uid, invited)", "invited")


def check(round):
    """Its number stays until the next run begins."""
    return round if round == run_at(now()).round else refuse(10900, "that run is over")


def free_place(round, uid):
    taken = [each["place"] for each in rows("select place from nests where round=? and uid=?", round, uid)]
    return next((place for place in PLACES if place not in taken), 0)


def join(round, uid, partner, role=PLAYER):
    """The id of their group: asked again, it is the same."""
    known = row("select id from nests where round=? and uid=? and partner=?", check(round), uid, partner)
    if known: return known["id"]
    id = uuid.uuid4().hex[:12]
    is_pair = role == PLAYER and not is_robot(partner)
    for one, other, full in [(uid, partner, 10900), (partner, uid, 10905)][:1 + is_pair]:
        place = free_place(round, one) or refuse(full, "there is no room")
        do("insert into nests(round, uid, partner, place, id, role, time) values(?,?,?,?,?,?,?)", round, one, other,
           place, id, role, now())
    do("update nest_invitations set is_open=0 where round=? and (uid, invited) in (values(?,?), (?,?))", round, uid,
       partner, partner, uid)
    return id


def send_invitation(round, uid, to):
    do("insert or ignore into nest_invitations(round, uid, invited, time) values(?,?,?,?)", round, uid, to, now())


def is_invited(round, uid, by):
    return row("select 1 from nest_invitations where round=? and uid=? and invited=?", round, by, uid)


def points_of_partner(side):
    if is_robot(side["partner"]):
        days = (now() - side["time"]) / DAY
        return min(500, int(days * (1.5 + 2 * chance(side["id"]))) * 25)
    other = row("select points from nests where id=? and uid=?", side["id"], side["partner"])
    return other["points"] if other else 0


def told(uid):
    found = row("select * from players where uid=?", uid)
    return {**look(found), "name": found["name"]} if found else {}


def acquaintances(uid):
    """Friends, then who is in his team, real players first."""
    mates = rows("select uid from members where clan_id=? and uid<>?", own_team(uid), uid)
    return friends(uid) + sorted((each["uid"] for each in mates), key=is_robot)


# --- the questions

@message(10133)
async def proposals(who, body):
    mine = rows("select partner from nests where round=? and uid=?", check(number(body, "round")), who.uid)
    partners = {each["partner"] for each in mine}
    found = dict.fromkeys([*acquaintances(who.uid), *strangers(who.uid)])
    return {"recommend": [told(uid) for uid in found if uid not in partners][:MOST_PROPOSED]}


@message(10130)
async def invite(who, body):
    round, uid = check(number(body, "round")), words(body, "invited_user_id")
    if uid == who.uid or not row("select 1 from players where uid=?", uid): refuse(20008, "nobody has this id")
    send_invitation(round, who.uid, uid)
    return {}


@message(10129)
async def invitations(who, body):
    round = check(number(body, "round"))
    if serve.people: be_asked(round, who.uid)
    return {"inviter": [told(each["uid"]) for each in rows(
        "select uid from nest_invitations where round=? and invited=? and is_open order by time desc limit 20", round,
        who.uid)]}


@message(10131)
async def reply(who, body):
    round, uid = check(number(body, "round")), words(body, "inviter_user_id")
    role, status = number(body, "role", PLAYER, OF_THE_GAME), number(body, "status", ACCEPTED, REFUSED)
    if status == REFUSED:
        do("update nest_invitations set is_open=0 where round=? and uid=? and invited=?", round, uid, who.uid)
    elif role == PLAYER and not is_invited(round, who.uid, by=uid): refuse(404, "hasn't asked")
    else: join(round, who.uid, uid, role)
    return {"user_id": uid}


@message(10132)
async def groups(who, body):
    round = check(number(body, "round"))
    hear_answers(round, who.uid)
    return {"progress": [
        {**told(each["partner"]), "invite_user_id": each["partner"], "group_id": each["id"], "role": each["role"],
         "boss_id": each["place"], "round": round, "progress": points_of_partner(each)}
        for each in rows("select * from nests where round=? and uid=? order by time, place", round, who.uid)]}


@message(10135)
async def report(who, body):
    """Reports may come late, and in any order: the highest stands."""
    do("update nests set points=max(points, ?) where round=? and id=? and uid=?", number(body, "progress"),
       check(number(body, "round")), words(body, "group_id"), who.uid)
    return {}


# --- simulated players of the server

def be_asked(round, uid):
    """On every other day or so."""
    last = row("select max(time) time from nest_invitations where round=? and invited=?", round, uid)["time"] or 0
    if last > now() - DAY or chance(uid, now() // DAY) < 0.5: return
    who = next((each for each in strangers(uid) if is_robot(each)), None)
    if who: send_invitation(round, who, uid)


def hear_answers(round, uid):
    """They take some minutes to accept."""
    for each in rows("select * from nest_invitations where round=? and uid=? and is_open order by time", round, uid):
        pause = (1 + 14 * chance(each["invited"], each["time"])) * MINUTE
        if is_robot(each["invited"]) and each["time"] + pause <= now() and free_place(round, uid):
            join(round, uid, each["invited"])
