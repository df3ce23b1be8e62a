"""What teams bring together in a round of an event, and against whom.

Members report totals, so a repeated report does no harm, and the highest stands. Simulated members and teams follow
the players': they come closer to a multiple of what those have, until the round ends. Then all stays as it is.
"""
from players import chance, is_robot, look, team_of
from rounds import ROUNDS, WEEK
from serve import do, now, refuse, row, rows, table

HOUR = 3600
FASTEST_WIN = 20       # seconds
HALF_WAY = 1.5 * HOUR  # in this time they make good half of what they lack
CREW = 2               # the simulated members of a team bring this many times what its players do
MOST_REAL = 10         # teams with players in a group

# A group of teams is a match. multiple: of the players' points, for a simulated team; null for one with players.
# reached: what simulated ones have, of the team or in it.
table("entrants", "event text, round int, match text, clan_id text, multiple real, reached real, time int, "
      "primary key(event, round, match, clan_id)", "clan_id", "match")
table("departures", "uid text, clan_id text, time int", "uid")  # who has left a team, and when
table("team_scores", "event text, round int, uid text, clan_id text, score int, level int, time int, "
      "primary key(event, round, uid)", "clan_id")


class Event:
    """win: what a level usually brings; most: what it can bring, with all that doubles it; size: teams in a match."""

    def __init__(self, name, run_at, win, most, size=1):
        self.name, self.run_at, self.win, self.most, self.size = name, run_at, win, most, size
        ROUNDS[name] = run_at

    def run(self): return self.run_at(now())

    def run_of(self, round):
        """That one or, for 0, the last that has begun."""
        run = self.run()
        while 1 <= round < run.round: run = self.run_at(run.start - 1)
        return run

    def passed(self, run):
        """How much of it, from 0 to 1."""
        return (min(now(), run.end) - run.start) / (run.end - run.start)

    # --- who is against whom

    def own(self, run, team):
        """The entry of a team with players. With their first question it gets opponents."""
        found = row("select * from entrants where event=? and round=? and clan_id=? and multiple is null", self.name,
                    run.round, team)
        if found: return found
        for old in ("entrants", "team_scores", "departures"): do(f"delete from {old} where time<?", now() - 4 * WEEK)
        match = self.place_among_players(run, team) or f"{self.name}-{run.round}-{team}"
        self.enter(run, match, team, None)
        inside = {each["clan_id"] for each in rows("select clan_id from entrants where match=?", match)}
        simulated = {each["id"] for each in rows("select id from teams where not exists (select 1 from everybody "
                                                 "where clan_id=id and not is_robot)")}
        others = sorted(simulated - inside, key=lambda other: chance(other, match))
        for place, other in enumerate(others[:self.size - len(inside)]):
            self.enter(run, match, other, self.multiple(match, place))
        return self.own(run, team)

    def enter(self, run, match, team, multiple):
        do("insert into entrants values(?,?,?,?,?,0,?)", self.name, run.round, match, team, multiple, run.start)

    def place_among_players(self, run, team):
        """Where there is room in a match, or a simulated team that can still be replaced."""
        for each in rows("select match, count(*) teams, count(multiple) simulated, min(multiple) weakest "
                         "from entrants where event=? and round=? group by match", self.name, run.round):
            is_full = each["teams"] == self.size
            if each["teams"] - each["simulated"] >= MOST_REAL or is_full and not each["simulated"]: continue
            if is_full and self.size == 2 and self.has_begun(each["match"]): continue
            do("delete from entrants where match=? and clan_id=?", each["match"], team)
            if is_full: do("delete from entrants where match=? and multiple=?", each["match"], each["weakest"])
            return each["match"]

    def has_begun(self, match):
        found = rows("select uid from entrants join team_scores using(event, round, clan_id) where match=? and score>0",
                     match)
        return not all(is_robot(each["uid"]) for each in found)

    def multiple(self, match, place):
        """Three to nine of twenty are better than an active player's team, and four of ten in a duel."""
        is_strong = chance(match) < 0.4 if self.size == 2 else place < 3 + int(7 * chance(match))
        return 1.12 + 0.48 * chance(match, place) if is_strong else 0.5 + 0.38 * chance(match, place)

    def team_of(self, uid, run):
        """Whoever was there at the end keeps his part in it, even if he has left since."""
        left = row("select clan_id from team_scores join departures using(uid, clan_id) where event=? and round=? and "
                   "uid=? and departures.time>=?", self.name, run.round, uid, run.end)
        return left["clan_id"] if left else team_of(uid)

    def entry(self, uid, match):
        """Of his team, with its run: in that match, which may be one to settle, else in the round at hand."""
        asked = row("select round from entrants where match=?", match)
        if asked:
            run = self.run_of(asked["round"])
            mine = row("select * from entrants where match=? and clan_id=?", match, self.team_of(uid, run))
            if mine: return run, mine
        return self.run(), self.own(self.run(), team_of(uid))

    # --- points

    def report(self, uid, score, level, run=None):
        """A total. It never falls, and rises no faster than one can win. A phone without a connection tells it late."""
        run = run or self.run()
        team = self.team_of(uid, run)
        time = min(now(), run.end)
        known = row("select * from team_scores where event=? and round=? and uid=?", self.name, run.round, uid) or \
            {"score": 0, "level": 0, "time": run.start, "clan_id": team}
        if known["clan_id"] != team:  # in each round one counts for one team
            return now() < run.end or refuse(10020, "he left it before the end")
        since_last, in_all = (1 + (time - since) // FASTEST_WIN for since in (known["time"], run.start))
        def allowed(key, given, most):
            return max(known[key], min(given, known[key] + most * since_last, most * in_all))
        self.own(run, team)
        self.keep(run, uid, team, allowed("score", score, self.most), allowed("level", level, 1))

    def keep(self, run, uid, team, score, level):
        do("insert or replace into team_scores values(?,?,?,?,?,?,?)", self.name, run.round, uid, team, score, level,
           min(now(), run.end))

    def wins(self, score): return -(-score // self.win)

    def follow(self, run, entrant, aim):
        """Simulated ones come closer to it."""
        time, missing = min(now(), run.end), max(0, aim - entrant["reached"])
        reached = entrant["reached"] + missing * (1 - 0.5 ** (max(0, time - entrant["time"]) / HALF_WAY))
        do("update entrants set reached=?, time=? where match=? and clan_id=?", reached, max(time, entrant["time"]),
           entrant["match"], entrant["clan_id"])
        return int(reached)

    def shares(self, run, members, score):
        """What each simulated one has of it: some are eager, and a third has other things to do."""
        robots = [each for each in members if each["is_robot"]]
        robots.sort(key=lambda each: -chance(each["uid"], run.round))
        eager = [max(0, chance(each["uid"], run.round) - 0.35)**2 for each in robots]
        parts = [int(score * each / (sum(eager) or 1)) for each in eager]
        if parts: parts[0] += score - sum(parts)
        return zip(robots, parts)

    # --- lists

    def members(self, run, team):
        """The best first; with places, and what every list tells of a player."""
        entrant, found = self.own(run, team), self.people(run, team)
        players = sum(each["score"] for each in found if not each["is_robot"] and each["scored_for"] == team)
        crew = self.follow(run, entrant, max(CREW * players, 12 * self.win * self.passed(run)))
        for each, score in self.shares(run, found, crew):
            if score > each["score"] and each["scored_for"] == team:
                each["score"], each["wins"] = score, self.wins(score)
                self.keep(run, each["uid"], team, score, each["wins"])
        return self.listed(found, team)

    def simulated(self, run, team, score):
        """The members of a team without players, which has this score."""
        found = self.people(run, team)
        for each, own in self.shares(run, found, score): each["score"], each["wins"] = own, self.wins(own)
        return self.listed(found, team)

    def people(self, run, team):
        return rows("select everybody.*, ifnull(score, 0) score, ifnull(team_scores.level, 0) wins, "
                    "ifnull(team_scores.clan_id, everybody.clan_id) scored_for from everybody left join team_scores "
                    "on team_scores.uid=everybody.uid and event=? and round=? where everybody.clan_id=?3 or "
                    "team_scores.clan_id=?3 and exists (select 1 from departures where uid=everybody.uid and clan_id=?3 "
                    "and time>=?4)", self.name, run.round, team, run.end)

    def listed(self, found, team):
        told = []
        for each in found:
            status = "not_participating" if each["is_robot"] and not each["score"] else "normal"
            if each["scored_for"] != team: status, each["score"] = "forbidden", 0
            told.append({**look(each), "job": each["job"], "vip": each["vip_until"] > now(), "level": each["wins"],
                         "score": each["score"], "status": status, "user_status": status})
        told.sort(key=lambda each: (each["status"] == "forbidden", -each["score"]))
        return [{**each, "rank": place} for place, each in enumerate(told, 1)]

    def total(self, run, team):
        """Of a team with players: with what those brought who have left it."""
        self.members(run, team)
        return row("select ifnull(sum(score), 0) score, ifnull(sum(level), 0) level, ifnull(max(time), 0) time "
                   "from team_scores where event=? and round=? and clan_id=?", self.name, run.round, team)

    def ranking(self, run, match):
        """All its teams, the best first."""
        found = rows("select entrants.*, name, icon from entrants left join teams on id=clan_id where match=?", match)
        for each in found:
            if each["multiple"] is None: each |= self.total(run, each["clan_id"])
        best = max(each["score"] for each in found if each["multiple"] is None)
        for each in found:
            if each["multiple"] is None: continue
            usual = self.win * self.passed(run) * (10 + 50 * chance(each["clan_id"], match))
            each["score"] = self.follow(run, each, max(each["multiple"] * best, usual))
            each["level"] = self.wins(each["score"])
        found.sort(key=lambda each: -each["score"])
        return [{"clan_id": each["clan_id"], "clan_name": each["name"] or "", "icon": each["icon"] or "1",
                 "score": each["score"], "level": each["level"], "rank": place, "time": each["time"],
                 "clan_type": "true" if each["multiple"] is None else "robot"} for place, each in enumerate(found, 1)]
