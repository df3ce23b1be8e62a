"""The contest: twenty teams race for footballs, and the members of each for a place and a badge."""
import serve
from players import number, team_of, words
from rounds import by_table
from serve import always, do, message, now, row, tell
from team_scores import Event

CONTEST = Event("gvg", by_table(35), win=10, most=400, size=20)


def group_of(who, body):
    """That of a round to settle by its name, else the one at hand."""
    name, team = words(body, "group_name"), team_of(who.uid)
    asked = row("select round from entrants where event='gvg' and match=? and clan_id=?", name, team)
    run = CONTEST.run_of(asked["round"] if asked else 0)
    return run, CONTEST.own(run, team)


def header(run, entrant):
    clans = CONTEST.group(run, entrant["match"])
    mine = next(each for each in clans if each["clan_id"] == entrant["clan_id"])
    return clans, {"group_name": entrant["match"], "clan_score": mine["score"], "clan_level": mine["level"],
                   "clan_rank": mine["rank"]}


@message(10050)
async def config(who, body):
    run = CONTEST.run()
    return {"gvg_type": 1, "switch": bool(team_of(who.uid)), "config_id": 1, "start_time": run.start, "end_time": run.end,
            "round": run.round}


@message(10051)
async def report(who, body):
    CONTEST.report(who.uid, number(body, "score"), number(body, "level"))
    run, entrant = group_of(who, {})
    for uid in [each["user_id"] for each in CONTEST.members(run, entrant["clan_id"])]: tell_rank(uid, run, entrant)
    return {}


@message(10052)
async def teams_of_group(who, body):
    clans, mine = header(*group_of(who, body))
    return {**mine, "group_clans": [{**each, "icon": int(each["icon"] or 1)} for each in clans]}


@message(10053)
async def members_of_team(who, body):
    run, entrant = group_of(who, body)
    members = CONTEST.members(run, entrant["clan_id"])
    mine = next(each for each in members if each["user_id"] == who.uid)
    return {"score": mine["score"], "level": mine["level"], "rank": mine["rank"], "user_list": members}


@message(10127)
async def wear_badge(who, body):
    """Until the next contest begins."""
    run = CONTEST.run()
    do("update players set medal=?, medal_until=? where uid=?", number(body, "medal", 0, 3),
       CONTEST.run_at(run.end + 7 * 86400 - (run.end - run.start)).start, who.uid)
    return {}


@message(10054)
async def hear_ranks(who, body):
    """From now on he is told when his team's place or score has changed."""
    who.rank_told, who.rank_time = header(*group_of(who, {}))[1], now()
    return who.rank_told


def tell_rank(uid, run, entrant):
    who = serve.online.get(uid)
    if not getattr(who, "rank_told", None): return
    told = header(run, entrant)[1]
    if told != who.rank_told: tell(uid, 10054, told)
    who.rank_told, who.rank_time = told, now()


@always
def look_at_ranks(uid):
    who = serve.online.get(uid)
    if getattr(who, "rank_told", None) and now() - who.rank_time > 300 and row("select 1 from members where uid=?", uid):
        tell_rank(uid, *group_of(who, {}))
