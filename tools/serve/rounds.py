"""When what runs. Events go by the game's own table of times, or the two would drift apart. One that has rounds on
the server adds its name:

    ROUNDS["gve_treasure"] = by_table(19)
"""
import calendar, time
from collections import namedtuple

from players import table_of, words
from serve import message, now, post

Run = namedtuple("Run", "round start end")  # the last that has begun: its number stays until the next one does
ROUNDS = {}                                 # by name: a function that tells the Run of a time
WEEK = 7 * 86400


def every(length, pause, first):
    def run_at(time):
        number = (time - first) // (length + pause)
        start = first + number * (length + pause)
        return Run(number + 1, start, start + length)
    return run_at


def by_table(id):
    each = next(each for each in table_of("TimeActivityOpenConfigTable") if each["ID"] == id)
    day, _, hour = each["Anchor"].partition(" ")
    first = calendar.timegm(time.strptime(f"{day} {hour or '00:00'}", "%Y-%m-%d %H:%M"))
    length = each["Duration"] * 60
    return every(length, WEEK - length if each["OpenType"] == 2 else each.get("Interval", 0) * 60, first)


ROUNDS["rank"] = every(4 * WEEK, 0, calendar.timegm((2024, 1, 1, 0, 0, 0)))  # the season of the leaderboards


def told(body):
    """Of the one that is asked for, or of all."""
    asked = words(body, "system_name")
    runs = {name: run_at(now()) for name, run_at in ROUNDS.items() if asked in ("", name)}
    return {"config": [{"system_name": name, "round": run.round, "start_time": run.start, "end_time": run.end}
                       for name, run in runs.items()]}


@message(10027)
async def activity_rounds(who, body): return told(body)


@post("/game/system_open/config")
async def open_systems(request, body): return {"user_id": words(body, "user_id"), "time": now(), **told(body)}
