"""Who is in which team, and what they say to each other."""
from serve import do, message, row, rows, table, tell

table("members", "uid text primary key, clan_id int")


@message(10010)
async def join(who, body):
    do("insert or replace into members values(?,?)", who.uid, body["clan_id"])
    return {}


@message(10017)
async def say(who, body):
    team = row("select clan_id from members where uid=?", who.uid) or {"clan_id": None}
    for member in rows("select uid from members where clan_id=? and uid<>?", team["clan_id"], who.uid):
        await tell(member["uid"], 10018, {"user_id": who.uid, "content": body["content"]})
    return {}
