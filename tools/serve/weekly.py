"""The weekly contest: who joins, joins others of the same week, ten at most; the game fills up what is missing."""
from players import look, number
from rounds import ROUNDS, by_table
from serve import do, message, now, refuse, row, rows, table

MOST = 10
YEAR_ONE = 62135596800  # the game counts seconds from there

ROUNDS["weekly_rank"] = by_table(4701)
table("weekly", "uid text, round int, team int, score int default 0, time int default 0, primary key(uid, round)")


def joined(uid, round):
    if round not in (ROUNDS["weekly_rank"](now()).round, ROUNDS["weekly_rank"](now()).round + 1):
        refuse(400, "no such round")
    found = row("select * from weekly where uid=? and round=?", uid, round)
    if found: return found
    last = row("select team, count(*) as members from weekly where round=? group by team order by team desc", round)
    team = 1 if not last else last["team"] + (last["members"] >= MOST)
    do("insert into weekly(uid, round, team) values(?,?,?)", uid, round, team)
    return row("select * from weekly where uid=? and round=?", uid, round)


@message(10146)
async def report(who, body):
    """Reports may come late, and in any order: the highest stands."""
    mine, score = joined(who.uid, number(body, "round")), number(body, "score")
    if score > mine["score"]:
        do("update weekly set score=?, time=? where uid=? and round=?", score, now(), who.uid, mine["round"])
    return {}


@message(10147)
async def ranking(who, body):
    mine = joined(who.uid, number(body, "round"))
    others = rows("select players.*, weekly.score as won, weekly.time as since from weekly join players using(uid) "
                  "where round=? and team=? and uid<>?", mine["round"], mine["team"], who.uid)
    return {"round": mine["round"], "ranking_list": [
        {**look(each), "score": each["won"], "update_time": each["since"] + YEAR_ONE, "activity_tier": 0}
        for each in others]}
