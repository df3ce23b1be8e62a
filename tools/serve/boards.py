"""Who is how far: players and teams, of the world and nearby. These lists are long, so they go by HTTP."""
from players import chance, is_robot, look, number, words
from serve import post, refuse, rows
from teams import summary

NEARBY = "Local"  # the region's name: nobody knows where a player is


def is_near(id): return not is_robot(id) or chance(id, "near") < 0.45


def board(body, key, found, most):
    """`found` is everybody, the best first."""
    scope, first = words(body, "scope"), number(body, "offset")
    if scope not in ("global", "region"): refuse(400, "no such board")
    if scope == "region": found = [each for each in found if is_near(each[key])]
    shown = found[first:min(first + number(body, "limit"), most)]
    return {"user_id": words(body, "user_id"), "region": NEARBY if scope == "region" else "",
            "ranking_list": [{**each, "rank": place} for place, each in enumerate(shown, first + 1)]}


@post("/game/rank/user")
async def players(request, body):
    return board(body, "user_id", [
        {**look(each), "infinite_badge": each["endless"], "icon": each["clan_icon"] or "",
         "clan_id": each["clan_id"] or "", "clan_name": each["clan_name"] or ""}
        for each in rows("select * from everybody order by level + endless desc, uid")], most=1000)


@post("/game/rank/clan")
async def teams(request, body):
    found = [{**summary(team), "region": NEARBY if is_near(team["id"]) else ""} for team in rows("select * from teams")]
    return board(body, "clan_id", sorted(found, key=lambda team: -team["score"]), most=100)
