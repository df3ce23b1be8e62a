"""Team events: what counts, what is paid once, and how an active player's team does."""
import calendar, time, unittest

from game import Game, new_server, serve
import rounds, teamduel

JOIN, LIST, LEAVE, ROUNDS = 10010, 10008, 10011, 10027
GOAL, WIN_GOAL, GOAL_STATE, CHEST = 10042, 10043, 10044, 10045
CONTEST, WIN_CONTEST, GROUP, MEMBERS, HEAR, BADGE = 10050, 10051, 10052, 10053, 10054, 10127
DUEL, WIN_DUEL, MATCH, PRIZE = 10142, 10143, 10144, 10145
HOUR, DAY = 3600, 86400


def at(date): serve.clock += calendar.timegm(time.strptime(date, "%Y-%m-%d %H")) - serve.now()


class RoundsTest(unittest.TestCase):
    def test_a_number_stays_until_the_next_begins(self):
        new_server()
        run = rounds.by_table(35)  # each Thursday, for four days
        def number(date): return run(calendar.timegm(time.strptime(date, "%Y-%m-%d"))).round
        self.assertEqual([number(f"2024-01-{day:02}") for day in (4, 8, 10, 11, 17, 18)], [1, 1, 1, 2, 2, 3])
        found = [teamduel.run_at(calendar.timegm((2026, 1, 1 + week, 12, 0, 0))) for week in range(0, 7 * 40, 7)]
        self.assertEqual(sorted({run.round for run in found}), list(range(found[0].round, found[-1].round + 1)))
        for run in found: self.assertEqual(teamduel.DUEL.run_of(run.round), run)


def scores(answer, key="user_list"): return {each["user_id"]: each["score"] for each in answer[key]}


class PlayersTest(unittest.TestCase):
    """Without simulated ones."""
    def setUp(self):
        new_server()
        at("2026-03-05 01")  # a Thursday
        self.ann, self.ben, self.cat = Game("PANN"), Game("PBEN"), Game("PCAT")
        self.teams = [each.ask(10005, clan_name=each.uid, open=1, num=50)["clan_id"] for each in (self.ann, self.ben)]

    def test_totals_never_fall_and_rise_as_fast_as_one_can_win(self):
        ann = self.ann
        for sent, stands in ((30, 30), (20, 30), (10**9, 30 + 400)):
            ann.ask(WIN_CONTEST, score=sent, level=3)
            self.assertEqual(scores(ann.ask(MEMBERS)), {"PANN": stands})
        serve.clock += HOUR
        ann.ask(WIN_CONTEST, score=10**9, level=10**9)
        found = ann.ask(MEMBERS)["user_list"][0]
        self.assertTrue(found["score"] < 10**5 and found["level"] < 200, found)

    def test_players_meet_players(self):
        ann, ben, cat = self.ann, self.ben, self.cat
        ann.ask(HEAR)
        ben.ask(WIN_CONTEST, score=50, level=5)
        ann.ask(WIN_CONTEST, score=40, level=4)
        self.assertEqual([(each["clan_rank"], each["clan_score"]) for each in ann.heard(HEAR)], [(2, 40)])
        self.assertEqual([each["clan_id"] for each in ann.ask(GROUP)["group_clans"]], self.teams[::-1])
        cat.ask(JOIN, clan_id=self.teams[0])
        cat.ask(WIN_CONTEST, score=20, level=2)
        self.assertEqual([(each["clan_rank"], each["clan_score"]) for each in ann.heard(HEAR)], [(1, 60)])
        cat.ask(JOIN, clan_id=self.teams[1])  # in each round one counts for one team
        cat.ask(WIN_CONTEST, score=90, level=5)
        self.assertEqual(cat.ask(MEMBERS)["user_list"][-1]["user_status"], "forbidden")
        self.assertEqual([each["score"] for each in ben.ask(GROUP)["group_clans"]], [60, 50])
        ann.ask(BADGE, medal=2, expire_type="next_gvg_start", expire_time=0)
        self.assertEqual(ann.ask(MEMBERS)["user_list"][0]["medal"], 2)
        last = ann.ask(GROUP)["group_name"]
        serve.clock += 7 * DAY
        self.assertEqual(ann.ask(MEMBERS)["user_list"][0]["medal"], 0)
        ann.ask(WIN_CONTEST, score=45, level=5, group_name=last)  # he had no connection
        self.assertEqual([scores(ann.ask(MEMBERS, group_name=name))["PANN"] for name in (last, "")], [45, 0])

    def test_a_chest_is_lost_to_who_has_won_nothing_once_the_round_is_over(self):
        at("2026-03-09 01")  # a Monday
        self.cat.ask(JOIN, clan_id=self.teams[0])
        for progress in (12, 24):
            self.ann.ask(WIN_GOAL, progress=progress, level=progress)
            serve.clock += HOUR
        for player, status in ((self.ann, "unclaimed"), (self.cat, "locked")):
            self.assertEqual(player.ask(GOAL_STATE, round=0)["goal_info"][0]["status"], status)
        serve.clock += 3 * DAY
        self.assertEqual(self.cat.ask(GOAL_STATE, round=0)["goal_info"][0]["status"], "loss")

    def test_a_duel_is_paid_once(self):
        at("2026-01-29 01")
        while not self.ann.ask(DUEL)["switch"]: serve.clock += 7 * DAY
        first, second = (each.ask(MATCH, match_id="") for each in (self.ann, self.ben))
        self.assertEqual(first["match_id"], second["match_id"])
        id = first["match_id"]
        self.assertEqual(self.ann.ask(WIN_DUEL, match_id=id, score=45, level=3, coin=45)["score"], 45)
        self.assertEqual(self.ben.ask(MATCH, match_id=id)["opponent_clan_info"]["score"], 45)
        self.assertEqual(self.ann.ask(PRIZE, match_id=id), 400)
        serve.clock += 5 * DAY
        self.ann.ask(WIN_DUEL, match_id=id, score=60, level=4)
        self.assertEqual(self.ann.ask(MATCH, match_id=id)["clan_score"], 60, "won in time, and told late")
        self.assertEqual(self.ann.ask(PRIZE, match_id=id), {"match_id": id})
        self.assertEqual(self.ann.ask(PRIZE, match_id=id), 10087)


class TeamEventsTest(unittest.TestCase):
    maxDiff = None

    def setUp(self):
        new_server(people=True)
        at("2026-03-02 01")  # a Monday
        self.ann = Game("PANN")
        self.team = self.ann.ask(LIST)["list"][0]["clan_id"]
        self.ann.ask(JOIN, clan_id=self.team)

    def test_the_goal(self):
        ann = self.ann
        marks = [int(each) for each in ann.ask(GOAL)["config"]["clan_goal"].split(",")]
        self.assertEqual(ann.ask(CHEST, claim_checkpoint=[1, 2, 3]), {"claimed": []})
        for own in range(3, 37, 3):
            ann.ask(WIN_GOAL, progress=own, level=own)
            serve.clock += 6 * HOUR
        ann.ask(WIN_GOAL, progress=3, level=3)  # one that comes late
        state = ann.ask(GOAL_STATE, round=0)
        self.assertEqual(scores(state, "clan_users_score")["PANN"], own)
        self.assertTrue(2.3 < state["clan_score"] / own < 3.5, "others bring about two thirds")
        self.assertGreaterEqual(state["clan_score"], sum(each["score"] for each in state["clan_users_score"]))
        self.assertEqual([each["status"] for each in state["goal_info"]],
                         ["unclaimed" if state["clan_score"] >= mark else "locked" for mark in marks])
        self.assertEqual(ann.ask(CHEST, claim_checkpoint=[1])["claimed"], [1])
        self.assertEqual(ann.ask(CHEST, claim_checkpoint=[1, 2])["claimed"], [2])

        first, round = state["clan_score"], ann.ask(ROUNDS, system_name="gve_treasure")["config"][0]["round"]
        serve.clock += 5 * DAY  # the next has begun; the last can still be settled
        self.assertEqual(ann.ask(ROUNDS, system_name="gve_treasure")["config"][0]["round"], round + 1)
        state = ann.ask(GOAL_STATE, round=round)
        self.assertTrue(state["is_last"] and first <= state["clan_score"] < 1.2 * first)
        self.assertEqual([each["status"] for each in state["goal_info"]][:2], ["claimed", "claimed"])
        self.assertEqual(scores(ann.ask(GOAL_STATE, round=0), "clan_users_score")["PANN"], 0)

    def test_an_active_team_ends_in_the_upper_half_and_wins_more_duels_than_not(self):
        places, duels = [], 0
        for week in range(2, 48, 4):  # a duel every eighth one
            at("2026-03-05 01")
            serve.clock += week * 7 * DAY
            group = self.ann.ask(GROUP, show_detail=True, group_name="")
            self.assertEqual(len(group["group_clans"]), 20)
            has_duel = self.ann.ask(DUEL)["switch"]
            for _ in range(16):
                self.ann.ask(WIN_CONTEST, score=(_ + 1) * 3, level=(_ + 1) * 3, group_name="", gvg_type=1)
                if has_duel: self.ann.ask(WIN_DUEL, match_id="", score=45 * (_ + 1), level=(_ + 1) * 3)
                serve.clock += 6 * HOUR
            last = self.ann.ask(GROUP, show_detail=True, group_name=group["group_name"])
            self.assertEqual([each["rank"] for each in last["group_clans"]], list(range(1, 21)))
            places.append(last["clan_rank"])
            if has_duel:
                match = self.ann.ask(MATCH, match_id="")
                duels, is_weaker = duels + 1, teamduel.DUEL.multiple(match["match_id"], 0) < 1
                self.assertEqual(match["clan_score"] > match["opponent_clan_info"]["score"], is_weaker)
                self.assertEqual(match["opponent_clan_info"]["score"], sum(e["score"] for e in match["opponent_clan_rank"]))
        self.assertTrue(all(3 <= place <= 11 for place in places), places)
        self.assertEqual(duels, 6)
        self.assertTrue(550 < sum(teamduel.DUEL.multiple(str(match), 0) < 1 for match in range(1000)) < 650)


if __name__ == "__main__": unittest.main()
