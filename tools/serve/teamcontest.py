"""The contest: twenty teams race for footballs, and the members of each for a place and a badge."""
import serve
from players import number, own_team, words
from rounds import WEEK, by_table
from serve import always, do, message, now, tell
from team_scores import Event

CONTEST = Event("gvg", by_table(35), win=1, most=400, size=20)


def entry(who, body={}):
    return CONTEST.entry(who.uid, words(body, "group_name"))


def standing(run, entrant):
    """Of all teams, and the own one's."""
    teams = CONTEST.ranking(run, entrant["match"])
    mine = next(each for each in teams if each["clan_id"] == entrant["clan_id"])
    return teams, {"group_name": entrant["match"], "clan_score": mine["score"], "clan_level": mine["level"],
                   "clan_rank": mine["rank"]}


@message(10050)
async def config(who, body):
    run = CONTEST.run()
    return {"gvg_type": 1, "switch": bool(own_team(who.uid)), "config_id": 1, "round": run.round,
            "start_time": run.start, "end_time": run.end}


@message(10051)
async def report(who, body):
    """Of the match that he names: one that comes late doesn't count for the next."""
    run, entrant = entry(who, body)
    CONTEST.report(who.uid, number(body, "score"), number(body, "level"), run)
    if run == CONTEST.run(): tell_ranks(run, entrant)
    return {}


@message(10052)
async def teams(who, body):
    found, mine = standing(*entry(who, body))
    return {**mine, "group_clans": [{**each, "icon": int(each["icon"])} for each in found]}


@message(10053)
async def members(who, body):
    run, entrant = entry(who, body)
    found = CONTEST.members(run, entrant["clan_id"])
    mine = next(each for each in found if each["user_id"] == who.uid)
    return {**{key: mine[key] for key in ("score", "level", "rank")}, "user_list": found}


@message(10127)
async def wear_badge(who, body):
    """Until the next contest begins."""
    do("update players set medal=?, medal_until=? where uid=?", number(body, "medal", 0, 3),
       CONTEST.run().start + WEEK, who.uid)
    return {}


# --- what he hears unasked

@message(10054)
async def hear_ranks(who, body):
    """From now on, when his team's place or score has changed."""
    who.ranks, who.ranks_time = standing(*entry(who))[1], now()
    return who.ranks


def tell_ranks(run, entrant):
    listeners = [who for who in serve.online.values()
                 if hasattr(who, "ranks") and own_team(who.uid) == entrant["clan_id"]]
    ranks = listeners and standing(run, entrant)[1]
    for who in listeners:
        if ranks != who.ranks: tell(who.uid, 10054, ranks)
        who.ranks, who.ranks_time = ranks, now()


@always
def look_at_ranks(uid):
    who = serve.online.get(uid)
    if hasattr(who, "ranks") and now() - who.ranks_time > 300 and own_team(uid): tell_ranks(*entry(who))
