"""Gifts that make up for something, an outage for example. Whoever runs the server writes them, a row for each player:

    POST /control {"sql": "insert into compensations(uid, content) select uid, '[{\"item_id\": \"11\", \"num\": 500}]' from players"}

"desc" is the id of a text; without one the game says that we are sorry.
"""
import json

from players import words
from serve import always, do, message, now, online, refuse, row, rows, table, tell

MONTH = 30 * 86400

table("compensations", "id integer primary key, uid text, desc text default '', content text default '[]', "
      "claimed int default 0", "uid")


@always
def name_them(uid):
    """When they have changed. One just claimed is still named: its answer may be lost. The game knows what it has."""
    who = online.get(uid)
    due = [str(each["id"]) for each in rows(
        "select id from compensations where uid=? and (not claimed or claimed>?) order by id", uid, now() - MONTH)]
    if not who or due == getattr(who, "compensations", []): return
    who.compensations = due
    tell(uid, 10088, {"compensations": due})


@message(10089)
async def claim(who, body):
    gift = row("select * from compensations where id=? and uid=?", words(body, "compensation_id"), who.uid)
    if not gift or 0 < gift["claimed"] <= now() - MONTH: refuse(404, "no such compensation")
    do("update compensations set claimed=? where id=? and not claimed", now(), gift["id"])
    return {"compensation": {"compensation_id": str(gift["id"]), "desc": gift["desc"],
                             "content": json.loads(gift["content"])}}
