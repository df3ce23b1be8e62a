"""The duel: two teams, one pot. It takes the place of the contest or of the goal, in turn."""
from players import number, words
from rounds import Run, by_table
from serve import do, message, now, refuse, row, table
from team_scores import Event

VARIANTS = {"clan_duel_gvg": by_table(5901), "clan_duel_gve": by_table(5902)}
POTS = {"A": 900, "B": 450, "C": 200, "D": 80, "E": 0}  # from how many wins in the last duel on

table("duel_claims", "match_id text, uid text, primary key(match_id, uid)")


def variant(time): return max(VARIANTS, key=lambda name: VARIANTS[name](time).start)


def run_at(time):
    """The rounds of both are counted together."""
    last = VARIANTS[variant(time)](time)
    return Run(sum(run_at(time).round for run_at in VARIANTS.values()), last.start, last.end)


DUEL = Event("clan_duel", run_at, win=15, most=960, size=2)


def entry(who, body):
    match = words(body, "match_id")
    run, entrant = DUEL.entry(who.uid, match)
    if match not in ("", entrant["match"]): refuse(404, "not his match")
    return run, entrant


@message(10142)
async def config(who, body):
    run = DUEL.run()
    return {"user_id": who.uid, "config_id": 1, "system_name": variant(now()), "switch": now() < run.end,
            "start_time": run.start, "end_time": run.end, "round": run.round}


@message(10143)
async def report(who, body):
    run, entrant = entry(who, body)
    DUEL.report(who.uid, number(body, "score"), number(body, "level"), run)
    mine = next(each for each in DUEL.members(run, entrant["clan_id"]) if each["user_id"] == who.uid)
    return {"user_id": who.uid, "match_id": entrant["match"], "round": run.round, "level": mine["level"],
            "score": mine["score"], "coin": mine["score"]}


def pot_of(run, team):
    wins = row("select ifnull(sum(level), 0) n from team_scores where event=? and round=? and clan_id=?", DUEL.name,
               run.round - 1, team)["n"]
    return next(pot for pot, least in POTS.items() if wins >= least)


@message(10144)
async def ranks(who, body):
    run, entrant = entry(who, body)
    team = entrant["clan_id"]
    both = {each["clan_id"] == team: each for each in DUEL.ranking(run, entrant["match"])}
    told = {"round": run.round, "match_id": entrant["match"], "clan_tier": pot_of(run, team),
            "clan_score": both[True]["score"], "clan_coin": both[True]["score"],
            "clan_update_time": both[True]["time"], "clan_rank": DUEL.members(run, team)}
    if False not in both: return told  # nobody to play against
    other = both[False]
    members = DUEL.members(run, other["clan_id"]) if other["clan_type"] == "true" else \
        DUEL.simulated(run, other["clan_id"], other["score"])
    return {**told, "opponent_clan_update_time": other["time"], "opponent_clan_rank": members,
            "opponent_clan_info": {**{key: other[key] for key in ("clan_id", "clan_name", "icon", "score")},
                                   "coin": other["score"]}}


@message(10145)
async def claim(who, body):
    """Once, when it is over. 10087: he had it before."""
    run, entrant = entry(who, body)
    if now() < run.end: refuse(400, "it isn't over")
    if row("select 1 from duel_claims where match_id=? and uid=?", entrant["match"], who.uid): refuse(10087, "claimed")
    do("insert into duel_claims values(?,?)", entrant["match"], who.uid)
    return {"match_id": entrant["match"]}
