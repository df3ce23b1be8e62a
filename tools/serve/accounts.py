"""Players, their sign-ins and what the cloud keeps of them."""
import uuid

import friends, serve, teams
from serve import Refused, call, do, message, player, post, row, rows, table

DATE = "datetime(now(), 'unixepoch')"  # as the cloud writes it

table("accounts", "uid text primary key, app text")
table("sessions", "token text primary key, uid text")  # one for each phone
table("signins", "app text, channel text, id text, uid text, primary key(app, channel, id)")
table("proofs", "text text primary key")  # of the games service, which were used
table("deleted", "uid text primary key")  # phones on which he still plays are told
table("storage", "uid text, key text, value text, made text, changed text, primary key(uid, key)")


def account(uid):
    linked = rows("select channel, id from signins where uid=? and channel<>'device'", uid)
    return {"uid": uid, "social_accounts": [{"platform": each["channel"], "id": each["id"]} for each in linked]}


def person(request, body):
    """Who has signed in, and where. A service's word for it doesn't last."""
    channel, given = next((key, value) for key, value in body.items() if isinstance(value, dict))
    if 0 < given.get("expiration_date", 0) < serve.now(): raise Refused("account.token_expired", 401)
    if channel == "google_play_games": prove(given["player_id"], given.get("auth_code", ""))
    return request["app"], channel, given.get("id") or given.get("player_id")


def prove(gamer, proof):
    """The trial's games service names him in it. It holds once."""
    if not proof.startswith(gamer + " ") or row("select 1 from proofs where text=?", proof):
        raise Refused("account.invalid_auth_code")
    do("insert into proofs values(?)", proof)


@post("/qn/user/login")
async def login(request, body):
    known = person(request, body)
    found = row("select uid from signins where app=? and channel=? and id=?", *known)
    uid, token = found["uid"] if found else "P" + uuid.uuid4().hex[:15].upper(), uuid.uuid4().hex
    if not found:
        do("insert into accounts values(?,?)", uid, request["app"])
        do("insert into signins values(?,?,?,?)", *known, uid)
    do("insert into sessions values(?,?)", token, uid)
    return {"user": {**account(uid), "session": {"session_token": token}, "is_new_user": not found}}


@call("GET", "/qn/user/me")
async def me(request, body): return {"user": account(player(request))}


@post("/qn/user/me/socialaccount")
async def link(request, body):
    uid, (app, channel, id) = player(request), person(request, body)
    owner = row("select uid from signins where app=? and channel=? and id=?", app, channel, id)
    if owner and owner["uid"] != uid: raise Refused("account.sp_linked_another")
    if not owner and row("select 1 from signins where uid=? and channel=?", uid, channel):
        raise Refused("account.sp_linked_platform")
    do("insert or ignore into signins values(?,?,?,?)", app, channel, id, uid)
    return {}


@call("DELETE", "/qn/user/me/socialaccount/{channel}/{id}")
async def unlink(request, body):
    do("delete from signins where uid=? and channel=? and id=?", player(request), request.match_info["channel"],
       request.match_info["id"])
    return {}


@post("/qn/user/me/deactivate")
async def deactivate(request, body):
    forget(player(request))
    return {}


def forget(uid):
    """Nobody finds him any more. His team gets another leader. His sessions are left: other phones learn why they ended."""
    if row("select 1 from members where uid=?", uid): teams.leave(uid)
    friends.forget(uid)
    for kept in ("signins", "storage", "accounts", "players", "chat"):
        do(f"delete from {kept} where uid=?", uid)
    do("insert or ignore into deleted values(?)", uid)


# --- what the cloud keeps: texts by their keys

def item(kept):
    return {"category": 1, "content_key": kept["key"], "content_value": kept["value"],
            "created_time": kept["made"], "updated_time": kept["changed"]}


def change(uid, items):
    """All of them, or none."""
    for each in items:
        if not row("select 1 from storage where uid=? and key=?", uid, each["content_key"]):
            raise Refused("item_not_found", 404)
    for each in items:
        do(f"update storage set value=?, changed={DATE} where uid=? and key=?", each["content_value"], uid,
           each["content_key"])
    return {}


def make(uid, items):
    """What is there is never made anew."""
    for each in items:
        if row("select 1 from storage where uid=? and key=?", uid, each["content_key"]):
            raise Refused("item_already_exists", 409)
    for each in items:
        do(f"insert into storage values(?,?,?,{DATE},{DATE})", uid, each["content_key"],
           each["content_value"])
    return {}


@call("GET", "/qn/user/me/storage")
async def all_items(request, body):
    size, page = int(request.query.get("per_page", 30)), int(request.query.get("page", 1))
    return {"storages": [item(each) for each in rows("select * from storage where uid=? order by key limit ? offset ?",
                                                     player(request), size, size * (page - 1))]}


@call("GET", "/qn/user/me/storage/{key}")
async def get(request, body):
    kept = row("select * from storage where uid=? and key=?", player(request), request.match_info["key"])
    if not kept: raise Refused("item_not_found", 404)
    return {"storage": item(kept)}


@call("PUT", "/qn/user/me/storage/{key}")
async def put(request, body):
    return change(player(request), [{**body, "content_key": request.match_info["key"]}])


@post("/qn/user/me/storage")
async def create(request, body): return make(player(request), [body])


@call("PUT", "/qn/user/me/text_storage/bulk")
async def put_all(request, body): return change(player(request), body["storages"])


@post("/qn/user/me/text_storage/bulk")
async def create_all(request, body): return make(player(request), body["storages"])


@call("DELETE", "/qn/user/me/storage/{key}")
async def delete(request, body):
    do("delete from storage where uid=? and key=?", player(request), request.match_info["key"])
    return {}


@call("DELETE", "/qn/user/me/storage")
async def delete_all(request, body):
    do("delete from storage where uid=?", player(request))
    return {}


@post("/game/login/current_time")
async def current_time(request, body): return {"time": serve.now()}


@message(serve.LOGIN)
async def hello(who, body):
    found = row("select uid from sessions where token=?", body["session_token"])
    if not found: serve.refuse(3)
    if row("select 1 from deleted where uid=?", found["uid"]): serve.refuse(20007, "the account was deleted")
    who.uid = found["uid"]
    do("insert or ignore into players(uid, since) values(?,?)", who.uid, serve.now())
    serve.online[who.uid] = who
    return {"user_id": who.uid}
