"""Simulated players, so that one who plays alone isn't: 30 teams, and others on the boards.

They are the same on each server. Nothing moves until a player asks. Then his team catches up: what was due has been
done at its own time, from a list of plans. A day has its plans, and what somebody does makes new ones: whoever joins
is greeted, and a request for lives is answered. Their lines are in people.json; they say nothing that would need to
understand what a player wrote.
"""
import contextlib, json, pathlib, random

import chat, serve, teams
from players import chance, is_robot, own_team, table_of
from serve import always, do, now, row, rows, table

SEED = 40
MINUTE, HOUR, DAY = 60, 3600, 86400
TEAMS, LINES = json.loads((pathlib.Path(__file__).parent / "people.json").read_text()).values()
ALONE = 900               # players without a team
FAR, LAST_LEVEL = 3000, 6000
FIRST_COME = 1, 3, 7, 15, 30, 50, 80, 120, 170  # minutes after a player has founded a team
LONGEST_AWAY = 10 * DAY   # what was before that, nobody remembers

table("robots", "uid text primary key, level int, daily real")  # how many levels they win in a day
table("plans", "clan_id text, time int, what text, more text", "clan_id")
table("lives", "clan_id text primary key, language text, message int default 0, answer int default 0")  # seen


# --- who there is

class Crowd:
    """Draws new players, each with a name of his own as long as there are some."""
    looks, names = table_of("RobotHeadIconTable"), table_of("AINamesTable")["Names"]
    heads = [each["ID"] for each in table_of("HeadIconTable") if each["ID"] < 10000]

    def __init__(self, draw):
        self.draw, self.taken = draw, {each["name"] for each in rows("select name from players")}

    def name(self):
        for _ in range(20):
            first, second = self.draw.sample(self.names, 2)
            small, large = self.draw.randint(2, 49), self.draw.randint(50, 99)
            found = self.draw.choice([first, f"{first}{small}", f"{first} {second[0]}", f"{first} {second}",
                                      f"{first}{second}", f"{first.lower()}_{large}"])
            if len(found) <= 12 and found not in self.taken: break
        self.taken.add(found)
        return found

    def look(self, least, level):
        weight = "WeightA" if level > 400 else "WeightB"
        worn = [(each["ID"], each.get(weight, 0)) for each in self.looks if least <= each["ID"] < least + 10000]
        return self.draw.choices(*zip(*worn))[0]

    def add(self, level):
        if level > FAR: level = LAST_LEVEL - (LAST_LEVEL - FAR) * FAR / level  # few are there, and not all at one
        uid, level = f"R{self.draw.getrandbits(60):015X}", max(20, int(level))
        badge = self.look(20000, level) if level > 400 else 0
        do("insert into players(uid, since, name, level, avatar, frame, badge, name_style) values(?,?,?,?,?,?,?,?)",
           uid, now(), self.name(), level, self.draw.choice(self.heads), self.look(10000, level), badge,
           self.look(30000, level))
        do("insert into robots values(?,?,?)", uid, level, min(8, self.draw.expovariate(0.7)))
        return uid


def populate():
    draw = random.Random(SEED)
    crowd = Crowd(draw)
    for i, (name, language, tag, intro) in enumerate(TEAMS):
        middle = 22 * 1.17**i  # beginners' teams first, old hands last
        team, size, age = f"R{draw.getrandbits(60):015X}", draw.randint(25, 49), draw.randint(100, 900)
        do("insert into teams(id, name, icon, intro, level, made, tag) values(?,?,?,?,?,?,?)", team, name,
           str(i % 20 + 1), intro, 0 if i < 24 else int(middle / 150) * 50, now() - age * DAY, tag)
        do("insert into lives(clan_id, language) values(?,?)", team, language)
        for place in range(size):
            far = draw.uniform(5, 15) if draw.random() < 0.06 else 1
            uid = crowd.add(middle * draw.lognormvariate(0, 0.3) * far)
            job = teams.LEADER if place == 0 else teams.CO_LEADER if place < 3 else teams.MEMBER
            do("insert into members values(?,?,?,?)", uid, team, job, now() - (size - place) * DAY)
    for _ in range(ALONE): crowd.add(20 + draw.expovariate(1 / 400))


climbed = 0  # when they last did


def climb():
    global climbed
    if not row("select 1 from robots limit 1"): populate()
    if 0 <= now() - climbed < HOUR: return
    climbed = now()
    do("update players set level=robots.level + cast(daily * (? - since) / ? as int) from robots "
       "where robots.uid=players.uid", now(), DAY)


@always
def meet(uid):
    if not serve.people: return
    climb()
    team = own_team(uid)
    if team: catch_up(team)


# --- what they do in a team with a player in it

DEEDS = {}


def deed(f): return DEEDS.__setitem__(f.__name__, f) or f


def plan(team, after, what, **more):
    do("insert into plans values(?,?,?,?)", team, now() + int(after), what, json.dumps(more))


def catch_up(team):
    """Does all that was due, each thing at its time."""
    do("insert or ignore into lives(clan_id) values(?)", team)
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
    """A player who comes finds that they have talked in the last days. Into a team that he founds others come soon."""
    if not serve.people or row("select 1 from plans where clan_id=? and what='day'", team): return
    is_old = bool(teams.uids(team))
    plan(team, -3 * DAY if is_old else 0, "day")
    for minutes in [] if is_old else FIRST_COME: plan(team, minutes * MINUTE, "come")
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


def language_of(team):
    """Its own, or that of the player who has founded it, as far as there are lines."""
    spoken = row("select coalesce(language, (select everybody.language from everybody where clan_id=lives.clan_id and "
                 "not is_robot order by joined limit 1)) it from lives where clan_id=?", team)["it"]
    return spoken if spoken in LINES else "en"


@deed
def say(team, draw, kind="chat", to="", uid=None):
    """Something that wasn't said lately; to somebody, when it is for him."""
    if to and to not in teams.uids(team): return  # he has gone meanwhile
    said = rows("select uid, more from chat where clan_id=? and kind='clan_msg' order by id desc limit 20", team)
    uid = uid if uid in teams.uids(team) else some(team, draw, [to, *[each["uid"] for each in said[:3]]])
    if not uid: return
    name = row("select name from players where uid=?", to)["name"] if to else ""
    lines = [line.format(name=name) for line in LINES[language_of(team)][kind]]
    known = {json.loads(each["more"])["content"] for each in said}
    chat.post(team, uid, "clan_msg", content=draw.choice([line for line in lines if line not in known] or lines))


@deed
def ask(team, draw):
    uid = some(team, draw)
    if uid: chat.request(team, uid, chat.LIVES)


@deed
def streak(team, draw):
    uid, wins = some(team, draw), draw.choice([20, 20, 20, 50, 50, 100])
    text = f"Achieved {wins} Streaks!"
    if uid: chat.tell_milestone(team, uid, text, "streak_complete", streak_num=wins, text_id=23940)


@deed
def give(team, draw):
    uid = some(team, draw)
    if uid: chat.give(team, uid, chat.SEASON_GIFTS[0], now() + 3 * chat.DAY)


@deed
def come(team, draw):
    """About as far as the player who came last; a few are much further. Nobody walks into a closed team."""
    wanted = teams.find(team)
    if wanted["open"] != teams.OPEN or len(teams.uids(team)) >= min(48, wanted["num"] - 1): return
    newest = row("select level from everybody where clan_id=? and not is_robot order by joined desc", team)
    level = (newest["level"] if newest else 50) * draw.lognormvariate(0.1, 0.25)
    teams.enter(team, Crowd(draw).add(level * 8 if draw.random() < 0.1 else level))


@deed
def go(team, draw):
    uid = some(team, draw)
    if row("select 1 from members where uid=? and job=?", uid, teams.MEMBER): teams.leave(uid)


@deed
def answer(team, draw, message):
    """Helps, likes or claims."""
    each = row("select * from chat where id=? and clan_id=?", message, team)
    uid = each and some(team, draw, [each["uid"], *chat.answers(each)])
    if uid and (each["kind"] == "rich_message" or each["until"] > now()):
        with contextlib.suppress(serve.Refused): chat.answer(each, uid)  # he has found another partner


@deed
def thank(team, draw, message):
    """Whoever thanks for a gift has taken it."""
    gift = row("select * from chat where id=? and clan_id=? and until>?", message, team, now())
    uid = gift and some(team, draw, [gift["uid"], *chat.answers(gift)])
    if not uid: return
    chat.answer(gift, uid)
    say(team, draw, kind="gift", to=gift["uid"], uid=uid)


# --- what somebody did, and what they make of it

def react(team):
    seen = row("select * from lives where clan_id=?", team)
    for each in rows("select * from chat where clan_id=? and id>? order by id", team, seen["message"]):
        do("update lives set message=? where clan_id=?", each["id"], team)
        react_to(team, each)
    helped = rows("select answers.*, chat.uid asker from answers join chat on chat.id=message where clan_id=? and "
                  "kind='help' and answers.id>? order by answers.id", team, seen["answer"])
    for each in helped:
        do("update lives set answer=? where clan_id=?", each["id"], team)
        if is_robot(each["asker"]) and not is_robot(each["uid"]) and chance(each["time"]) < 0.6:
            plan(team, 40 + 400 * chance(each["id"]), "say", kind="thanks", to=each["uid"], uid=each["asker"])


def react_to(team, said):
    uid, more, simulated = said["uid"], json.loads(said["more"]), is_robot(said["uid"])
    draw = random.Random(f"{SEED} {said['time']} {uid}")
    def later(least, most, what, **more): plan(team, said["time"] - now() + draw.uniform(least, most), what, **more)
    def answers(least, most, times):
        for _ in range(times): later(least, most, "answer", message=said["id"])
    match said["kind"]:
        case "system_notice" if more["system_notice_type"] == "join":
            if simulated and draw.random() < 0.6: later(MINUTE, 9 * MINUTE, "say", kind="arrival", uid=uid)
            if row("select 1 from members where uid=? and job=?", uid, teams.LEADER): return  # it is his own
            if not simulated: later(MINUTE, 4 * MINUTE, "say", kind="greeting", to=uid)
            if not simulated or draw.random() < 0.4: later(10 * MINUTE, 25 * MINUTE, "say", kind="greeting", to=uid)
        case "help" if more["request_type"] == chat.LIVES and simulated:
            answers(10 * MINUTE, 3.5 * HOUR, draw.randint(1, 3))  # they leave some for players
        case "help" if more["request_type"] == chat.LIVES:
            answers(20, 65, 1)  # he hears of it with his next heartbeat
            answers(2 * MINUTE, 29 * MINUTE, more["max_num"] - 1)
        case "help" if more["request_type"] in (chat.CARD, chat.ACTIVITY) and not simulated:
            answers(5 * MINUTE, 3 * HOUR, 1)
        case "rich_message" if more["payload"].get("interaction", {}).get("enabled"):
            answers(2 * MINUTE, HOUR, draw.randint(1, 2) if simulated else draw.randint(2, 6))
            answers(HOUR, 8 * HOUR, draw.randint(0, 2) if simulated else draw.randint(2, 6))
            if draw.random() < (0.4 if simulated else 0.9):
                later(2 * MINUTE, 20 * MINUTE, "say", kind="congratulation", to=uid)
        case "share":
            answers(MINUTE, 20 * HOUR, draw.randint(5, 20))
            if draw.random() < (0.3 if simulated else 1): later(2 * MINUTE, 30 * MINUTE, "thank", message=said["id"])
