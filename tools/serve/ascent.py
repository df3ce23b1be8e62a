"""The ascent: leagues of fifty of one tier, whom simulated players join where others are missing. The first go up a tier
for the next run, the last go down."""
from players import chance, look, number, table_of
from rounds import ROUNDS, by_table
from serve import do, message, now, refuse, row, rows, table

SIZE, UP, DOWN, TIERS = 50, 10, 5, 6
WINS = [2, 3, 4.5, 6, 8, 10]  # that simulated players have in a day, on average, by tier
DAY = 86400
YEAR_ONE = 62135596800  # the game counts seconds from there
NAMES = table_of("AINamesTable")["Names"]
HEADS = [each["ID"] for each in table_of("HeadIconTable") if each["ID"] < 10000]

ROUNDS["sorvane_ascent"] = run_at = by_table(6901)
table("ascent", "uid text, round int, tier int, team int, score int default 0, time int default 0, "
      "primary key(uid, round)")


def joined(uid, round):
    return row("select * from ascent where uid=? and round=?", uid, round) or refuse(400, "in no league")


def one_each(all, league, index):
    """In another order for each league: nobody has a twin while there are enough."""
    start, step = int(chance(league, "first") * len(all)), 7
    while len(all) % step == 0: step += 1
    return all[(start + step * index) % len(all)]


def simulated(mine, index):
    """How far he is follows from the time alone."""
    league = mine["round"], mine["tier"], mine["team"]
    who = *league, index
    run = run_at(now())
    days = (min(now(), run.end) - run.start) / DAY if run.round == mine["round"] else (run.end - run.start) / DAY
    wins = int(WINS[mine["tier"] - 1] * (0.05 + 3 * chance(who, "zeal") ** 2) * days)
    return {"user_id": "R" + "-".join(map(str, who)), "name": one_each(NAMES, league, index),
            "score": int(wins * 2.4), "updated_at": run.start + int(chance(who, "time") * days * DAY) + YEAR_ONE,
            "is_season_vip": chance(who, "vip") < 0.15, "avatar": one_each(HEADS, league, index)}


def league(mine):
    """The best first."""
    players = rows("select players.*, ascent.score as won, ascent.time as since from ascent join players using(uid) "
                   "where round=? and tier=? and team=?", mine["round"], mine["tier"], mine["team"])
    list = [{**look(each), "name": each["name"], "score": each["won"], "updated_at": each["since"] + YEAR_ONE}
            for each in players]
    list += [simulated(mine, index) for index in range(SIZE - len(list))]
    list.sort(key=lambda each: (-each["score"], each["updated_at"]))
    return [{**each, "rank": rank} for rank, each in enumerate(list, 1)]


def next_tier(uid):
    last = row("select * from ascent where uid=? order by round desc limit 1", uid)
    if not last: return 1
    rank = next(each["rank"] for each in league(last) if each["user_id"] == uid)
    return min(max(last["tier"] + (rank <= UP) - (rank > SIZE - DOWN), 1), TIERS)


@message(10158)
async def config(who, body):
    round = run_at(now()).round
    joined = row("select tier from ascent where uid=? and round=?", who.uid, round)
    tier = joined["tier"] if joined else next_tier(who.uid)
    return {"round": round, "pool_size": SIZE, "max_tier": TIERS,
            "tier_info": {"level": tier, "promote_count": UP, "demote_count": DOWN if tier > 1 else 0}}


@message(10159)
async def entry(who, body):
    round = number(body, "round")
    if round != run_at(now()).round: refuse(400, "no such round")
    if not row("select 1 from ascent where uid=? and round=?", who.uid, round):
        tier = next_tier(who.uid)
        last = row("select team, count(*) as members from ascent where round=? and tier=? group by team "
                   "order by team desc", round, tier)
        team = 1 if not last else last["team"] + (last["members"] >= SIZE)
        do("insert into ascent(uid, round, tier, team, time) values(?,?,?,?,?)", who.uid, round, tier, team, now())
    mine = joined(who.uid, round)
    return {"tier": mine["tier"], "round": round, "group_id": f"{round}-{mine['tier']}-{mine['team']}"}


@message(10160)
async def report(who, body):
    """Reports may come late, and in any order: the highest stands."""
    mine, score = joined(who.uid, number(body, "round")), number(body, "score")
    if score > mine["score"]:
        do("update ascent set score=?, time=? where uid=? and round=?", score, now(), who.uid, mine["round"])
    return {"round": mine["round"], "score": max(score, mine["score"])}


@message(10161)
async def ranking(who, body):
    mine = joined(who.uid, number(body, "round"))
    return {"round": mine["round"], "list": league(mine)}
