"""Simulated players, so that one who plays alone isn't: 30 teams, and others on the boards.

They are the same on each server. Nothing moves until a player asks. Then his team catches up: what was due has been
done at its own time, from a list of plans. A day has its plans, and what somebody does makes new ones: whoever joins
is greeted, and a request for lives is answered. Their lines are in people.json; they say nothing that would need to
understand what a player wrote.
"""
import json, pathlib, random

import chat, serve, teams
from players import chance, is_robot, table_of
from serve import always, do, now, row, rows, table

SEED = 40
DAY, HOUR, MINUTE = 86400, 3600, 60
HERE = pathlib.Path(__file__).parent
TEAMS, LINES = json.loads((HERE / "people.json").read_text()).values()
ALONE = 900               # players without a team
LONGEST_AWAY = 10 * DAY   # what was before that, nobody remembers

table("robots", "uid text primary key, level int, daily real")  # how far they get in a day
table("plans", "clan_id text, time int, what text, more text", "clan_id")
table("lives", "clan_id text primary key, language text, message int default 0, answer int default 0")  # seen until


# --- who there is

class Crowd:
    """Draws new players, each with a name of his own as long as there are some."""
    looks, names, heads = table_of("RobotHeadIconTable"), table_of("AINamesTable")["Names"], table_of("HeadIconTable")

    def __init__(self, draw):
        self.draw, self.taken = draw, {each["name"] for each in rows("select name from players")}

    def name(self):
        for _ in range(20):
            first, second = self.draw.sample(self.names, 2)
            found = self.draw.choice([first, first + str(self.draw.randint(2, 99)), f"{first} {second[0]}", first + second,
                                      first.lower() + "_" + str(self.draw.randint(50, 99)), f"{first} {second}"])
            if len(found) <= 12 and found not in self.taken: break
        self.taken.add(found)
        return found

    def look(self, least, level):
        weight = "WeightA" if level > 400 else "WeightB"
        worn = [(each["ID"], each.get(weight, 0)) for each in self.looks if least <= each["ID"] < least + 10000]
        return self.draw.choices(*zip(*worn))[0]

    def add(self, level):
        uid, draw = f"R{self.draw.getrandbits(60):015X}", self.draw
        heads = [each["ID"] for each in self.heads if each["ID"] < 10000]
        do("insert into players(uid, since, name, level, avatar, frame, badge, name_style) values(?,?,?,?,?,?,?,?)", uid,
           now(), self.name(), level, draw.choice(heads), self.look(10000, level), self.look(20000, level) if level > 400 else 0,
           self.look(30000, level))
        do("insert into robots values(?,?,?)", uid, level, min(8, draw.expovariate(0.7)))
        return uid


def populate():
    draw = random.Random(SEED)
    crowd = Crowd(draw)
    for i, (name, language, tag, intro) in enumerate(TEAMS):
        middle = 22 * 1.17**i  # beginners' teams first, old hands last
        team, size = f"T{draw.getrandbits(60):015X}", draw.randint(25, 49)
        do("insert into teams(id, name, icon, intro, level, made, tag) values(?,?,?,?,?,?,?)", team, name,
           str(i % 20 + 1), intro, 0 if i < 24 else int(middle / 150) * 50, now() - draw.randint(30, 900) * DAY, tag)
        do("insert into lives(clan_id, language) values(?,?)", team, language)
        for place in range(size):
            is_old_hand = draw.random() < 0.06
            level = min(6000, middle * draw.lognormvariate(0, 0.3) * (draw.uniform(5, 15) if is_old_hand else 1))
            do("insert into members values(?,?,?,?)", crowd.add(max(20, int(level))), team,
               teams.LEADER if place == 0 else teams.CO_LEADER if place < 3 else teams.MEMBER, now() - (size - place) * DAY)
    for _ in range(ALONE): crowd.add(20 + int(draw.expovariate(1 / 400)))


climbed = 0  # when they last did


def climb():
    global climbed
    if not row("select 1 from robots limit 1"): populate()
    if 0 <= now() - climbed < HOUR: return
    climbed = now()
    do("update players set level=robots.level + cast(daily * (? - players.since) / ? as int) from robots "
       "where robots.uid=players.uid", now(), DAY)


@always
def meet(uid):
    if not serve.people: return
    climb()
    mine = row("select clan_id from members where uid=?", uid)
    if mine: catch_up(mine["clan_id"])


# --- what they do in a team with a player in it

DEEDS = {}


def deed(f): return DEEDS.__setitem__(f.__name__, f) or f
def plan(team, after, what, **more):
    do("insert into plans values(?,?,?,?)", team, now() + int(after), what, json.dumps(more))


def catch_up(team):
    """Does all that was due, each thing at its time."""
    if not row("select 1 from lives where clan_id=?", team): do("insert into lives(clan_id, language) values(?, 'en')", team)
    if not row("select 1 from plans where clan_id=? and what='day'", team): plan(team, 0, "day")
    react(team)
    present = now()
    while due := row("select rowid, * from plans where clan_id=? and time<=? order by time, rowid", team, present):
        do("delete from plans where rowid=?", due["rowid"])
        is_forgotten = due["time"] < present - LONGEST_AWAY
        if is_forgotten and due["what"] != "day": continue
        serve.moment = present - 3 * DAY if is_forgotten else due["time"]
        try:
            DEEDS[due["what"]](team, random.Random(f"{SEED} {due}"), **json.loads(due["more"]))
            react(team)
        finally:
            serve.moment = None


@teams.before_entering
def wake(team):
    """A player who comes finds that they have talked in the last days."""
    if not serve.people or row("select 1 from plans where clan_id=? and what='day'", team): return
    plan(team, -3 * DAY, "day")
    catch_up(team)


@deed
def day(team, draw):
    """Makes its plans."""
    plan(team, DAY, "day")
    do("delete from chat where clan_id=? and time<?", team, now() - 60 * DAY)
    size, is_open = len(teams.uids(team)), teams.find(team)["open"] == teams.OPEN
    for what, times in {
            "say": draw.randint(2, 3), "ask": draw.randint(2, 4), "streak": draw.random() < 0.3,
            "give": now() // DAY % 7 == int(7 * chance(team)),
            "come": is_open * (draw.randint(2, 4) if size < 25 else size < 48 and draw.random() < 0.5),
            "go": size > 28 and draw.random() < 0.4}.items():
        for _ in range(times): plan(team, draw.randrange(DAY), what)


def some(team, draw, but=()):
    """One of the simulated members, if there is one."""
    found = sorted(uid for uid in teams.uids(team) if is_robot(uid) and uid not in but)
    return draw.choice(found) if found else None


@deed
def say(team, draw, kind="chat", to="", uid=None):
    """Something that wasn't said lately; to somebody, when it is for him."""
    said = rows("select uid, more from chat where clan_id=? and kind='clan_msg' order by id desc limit 20", team)
    uid = uid if uid in teams.uids(team) else some(team, draw, [to, *[each["uid"] for each in said[:3]]])
    if not uid: return
    name = row("select name from players where uid=?", to)["name"] if to else ""
    lines = [line.format(name=name) for line in
             LINES[row("select language from lives where clan_id=?", team)["language"]][kind]]
    known = {json.loads(each["more"])["content"] for each in said}
    chat.post(team, uid, "clan_msg", content=draw.choice([line for line in lines if line not in known] or lines))


@deed
def ask(team, draw):
    uid = some(team, draw)
    if uid: chat.request(team, uid, chat.LIVES)


@deed
def streak(team, draw):
    uid, wins = some(team, draw), draw.choice([20, 20, 20, 50, 50, 100])
    if uid: chat.tell_milestone(team, uid, f"Achieved {wins} Streaks!", "streak_complete", streak_num=wins, text_id=23940)


@deed
def give(team, draw):
    uid = some(team, draw)
    if uid: chat.give(team, uid, chat.SEASON_GIFTS[0], now() + 3 * DAY)


@deed
def come(team, draw):
    """About as far as the player who came last; a few are much further."""
    if len(teams.uids(team)) >= min(48, teams.find(team)["num"] - 1): return
    newest = row("select level from members join players using(uid) where clan_id=? and uid not like 'R%' "
                 "order by joined desc", team)
    level = (newest["level"] if newest else 50) * draw.lognormvariate(0.1, 0.25) * (1 if draw.random() < 0.9 else 8)
    teams.enter(team, Crowd(draw).add(max(20, int(level))))


@deed
def go(team, draw):
    uid = some(team, draw)
    if row("select job from members where uid=?", uid)["job"] == teams.MEMBER: teams.leave(uid)


@deed
def answer(team, draw, message):
    """Helps, likes or claims."""
    each = row("select * from chat where id=? and clan_id=?", message, team)
    uid = each and some(team, draw, [each["uid"], *chat.answers(each)])
    if uid and (each["kind"] == "rich_message" or each["until"] > now()): chat.answer(each, uid)


def react(team):
    """Makes plans after what has been done since the last look."""
    seen = row("select * from lives where clan_id=?", team)
    for each in rows("select * from chat where clan_id=? and id>? order by id", team, seen["message"]):
        do("update lives set message=? where clan_id=?", each["id"], team)
        draw, late = random.Random(f"{SEED} {each['time']} {each['uid']}"), each["time"] - now()
        react_to(team, each, json.loads(each["more"]), draw, is_robot(each["uid"]),
                 lambda after, what, **more: plan(team, late + after, what, **more))
    for each in rows("select answers.*, chat.uid asker from answers join chat on chat.id=message where clan_id=? and "
                     "kind='help' and answers.id>? order by answers.id", team, seen["answer"]):
        do("update lives set answer=? where clan_id=?", each["id"], team)
        if is_robot(each["asker"]) and not is_robot(each["uid"]) and chance(each["time"]) < 0.6:
            plan(team, 40 + 400 * chance(each["id"]), "say", kind="thanks", to=each["uid"], uid=each["asker"])


def react_to(team, each, more, draw, is_robot, plan):
    uid, kind = each["uid"], each["kind"]
    if kind == "system_notice" and more["system_notice_type"] == "join":
        if is_robot and draw.random() < 0.6: plan(draw.uniform(1, 9) * MINUTE, "say", kind="arrival", uid=uid)
        for minutes in ([1, 7] if not is_robot else [12] if draw.random() < 0.4 else []):
            plan(draw.uniform(minutes, 3 * minutes) * MINUTE, "say", kind="greeting", to=uid)
    if kind == "help" and more["request_type"] == chat.LIVES:
        if is_robot:  # they leave some for players
            for _ in range(draw.randint(1, 3)): plan(draw.uniform(0.2, 3.5) * HOUR, "answer", message=each["id"])
            return
        plan(draw.uniform(20, 90), "answer", message=each["id"])
        for _ in range(more["max_num"] - 1): plan(draw.uniform(2, 29) * MINUTE, "answer", message=each["id"])
    if kind == "rich_message" and more["payload"].get("interaction", {}).get("enabled"):
        for _ in range(draw.randint(1, 4) if is_robot else draw.randint(4, 12)):
            plan(draw.uniform(1, 60) ** 1.5 * MINUTE, "answer", message=each["id"])
        if draw.random() < (0.4 if is_robot else 0.9): plan(draw.uniform(2, 20) * MINUTE, "say", kind="congratulation", to=uid)
    if kind == "share":
        for _ in range(draw.randint(5, 20)): plan(draw.uniform(0, 20) * HOUR, "answer", message=each["id"])
        if draw.random() < (0.3 if is_robot else 1): plan(draw.uniform(2, 30) * MINUTE, "say", kind="gift", to=uid)
