"""What players have won in a run of the achievements, by kind: a total, and what counts towards the next cup."""
from players import chance, is_robot, number, words
from serve import do, message, now, refuse, row, rows, table

DAY = 86400
KINDS = ("abyssal_gem_quest", "one_shot", "tennis_duel", "ocean_treasure", "touchdown_battle", "champions_league",
         "propeller_chase", "water_race", "champions_clash")

table("achievements", "uid text, kind text, total int, current int, deadline int, primary key(uid, kind)")


@message(10077)
async def report(who, body):
    """Of two reports of a run the higher total stands, for each kind."""
    given, until = body.get("achievement") or [], number(body, "deadline", most=10**11)
    if not isinstance(given, list) or len(given) > 50 or not all(isinstance(each, dict) for each in given):
        refuse(400, "no list of achievements")
    values = {words(each, "name"): number(each, "value") for each in given}
    if until <= now(): return {}
    for kind in {name.removeprefix("current_") for name in values}:
        total, known = values.get(kind, 0), row("select * from achievements where uid=? and kind=?", who.uid, kind)
        is_of_this_run = known and known["deadline"] > now() and abs(known["deadline"] - until) < DAY
        if not is_of_this_run or total > known["total"]:
            do("insert or replace into achievements values(?,?,?,?,?)", who.uid, kind, total,
               values.get("current_" + kind, 0), until)
    return {}


@message(10078)
async def of_player(who, body):
    uid = words(body, "query_user_id") or who.uid
    if is_robot(uid):  # some are keen on one kind
        month = now() % (30 * DAY) / (30 * DAY)
        found = [{"kind": kind, "total": int(24 * chance(uid, kind)**3 * month), "current": 0} for kind in KINDS]
    else:
        found = rows("select * from achievements where uid=? and deadline>?", uid, now())
    return {"query_user_id": uid, "achievement": [
        {"name": name, "value": value} for each in found
        for name, value in ((each["kind"], each["total"]), ("current_" + each["kind"], each["current"]))]}
