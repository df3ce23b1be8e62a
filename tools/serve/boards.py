"""Who is how far: players and teams, of the world and nearby. These lists are long, so they go by HTTP."""
from players import chance, is_robot, look, number, words
from serve import post, refuse, rows
from teams import summary

NEARBY = "Nearby"  # the region's name: nobody knows where a player is


def is_near(id): return chance(id, "near") < 0.45


def board(body, found, most, is_far):
    """`found` is everybody, the best first."""
    scope, first = words(body, "scope"), number(body, "offset")
    if scope not in ("global", "region"): refuse(400, "no such board")
    if scope == "region": found = [each for each in found if not is_far(each)]
    shown = found[first:min(first + number(body, "limit"), most)]
    return {"user_id": words(body, "user_id"), "region": NEARBY if scope == "region" else "",
            "ranking_list": [{**each, "rank": place} for place, each in enumerate(shown, first + 1)]}


@post("/game/rank/user")
async def players(request, body):
    found = rows("select players.*, clan_id, teams.name clan_name from players left join members using(uid) left join "
                 "teams on id=clan_id order by players.level + endless desc, uid")
    return board(body, [{**look(each), "infinite_badge": each["endless"], "clan_id": each["clan_id"] or "",
                         "clan_name": each["clan_name"] or "", "icon": str(each["avatar"])} for each in found], 1000,
                 lambda each: is_robot(each["user_id"]) and not is_near(each["user_id"]))


@post("/game/rank/clan")
async def teams(request, body):
    found = sorted(map(summary, rows("select * from teams")), key=lambda team: -team["score"])
    return board(body, [{**team, "region": NEARBY if is_near(team["clan_id"]) else ""} for team in found], 100,
                 lambda team: team["tag"] != "Z" and not team["region"])
