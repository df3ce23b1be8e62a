"""Who a player is to others, and how what he sends is read."""
import json, pathlib, re, zlib

import serve
from serve import do, message, now, refuse, row, table, view

table("players", "uid text primary key, since int default 0, name text default '', level int default 1, "
      "avatar int default 0, frame int default 10001, season_frame int default 0, "
      "badge int default 0, name_style int default 0, vip_until int default 0, medal int default 0, "
      "medal_until int default 0, language text default ''")
view("everybody", "select players.*, players.uid like 'R%' is_robot, clan_id, job, joined, teams.name clan_name, teams.icon clan_icon, "
     "coalesce(cups, 0) endless from players left join members using(uid) left join teams on teams.id=clan_id "
     "left join endless on endless.uid=players.uid and endless.round=endless_round()")


# --- what he sends: anybody may send anything

def words(body, key, most=40):
    """A text, as it came: so many letters at most."""
    value = body.get(key) or ""
    if isinstance(value, int): value = str(value)
    if not isinstance(value, str): refuse(400, f"{key} is no text")
    if len(value) > most: refuse(400, f"{key} is too long")
    return value.encode(errors="replace").decode()


def name(body, key):
    value = words(body, key)
    return value if 0 < len(value) <= 12 else refuse(400, f"{key} is too short or too long")


def number(body, key, least=0, most=10**9):
    value = body.get(key) or 0
    if isinstance(value, str) and re.fullmatch("-?[0-9]{1,12}", value): value = int(value)
    if not isinstance(value, int) or not least <= value <= most: refuse(400, f"{key} is no number for it")
    return int(value)


def part(body, key):
    value = body.get(key) or {}
    return value if isinstance(value, dict) else refuse(400, f"{key} is no object")


def listed(body, key, most=50):
    value = body.get(key) or []
    return value if isinstance(value, list) and len(value) <= most else refuse(400, f"{key} is no list, or too long")


# --- simulated players

def is_robot(id): return id.startswith("R")


def chance(*what):
    """From 0 to 1, and always the same for the same."""
    return zlib.crc32(repr(what).encode()) / 2**32


def table_of(name):
    """Of the game, with what its features add in files of their own."""
    place = pathlib.Path(__file__).parents[2] / "content/tables"
    main, *more = [json.loads(re.sub(r"(?m)(^|\s)//.*$", "", file.read_text()))
                   for file in [place / f"{name}.json", *sorted((place / name).glob("*.json"))]]
    return sum(more, main) if more else main


# --- how others see him

def own_team(uid):
    found = row("select clan_id from members where uid=?", uid)
    return found and found["clan_id"]


def team_of(uid): return own_team(uid) or refuse(10020, "in no team")
def is_online(uid): return uid in serve.online or is_robot(uid) and chance(uid, now() // 1200) < 0.2


def look(player):
    """What every list of players tells of each, under the same names."""
    is_vip = player["vip_until"] > now()
    return {"user_id": player["uid"], "user_name": player["name"], "main_level": player["level"],
            "is_season_vip": is_vip, "avatar": player["avatar"], "avatar_badge": str(player["badge"]),
            "avatar_frame_id": str(is_vip and player["season_frame"] or player["frame"]),
            "name_style": player["name_style"], "social_profile": [],
            "medal": player["medal"] if player["medal_until"] > now() else 0}


def frames(player):
    return {"avatar_frame_ids": [str(player[key]) for key in ("frame", "season_frame") if player[key]]}


@message(10004)
async def set_name(who, body):
    do("update players set name=? where uid=?", name(body, "name"), who.uid)
    return {}


@message(10074)
async def set_head(who, body):
    frame = part(body, "avatar_frame")
    do("update players set avatar=?, badge=?, name_style=? where uid=?", number(body, "avatar", -2),
       number(body, "avatar_badge"), number(body, "name_style", -1), who.uid)
    worn = "season_frame=?" if frame.get("type") == "season_vip" else "season_frame=0, frame=?"
    if number(frame, "id"): do(f"update players set {worn} where uid=?", number(frame, "id"), who.uid)
    return frames(row("select * from players where uid=?", who.uid))


@message(10024)
async def basic_info(who, body):
    """His own, unless he names another."""
    asked = words(body, "query_user_id") or words(body, "user_id") or who.uid
    player = row("select * from players where uid=?", asked) or refuse(20008, "nobody has this id")
    return {**look(player), **frames(player), "name": player["name"]}


@message(10031)
async def reached_level(who, body):
    do("update players set level=? where uid=?", number(body, "main_level", 1, 10**6), who.uid)
    return {"user_id": who.uid, "main_level": number(body, "main_level")}


@message(10026)
async def server_time(who, body): return {"time": now(), "user_id": who.uid}


@message(10109)
async def sign_out(who, body):
    serve.online.pop(who.uid, None)
    who.uid = None
    return {}
