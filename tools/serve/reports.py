"""What the game reports: how it is played. Each report is kept once, by its id, as the JSON that came.

With `./serve --data FILE` the file answers afterwards:

    sqlite3 FILE "select * from levels where level=37"     tries and wins; how many at the first try, and with how many
                                                           moves left
    sqlite3 FILE "select * from left_after"                the level that players reached last, of those gone for a week
    sqlite3 FILE "select * from slow_phones"               on which it stutters
    sqlite3 FILE "select * from errors"                    which struck most, by version
    sqlite3 FILE "select * from always_same"               parameters that never took a second value: they tell nothing
"""
import base64, json, struct

from cryptography.hazmat.primitives import padding
from cryptography.hazmat.primitives.ciphers import Cipher, algorithms, modes

from serve import Refused, call, do, message, row, say, table, view

KEY = b"open-secret-here"  # the game has the same in its settings

table("crashes", "id text primary key, version text, player text, message text, trace text")
table("adverts", "id text primary key, event text, format text, network text, ecpm real, player text, made int")
table("reports", "id text primary key, name text, player text, level int, made text, body text", "name")


def of(name): return f"json_extract(body, '$.{name}')"


view("levels", f"""select level, count(*) tries, count(distinct player) players, sum(won) wins,
  sum(won and attempt=1) first_try_wins, avg(case when won and attempt=1 then moves_left end) moves_left
  from (select {of('game_current_level')} level, player, {of('status')}='complete' won,
        {of('game_attempt_time')} attempt, {of('game_remain_step')} moves_left from reports where name='game_end')
  group by level""")
view("left_after", """select level, count(*) players from (select max(level) level, max(made) last from reports
  group by player) where last < date('now', '-7 days') group by level order by players desc""")
view("slow_phones", f"""select {of('device_info_mobile_model')} model, count(*) reports, avg({of('medianFps')}) frames
  from reports where name='GameEnd_FPS_Info' group by model order by reports desc""")
view("errors", f"""select {of('app_info_version_name')} version, {of('es_exception_condition')} error, count(*) times,
  count(distinct player) players from reports where name='app_exception' group by version, error
  order by version desc, times desc""")

view("always_same", """with told as (select name, key, value from reports, json_each(body)),
  facts as (select key from told group by key having count(distinct name) > 0.9 * (select count(distinct name) from reports))
  select name report, key parameter, min(value) value, count(*) reports from told where key not in facts
  group by name, key having count(distinct value) = 1 and reports > 9 order by reports desc""")


def read(text):
    cipher = Cipher(algorithms.AES(KEY), modes.ECB()).decryptor()
    plain = cipher.update(base64.b64decode(text, validate=True)) + cipher.finalize()
    end = padding.PKCS7(128).unpadder()
    return json.loads(end.update(plain) + end.finalize())


@call("POST", "/datalog", raw=True)
async def events(request, body):
    try: events = read(body)["events"]
    except (ValueError, KeyError) as e: raise Refused("unreadable", 400) from e
    for each in events:
        do("insert or ignore into reports values(?,?,?,?,?,?)", each["event_id"], each["action"], each["user_pseudo_id"],
           each["achieve_level"], each["app_event_timestamp"], json.dumps(each, ensure_ascii=False))
    say(f"{events[0]['device_info_mobile_model']}, level {events[-1]['achieve_level']}: "
        + ", ".join(each["action"] for each in events))
    return ""


@call("POST", "/crash", raw=True)
async def crash(request, body):
    told = json.loads(body)
    do("insert or ignore into crashes values(?,?,?,?,?)", *(told[each] for each in ("id", "version", "user", "message", "trace")))
    say(f"crash of version {told['version']}: {told['message']}")
    return ""


def fields(body):
    """The fields of a binary record by their numbers; of repeated ones the last."""
    found, at = {}, 0

    def number():
        nonlocal at
        value = shift = 0
        while True:
            byte, at = body[at], at + 1
            value |= (byte & 127) << shift
            shift += 7
            if byte < 128: return value

    while at < len(body):
        tag = number()
        if tag & 7 == 0: found[tag >> 3] = number()
        elif tag & 7 == 1: found[tag >> 3], at = struct.unpack_from("<d", body, at)[0], at + 8
        elif tag & 7 == 2:
            size = number()
            found[tag >> 3], at = body[at:at + size], at + size
        else: raise Refused("unreadable", 400)
    return found


@call("POST", "/collector/api/v1/g_event", raw=True)
async def advert(request, body):
    try: event = fields(body)
    except IndexError as e: raise Refused("unreadable", 400) from e
    meta = fields(event.get(40, b""))
    name, of_advert, player, form, network = (given.get(tag, b"").decode() for given, tag in
                                              ((event, 2), (event, 39), (event, 7), (meta, 2), (meta, 3)))
    do("insert or ignore into adverts values(?,?,?,?,?,?,?)", f"{player} {of_advert} {name} {event[4]}", name, form, network,
       meta.get(9, 0), player, event[4])
    say(f"advert: {name} {form} {network}")
    return ""


@message(10065)
async def install(who, body):
    """Which campaign brought this install, as far as its reports say."""
    known = row(f"""select {of('user_property_af_campaign')} campaign, {of('user_property_af_media_source')} media_source
                from reports where {of('appsflyer_id')}=? order by made desc""", body["af_id"])
    return {"af_ad": "", "attributed_touch_time": "", **(known or {"campaign": "", "media_source": "organic"})}
