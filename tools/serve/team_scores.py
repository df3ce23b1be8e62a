"""What teams bring together in a round of an event, and against whom.

Members report totals, so a repeated report does no harm, and the highest stands. Simulated members and teams follow the
players': they come closer to a multiple of what those have, until the round ends. Then all stays as it is, for two weeks.
"""

from players import chance, is_robot, look, team_of
from rounds import ROUNDS
from serve import do, now, row, rows, table

HOUR, DAY = 3600, 86400
FASTEST_WIN = 20       # seconds
HALF_WAY = 1.5 * HOUR  # in this time they make good half of what they lack
MOST_REAL = 10         # teams with players in a group
CREW = 2               # simulated members together bring this many times what players do

# multiple: of the players' points, for a simulated team; none for a team with players. reached: by simulated ones
table("entrants", "event text, round int, match text, clan_id text, multiple real, reached real, time int, "
      "primary key(event, round, match, clan_id)", "clan_id")
table("team_scores", "event text, round int, uid text, clan_id text, score int, level int, time int, "
      "primary key(event, round, uid)", "clan_id")


class Event:
    """win: what a level usually brings; most: what it can bring, with all that doubles it; size: teams in a group."""

    def __init__(self, name, run, win, most, size=1):
        self.name, self.run_at, self.win, self.most, self.size = name, run, win, most, size
        ROUNDS[name] = run

    def run(self): return self.run_at(now())

    def run_of(self, round):
        """That one or, for 0, the last that has begun."""
        run = self.run()
        while 1 <= round < run.round: run = self.run_at(run.start - 1)
        return run

    # --- who is against whom

    def own(self, run, team):
        """The team's entry. With the first question of one of its players it gets opponents."""
        found = row("select * from entrants where event=? and round=? and clan_id=? and multiple is null", self.name,
                    run.round, team)
        if found: return found
        match = self.open_group(run, team) or f"{self.name}-{run.round}-{team}"
        self.enter(run, match, team, None)
        inside = {each["clan_id"] for each in rows("select clan_id from entrants where match=?", match)}
        others = {each["id"] for each in rows("select id from teams where not exists (select 1 from members where "
                                              "clan_id=id and uid not like 'R%')")} - inside
        for place, other in enumerate(sorted(others, key=lambda other: chance(other, match))[:self.size - len(inside)]):
            self.enter(run, match, other, self.multiple(match, place))
        return self.own(run, team)

    def enter(self, run, match, team, multiple):
        do("insert into entrants values(?,?,?,?,?,0,?)", self.name, run.round, match, team, multiple, run.start)

    def open_group(self, run, team):
        """Players meet players: where there is room, or a simulated team that can still be replaced."""
        for each in rows("select match, count(*) teams, count(multiple) simulated, min(multiple) weakest from entrants "
                         "where event=? and round=? group by match", self.name, run.round):
            if each["teams"] - each["simulated"] >= MOST_REAL or each["teams"] == self.size and not each["simulated"]: continue
            if each["teams"] == self.size == 2 and self.has_begun(each["match"]): continue
            do("delete from entrants where match=? and clan_id=?", each["match"], team)
            if each["teams"] == self.size:
                do("delete from entrants where match=? and multiple=?", each["match"], each["weakest"])
            return each["match"]

    def has_begun(self, match):
        return row("select 1 from entrants join team_scores using(event, round, clan_id) where match=? and score>0 and "
                   "uid not like 'R%'", match)

    def multiple(self, match, place):
        """Three to nine of twenty are better than an active player's team, and four of ten in a duel."""
        strong = chance(match) < 0.4 if self.size == 2 else place < 3 + int(7 * chance(match))
        return 1.12 + 0.48 * chance(match, place) if strong else 0.5 + 0.38 * chance(match, place)

    # --- points

    def report(self, uid, score, level, run=None):
        """A total. It never falls, and rises no faster than one can win."""
        run = run or self.run()
        if now() > run.end + HOUR: return
        team, known = team_of(uid), row("select * from team_scores where event=? and round=? and uid=?", self.name,
                                        run.round, uid) or {"score": 0, "level": 0, "time": run.start, "clan_id": None}
        if known["clan_id"] not in (None, team): return  # in each round, one is in one team
        self.own(run, team)
        since_last, in_all = (1 + (now() - time) // FASTEST_WIN for time in (known["time"], run.start))
        def allowed(key, given, most): return max(known[key], min(given, known[key] + most * since_last, most * in_all))
        self.keep(run, uid, team, allowed("score", score, self.most), allowed("level", level, 1))

    def keep(self, run, uid, team, score, level):
        do("insert or replace into team_scores values(?,?,?,?,?,?,?)", self.name, run.round, uid, team, score, level, now())

    def follow(self, run, entrant, aim):
        """Simulated ones come closer to it."""
        time = min(now(), run.end)
        missing = max(0, aim - entrant["reached"])
        entrant["reached"] += missing * (1 - 0.5 ** (max(0, time - entrant["time"]) / HALF_WAY))
        do("update entrants set reached=?, time=? where match=? and clan_id=?", entrant["reached"],
           max(time, entrant["time"]), entrant["match"], entrant["clan_id"])
        return entrant["reached"]

    def members(self, run, team):
        """The best first; with places, and what every list tells of a player."""
        entrant, found = self.own(run, team), self.found(run, team)
        players = sum(each["score"] or 0 for each in found if not is_robot(each["uid"]) and each["scored_for"] == team)
        share = (min(now(), run.end) - run.start) / (run.end - run.start)
        crew = self.follow(run, entrant, max(CREW * players, 12 * self.win * share))
        for each, score in self.shares(run, found, int(crew)):
            if score > (each["score"] or 0) and each["scored_for"] in (None, team):
                each["score"], each["passed"], each["scored_for"] = score, self.wins(score), team
                self.keep(run, each["uid"], team, score, each["passed"])
        return self.listed(found, team)

    def simulated(self, run, team, score):
        """The members of a team without players, which has this score."""
        found = self.found(run, team)
        for each, own in self.shares(run, found, score): each["score"], each["passed"] = own, self.wins(own)
        return self.listed(found, team)

    def wins(self, score): return -(-score // self.win)

    def found(self, run, team):
        return rows("select players.*, job, score, team_scores.level passed, team_scores.clan_id scored_for from members "
                    "join players using(uid) left join team_scores on team_scores.uid=members.uid and event=? and round=? "
                    "where members.clan_id=?", self.name, run.round, team)

    def shares(self, run, found, score):
        """What each simulated member has of it: some are eager, and a third has other things to do."""
        robots = sorted((each for each in found if is_robot(each["uid"])), key=lambda each: -chance(each["uid"], run.round))
        eager = [max(0, chance(each["uid"], run.round) - 0.35)**2 for each in robots]
        parts = [int(score * each / (sum(eager) or 1)) for each in eager]
        if parts: parts[0] += score - sum(parts)
        return zip(robots, parts)

    def listed(self, found, team):
        def status(each):
            if each["scored_for"] not in (None, team): return "forbidden"
            return "normal" if each["score"] or not is_robot(each["uid"]) else "not_participating"
        told = [{**look(each), "job": each["job"], "vip": each["vip_until"] > now(),
                 "status": status(each), "user_status": status(each),
                 "score": each["score"] or 0 if status(each) != "forbidden" else 0, "level": each["passed"] or 0}
                for each in found]
        told.sort(key=lambda each: (each["status"] == "forbidden", -each["score"]))
        return [{**each, "rank": place} for place, each in enumerate(told, 1)]

    def score(self, run, team):
        """Of a team with players: also of those who have left it."""
        self.members(run, team)
        return row("select ifnull(sum(score), 0) score, ifnull(sum(level), 0) level, ifnull(max(time), 0) time from "
                   "team_scores where event=? and round=? and clan_id=?", self.name, run.round, team)

    def group(self, run, match):
        """All teams in it with their scores, the best first."""
        found = rows("select entrants.*, teams.name clan_name, icon from entrants left join teams on id=clan_id where "
                     "match=?", match)
        real = [{**each, **self.score(run, each["clan_id"])} for each in found if each["multiple"] is None]
        best = max(each["score"] for each in real)
        share = (min(now(), run.end) - run.start) / (run.end - run.start)
        for each in found:
            if each["multiple"] is None: continue
            usual = self.win * share * (10 + 50 * chance(each["clan_id"], match))
            score = int(self.follow(run, each, max(each["multiple"] * best, usual)))
            real.append({**each, "score": score, "level": self.wins(score)})
        real.sort(key=lambda each: -each["score"])
        return [{"clan_id": each["clan_id"], "clan_name": each["clan_name"] or "", "icon": each["icon"] or "1",
                 "score": each["score"], "rank": place, "level": each["level"], "time": each["time"],
                 "clan_type": "true" if each["multiple"] is None else "robot"} for place, each in enumerate(real, 1)]
