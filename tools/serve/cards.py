"""Cards that friends and members of a team give each other, unasked or for a request in the chat.

Who gets one finds it in his list until he has claimed it. Simulated members have every card, and answer requests.
"""
from friends import friends
from players import look, number, own_team, part, words
from serve import do, message, now, refuse, row, rows, table, tell

LAST_CARD, AT_ONCE = 144, 50

table("cards", "id integer primary key, gift text unique, uid text, giver text, card int, time int, taken int default 0",
      "uid")


def waiting(uid):
    found = rows("select * from cards where uid=? and not taken order by id limit ?", uid, AT_ONCE)
    def gift(each):
        told = look(row("select * from everybody where uid=?", each["giver"]))
        return {"id": each["card"], "count": 1, "gift_user_id": each["giver"], "gift_user_name": told["user_name"],
                **{key: told[key] for key in ("is_season_vip", "avatar", "avatar_frame_id", "avatar_badge", "name_style")}}
    return {"card_list": [gift(each) for each in found]}


def give(gift, uid, giver, card):
    """Given again by the same under the same name, it is the same."""
    gift = f"{giver} {gift}"
    if row("select 1 from cards where gift=?", gift): return
    do("insert into cards(gift, uid, giver, card, time) values(?,?,?,?,?)", gift, uid, giver, card, now())
    tell(uid, 10124, waiting(uid))


@message(10123)
async def send(who, body):
    uid, card = words(body, "gifted_user_id"), number(part(body, "card_info"), "id", 1, LAST_CARD)
    is_mate = own_team(uid) and own_team(uid) == own_team(who.uid)
    if uid == who.uid or not (is_mate or uid in friends(who.uid)): refuse(10025, "he is no friend, and in no team with him")
    give(words(body, "gift_id") or str(now()), uid, who.uid, card)
    return {"status": 0}


@message(10124)
async def received(who, body): return waiting(who.uid)


@message(10125)
async def claim(who, body):
    card = part(body, "card_info")
    found = row("select id from cards where uid=? and giver=? and card=? and not taken order by id", who.uid,
                words(body, "gift_user_id"), number(card, "id", 1, LAST_CARD))
    if not found: refuse(10025, "there is no such card")
    do("update cards set taken=1 where id=?", found["id"])
    return {"card_info": {"id": str(card["id"]), "count": 1}}
