"""The cups that players win in a run of the achievements. For each kind: a total, and what counts for the next cup."""
from players import chance, is_robot, listed, number, words
from serve import do, message, now, refuse, row, rows, table

DAY, LEVELS = 86400, 1550  # those behind which the endless ones begin
KINDS = ("abyssal_gem_quest", "one_shot", "tennis_duel", "ocean_treasure", "touchdown_battle",
         "champions_league", "propeller_chase", "water_race", "champions_clash")

table("achievements", "uid text, kind text, total int, current int, deadline int, primary key(uid, kind)")


@message(10077)
async def report(who, body):
    """Of two reports of a run the higher total stands, for each kind."""
    given, until = listed(body, "achievement"), number(body, "deadline", most=10**11)
    if not all(isinstance(each, dict) for each in given): refuse(400, "no achievements")
    values = {words(each, "name"): number(each, "value") for each in given}
    if until <= now(): return {}
    for kind in {name.removeprefix("current_") for name in values}:
        total, current = values.get(kind, 0), values.get("current_" + kind, 0)
        known = row("select * from achievements where uid=? and kind=? and deadline>?", who.uid, kind, now())
        is_new_run = not known or abs(known["deadline"] - until) > DAY
        if is_new_run or total > known["total"]:
            do("insert or replace into achievements values(?,?,?,?,?)", who.uid, kind, total, current, until)
    return {}


@message(10078)
async def cups(who, body):
    uid = words(body, "query_user_id") or who.uid
    if is_robot(uid):  # each is keen on one kind or two
        month = now() % (30 * DAY) / (30 * DAY)
        is_through = row("select 1 from players where uid=? and level>?", uid, LEVELS)
        found = [{"kind": kind, "total": int(24 * chance(uid, kind)**3 * month), "current": 0} for kind in KINDS
                 if kind != "champions_league" or is_through]
    else:
        found = rows("select * from achievements where uid=? and deadline>?", uid, now())
    return {"query_user_id": uid, "achievement": [
        {"name": prefix + each["kind"], "value": each[column]}
        for each in found for prefix, column in (("", "total"), ("current_", "current"))]}
