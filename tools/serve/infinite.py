"""The levels that never end: a round a week, in groups of twenty. Whoever is missing there is simulated."""
import calendar

import serve
from players import chance, look, number, words
from rounds import ROUNDS, WEEK, every
from serve import do, now, post, refuse, row, rows, table

SIZE = 20
FIRST, LENGTH = 61, 90  # of a round's levels
AGAIN = 400_000  # added to the number of one that is played once more
ROUNDS["infinite_level"] = every(WEEK, 0, calendar.timegm((2024, 1, 1, 16, 0, 0)))  # as the game counts them

table("endless", "uid text, round int, team int, level int default 0, cups int default 0, since int default 0, "
      "primary key(uid, round)")


serve.function("endless_round", lambda: ROUNDS["infinite_level"](now()).round)


def last_of(uid): return row("select * from endless where uid=? order by round desc", uid)


def name_of(entry): return f"{entry['round']}_{'A' if entry['team'] % 2 else 'B'}_{entry['team']}"


@post("/game/infinite_level/entry/v2")
async def enter(request, body):
    uid, round = words(body, "user_id"), ROUNDS["infinite_level"](now()).round
    mine = row("select * from endless where uid=? and round=?", uid, round)
    if not mine:
        last = row("select team, count(*) members from endless where round=? group by team order by team desc", round)
        team = 1 if not last else last["team"] + (last["members"] >= SIZE)
        do("insert into endless(uid, round, team, since) values(?,?,?,?)", uid, round, team, now())
        mine = last_of(uid)
    return {"user_round": round, "rank_id": name_of(mine)}


@post("/game/infinite_level/update/v2")
async def win(request, body):
    """Reports may come late, and in any order: the highest stands, and none counts once the round is over."""
    mine = last_of(words(body, "user_id")) or refuse(404, "he hasn't entered")
    level, cups = number(body, "level"), number(body, "badge")
    if mine["round"] == ROUNDS["infinite_level"](now()).round and cups > mine["cups"]:
        do("update endless set level=?, cups=? where uid=? and round=?", level, cups, mine["uid"], mine["round"])
    return {"level": last_of(mine["uid"])["level"]}


def simulated(mine, count):
    """They play all week, some much and most of them little."""
    if not serve.people or count < 1: return []
    run = ROUNDS["infinite_level"](now())
    passed = 1 if mine["round"] != run.round else (now() - run.start) / WEEK
    players = rows("select players.* from players join robots using(uid)")
    for each in sorted(players, key=lambda each: chance(each["uid"], mine["round"], mine["team"]))[:count]:
        most = 6 + 90 * chance(each["uid"], mine["round"]) ** 3
        yield {**each, "won": int(most * passed ** (0.6 + chance(each["uid"])))}


@post("/game/infinite_level/query/v2")
async def group(request, body):
    """Of the round that he entered last, as it stands or has ended."""
    mine = last_of(words(body, "user_id")) or refuse(404, "he hasn't entered")
    players = rows("select players.*, cups won, endless.level wins, 'player' type from endless join players using(uid) "
                   "where round=? and team=?", mine["round"], mine["team"])
    players += [{**each, "wins": each["won"], "type": "robot_A"} for each in simulated(mine, SIZE - len(players))]
    players.sort(key=lambda each: -each["won"])
    return {"rank_id": name_of(mine), "round": mine["round"], "level": mine["level"], "badge": mine["cups"],
            "list": [{**look(each), "name": each["name"], "rank": place, "level": each["wins"], "badge": each["won"],
                      "type": each["type"]} for place, each in enumerate(players, 1)]}


def is_like(level, place):
    """As the game announces them: every place that ends in 5 is hard, in 0 very hard. On the path these are every fifth
    and every fifteenth."""
    if place % 10 == 0: return level % 15 == 0
    if place % 10 == 5: return level % 5 == 0 and level % 15 != 0
    return level % 5 != 0


@post("/game/infinite_level/levels")
async def levels(request, body):
    """Of the path that he has behind him, others each week. Without any, the game takes those of its own table."""
    mine = last_of(words(body, "user_id")) or refuse(404, "he hasn't entered")
    path = range(FIRST, row("select level from players where uid=?", mine["uid"])["level"])
    if len(path) < 3 * LENGTH: return {"levels": []}
    left = sorted(path, key=lambda level: chance("endless", mine["round"], level))
    chosen = []
    for place in range(1, LENGTH + 1):
        chosen.append(next(level for level in left if is_like(level, place)))
        left.remove(chosen[-1])
    return {"levels": [AGAIN + level for level in chosen]}
