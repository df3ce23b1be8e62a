"""The duel: two teams, one pot. It takes the place of the contest or of the goal, in turn."""
from players import number, team_of, words
from rounds import Run, by_table
from serve import do, message, now, refuse, row, table
from team_scores import Event

VARIANTS = {"clan_duel_gvg": by_table(5901), "clan_duel_gve": by_table(5902)}
POTS = {"A": 900, "B": 450, "C": 200, "D": 80, "E": 0}  # from how many won levels in the last duel on

table("duel_claims", "match_id text, uid text, primary key(match_id, uid)")


def variant(at): return max(VARIANTS, key=lambda name: VARIANTS[name](at).start)


def run_at(at):
    """Rounds of both are counted together."""
    runs = [run(at) for run in VARIANTS.values()]
    last = max(runs, key=lambda run: run.start)
    return Run(sum(run.round for run in runs), last.start, last.end)


DUEL = Event("clan_duel", run_at, win=15, most=960, size=2)


@message(10142)
async def config(who, body):
    run = DUEL.run()
    return {"user_id": who.uid, "config_id": 1, "system_name": variant(now()), "switch": now() < run.end,
            "start_time": run.start, "end_time": run.end, "round": run.round}


def match_of(who, body):
    name, team = words(body, "match_id"), team_of(who.uid)
    asked = row("select round from entrants where event='clan_duel' and match=? and clan_id=?", name, team)
    if name and not asked: refuse(404, "not his match")
    run = DUEL.run_of(asked["round"] if asked else 0)
    return run, DUEL.own(run, team)


@message(10143)
async def report(who, body):
    run, mine = match_of(who, body)
    DUEL.report(who.uid, number(body, "score"), number(body, "level"), run)
    own = next(each for each in DUEL.members(run, mine["clan_id"]) if each["user_id"] == who.uid)
    return {"user_id": who.uid, "match_id": mine["match"], "round": run.round, "score": own["score"], "coin": own["score"],
            "level": own["level"]}


@message(10144)
async def ranks(who, body):
    run, mine = match_of(who, body)
    teams = {each["clan_id"] == mine["clan_id"]: each for each in DUEL.group(run, mine["match"])}
    own, other = teams[True], teams.get(False)
    before = row("select ifnull(sum(score), 0) n from team_scores where event='clan_duel' and round=? and clan_id=?",
                 run.round - 1, mine["clan_id"])["n"] * 2 / DUEL.win
    told = {"round": run.round, "match_id": mine["match"], "clan_score": own["score"], "clan_coin": own["score"],
             "clan_tier": next(pot for pot, wins in POTS.items() if before >= wins), "clan_update_time": own["time"],
             "clan_rank": DUEL.members(run, mine["clan_id"])}
    if not other: return told
    others = DUEL.members(run, other["clan_id"]) if other["clan_type"] == "true" else \
        DUEL.simulated(run, other["clan_id"], other["score"])
    return {**told, "opponent_clan_update_time": other["time"], "opponent_clan_rank": others,
            "opponent_clan_info": {"clan_id": other["clan_id"], "clan_name": other["clan_name"], "icon": other["icon"],
                                   "score": other["score"], "coin": other["score"]}}


@message(10145)
async def claim(who, body):
    """Once, when it is over. 10087: he had it before."""
    run, mine = match_of(who, body)
    if now() < run.end: refuse(400, "it isn't over")
    if row("select 1 from duel_claims where match_id=? and uid=?", mine["match"], who.uid): refuse(10087, "claimed before")
    do("insert into duel_claims values(?,?)", mine["match"], who.uid)
    return {"match_id": mine["match"]}
