"""The weekly contest: friends race against the same rivals."""
import calendar, time, unittest

from game import Game, new_server, serve

ROUNDS, REPORT, RANKING = 10027, 10146, 10147


class WeeklyTest(unittest.TestCase):
    def begin(self, people):
        new_server(people)
        serve.clock = calendar.timegm((2026, 4, 7, 9, 0, 0)) - int(time.time())
        ann, ben = Game("PANN"), Game("PBEN")
        self.round = ann.ask(ROUNDS, system_name="weekly_rank")["config"][0]["round"]
        return ann, ben

    def scores(self, who):
        found = who.ask(RANKING, round=self.round)["ranking_list"]
        return {each["user_id"]: each["score"] for each in found if each["user_id"] != who.uid}

    def test_all_of_a_group_see_the_same(self):
        ann, ben = self.begin(people=True)
        first = self.scores(ann)
        self.assertEqual(len(first), 9, "the game has nobody to add")
        self.assertEqual(first.keys() - {"PBEN"}, self.scores(ben).keys() - {"PANN"})
        serve.clock += 3 * 86400
        ben.ask(REPORT, round=self.round, score=12)
        later = self.scores(ann)
        self.assertEqual(later.pop("PBEN"), 12)
        self.assertEqual(later, {uid: score for uid, score in self.scores(ben).items() if uid != "PANN"})
        self.assertGreater(max(later.values()), 15)

    def test_a_week_that_is_over_is_seen_as_it_ended(self):
        ann, ben = self.begin(people=True)
        self.scores(ann)
        ben.ask(REPORT, round=self.round, score=12)
        serve.clock += 9 * 86400
        ben.ask(REPORT, round=self.round, score=20)
        self.assertEqual(self.scores(ann)["PBEN"], 12)

    def test_without_simulated_players_the_game_adds_its_own(self):
        ann, ben = self.begin(people=False)
        self.assertEqual((self.scores(ann), self.scores(ben)), ({"PBEN": 0}, {"PANN": 0}))


if __name__ == "__main__": unittest.main()
