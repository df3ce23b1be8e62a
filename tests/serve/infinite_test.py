"""The levels that never end: groups, and what stands once a round is over."""
import asyncio, unittest

from game import Game, new_server, serve
import boards, infinite

WEEK = 7 * 86400


def ask(f, uid, **more): return asyncio.run(f(None, {"user_id": uid, **more}))


def places(uid): return {each["name"]: (each["rank"], each["badge"]) for each in ask(infinite.group, uid)["list"]}


class EndlessTest(unittest.TestCase):
    def test_who_plays_alone_has_others_who_win_all_week(self):
        new_server(people=True)
        Game("PANN", level=900)
        serve.look_around("PANN")
        ask(infinite.enter, "PANN")
        before = places("PANN")
        self.assertEqual(len(before), infinite.SIZE)
        serve.clock += 86400
        run = infinite.ROUNDS["infinite_level"]
        if run(serve.now()).round == ask(infinite.group, "PANN")["round"]:
            after = places("PANN")
            self.assertTrue(all(after[name][1] >= cups for name, (_, cups) in before.items()))

    def test_others_see_the_cups_of_the_running_round(self):
        new_server()
        ann, bob = Game("PANN", level=100), Game("PBOB", level=102)
        team = ann.ask(10005, clan_name="Otters", level=0, open=1, num=50)["clan_id"]
        def ranks(): return [each["user_id"] for each in ask(boards.players, "PANN", scope="global", limit=9)["ranking_list"]]
        def cups(): return [each["badge"] for each in bob.ask(10009, clan_id=team)["list"]]
        self.assertEqual((ranks(), cups()), (["PBOB", "PANN"], [0]))
        ask(infinite.enter, "PANN")
        ask(infinite.win, "PANN", level=5, badge=5)
        self.assertEqual((ranks(), cups()), (["PANN", "PBOB"], [5]))
        serve.clock += WEEK
        self.assertEqual((ranks(), cups()), (["PBOB", "PANN"], [0]))

    def test_the_last_places_stay_until_he_enters_the_next_round(self):
        new_server()
        for uid in ("PANN", "PBOB"): Game(uid), ask(infinite.enter, uid)
        ask(infinite.win, "PANN", level=3, badge=5)
        ask(infinite.win, "PANN", level=2, badge=4)  # a late report
        self.assertEqual(places("PBOB"), {"Pann": (1, 5), "Pbob": (2, 0)})
        serve.clock += WEEK
        ask(infinite.win, "PBOB", level=9, badge=9)
        self.assertEqual(places("PBOB"), {"Pann": (1, 5), "Pbob": (2, 0)}, "it was over")
        ask(infinite.enter, "PBOB")
        self.assertEqual(places("PBOB"), {"Pbob": (1, 0)})

    def test_each_week_has_other_levels_and_hard_ones_where_the_game_says_so(self):
        new_server()
        Game("PANN", level=1351), Game("PBOB", level=200)
        ask(infinite.enter, "PANN"), ask(infinite.enter, "PBOB")
        first = ask(infinite.levels, "PANN")["levels"]
        self.assertEqual((len(set(first)), first), (90, ask(infinite.levels, "PANN")["levels"]))
        self.assertTrue(all(400_061 <= level < 401_351 for level in first))
        self.assertEqual([place for place, level in enumerate(first, 1) if level % 5 == 0], list(range(5, 91, 5)))
        self.assertEqual(ask(infinite.levels, "PBOB")["levels"], [], "his path is too short for that")
        serve.clock += WEEK
        ask(infinite.enter, "PANN")
        self.assertLess(len(set(first) & set(ask(infinite.levels, "PANN")["levels"])), 20)


if __name__ == "__main__": unittest.main()
