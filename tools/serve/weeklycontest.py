"""The weekly contest: ten at most race against each other. Who has played lately is there from the start, for a game
keeps those of whom it heard first. It fills up the places beside a player who is alone; beside several, simulated
players of the server do, so that all see the same ones.
"""
import serve
from players import chance, is_robot, look, number
from rounds import ROUNDS, by_table
from serve import do, message, now, refuse, row, rows, table

MOST = 10
WEEK = 7 * 86400
YEAR_ONE = 62135596800  # the game counts seconds from there
EAGER = 70, 45, 30, 20  # wins of the best simulated ones in a week; of the others the last number at most

ROUNDS["weekly_rank"] = by_table(4701)
table("weekly", "uid text, round int, team int, score int default 0, time int default 0, primary key(uid, round)")


def joined(uid, round):
    """One that is over can still be seen: whoever was away wants to know how it ended."""
    found = row("select * from weekly where uid=? and round=?", uid, round)
    if found: return found
    if round not in (ROUNDS["weekly_rank"](now()).round, ROUNDS["weekly_rank"](now()).round + 1):
        refuse(400, "no such round")
    last = row("select team, count(*) as members from weekly where round=? group by team order by team desc", round)
    team = 1 if not last else last["team"] + (last["members"] >= MOST)
    room = MOST - (last["members"] if last and last["team"] == team else 0)
    players = [uid, *active(uid, round)][:room]
    if serve.people and (len(players) > 1 or room < MOST): players += idle_robots(round)[:room - len(players)]
    for each in players: do("insert into weekly(uid, round, team) values(?,?,?)", each, round, team)
    return row("select * from weekly where uid=? and round=?", uid, round)


def active(uid, round):
    """Others who have no place in this week, and most likely will play."""
    found = rows("select uid from players where uid<>?1 and uid not like 'R%' and name<>'' "
                 "and uid not in (select uid from weekly where round=?2) "
                 "and (since>?3 or uid in (select uid from weekly where round>=?2-2 and score>0)) order by uid",
                 uid, round, now() - 2 * WEEK)
    return [each["uid"] for each in found]


def idle_robots(round):
    found = rows("select uid from players where uid like 'R%' and uid not in (select uid from weekly where round=?)", round)
    return sorted((each["uid"] for each in found), key=lambda uid: chance(uid, round))


def won(each, place):
    """Simulated ones play evenly along the week."""
    if not is_robot(each["uid"]): return each["won"]
    run = ROUNDS["weekly_rank"](now())
    passed = (min(now(), run.end) - run.start) / (run.end - run.start) if run.round == each["round"] else 1
    wins = EAGER[place] if place < len(EAGER) else EAGER[-1] * chance(each["uid"], "few")
    return int(wins * (0.7 + 0.6 * chance(each["uid"], each["round"])) * passed)


@message(10146)
async def report(who, body):
    """Reports may come late, and in any order: the highest stands. Nothing is added to a week that is over."""
    mine, score = joined(who.uid, number(body, "round")), number(body, "score")
    if score > mine["score"] and mine["round"] >= ROUNDS["weekly_rank"](now()).round:
        do("update weekly set score=?, time=? where uid=? and round=?", score, now(), who.uid, mine["round"])
    return {}


@message(10147)
async def ranking(who, body):
    """The asker is listed, too: his game learns when his last win counted."""
    mine = joined(who.uid, number(body, "round"))
    group = rows("select players.*, weekly.score as won, weekly.time as scored, round from weekly "
                 "join players using(uid) where round=? and team=? order by uid", mine["round"], mine["team"])
    robots = [each["uid"] for each in group if is_robot(each["uid"])]
    return {"round": mine["round"], "ranking_list": [
        {**look(each), "score": won(each, robots.index(each["uid"]) if each["uid"] in robots else 0),
         "update_time": each["scored"] + YEAR_ONE, "activity_tier": 0} for each in group]}
