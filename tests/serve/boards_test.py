"""Boards, friends and cups."""
import asyncio, unittest

from game import Game, new_server, serve
import boards

SEARCH, ADD, REQUESTS, REPLY, FRIENDS, PART, PROPOSALS = 10079, 10080, 10081, 10082, 10083, 10084, 10120
REPORT, CUPS = 10077, 10078
MINUTE, DAY = 60, 86400


def board(f, uid, scope, **more):
    serve.look_around(uid)
    return asyncio.run(f(None, {"user_id": uid, "scope": scope, "offset": 0, "limit": 1000, **more}))


def names(answer, key="friend_list"): return [each["friend_name"] for each in answer[key]]


class BoardsTest(unittest.TestCase):
    def test_a_player_climbs_and_is_overtaken(self):
        new_server(people=True)
        ann = Game("PANN", level=21)
        def place(scope="region"):
            found = board(boards.players, "PANN", scope)["ranking_list"]
            self.assertEqual([each["rank"] for each in found], list(range(1, len(found) + 1)))
            self.assertEqual([each["main_level"] for each in found], sorted([each["main_level"] for each in found], reverse=True))
            return next((each["rank"] for each in found if each["user_id"] == "PANN"), None)
        first = place()
        self.assertTrue(800 < first <= 1000)
        self.assertIsNone(place("global"), "the world is larger than its board")
        ann.ask(10031, main_level=31)
        better = place()
        self.assertTrue(15 <= first - better <= 100, "ten wins are worth some places")
        serve.clock += 30 * DAY
        self.assertGreater(place(), better, "others play, too")

        for scope, most in (("global", 30), ("region", 20)):
            found = board(boards.teams, "PANN", scope)
            self.assertTrue(5 <= len(found["ranking_list"]) <= most)
        self.assertTrue(found["region"])


class FriendsTest(unittest.TestCase):
    def setUp(self):
        new_server()
        self.ann, self.ben, self.cat = Game("PANN"), Game("PBEN"), Game("PCAT")

    def test_it_takes_two(self):
        ann, ben, cat = self.ann, self.ben, self.cat
        self.assertEqual(ann.ask(SEARCH, friend_user_id="NOBODY"), 20008)
        self.assertFalse(ann.ask(SEARCH, friend_user_id="PBEN")["is_requested"])
        self.assertEqual(ann.ask(ADD, friend_user_id="PBEN"), {"friend_user_id": "PBEN"})
        self.assertEqual(ann.ask(ADD, friend_user_id="PBEN"), 10203)
        self.assertTrue(ann.ask(SEARCH, friend_user_id="PBEN")["is_requested"])
        self.assertEqual(names(ben.heard(REQUESTS)[-1], "request_list"), ["Pann"])
        self.assertEqual(cat.ask(REPLY, friend_user_id="PANN", reply_status=1), 404, "he was not asked")
        for _ in range(2): self.assertEqual(ben.ask(REPLY, friend_user_id="PANN", reply_status=1)["reply_status"], 1)
        self.assertEqual(names(ann.heard(FRIENDS)[0]), ["Pann", "Pben"])
        self.assertEqual(ben.ask(REQUESTS), {"request_list": []})
        self.assertEqual(ben.ask(SEARCH, friend_user_id="PCAT")["source"]["type"], 0)
        self.assertEqual(names(cat.ask(PROPOSALS)), names(cat.ask(PROPOSALS)))

        ben.ask(10031, main_level=99)
        self.assertEqual([each["friend_main_level"] for each in ann.ask(FRIENDS, limit="101")["friend_list"]], [30, 99])
        self.assertEqual(ann.ask(PART, friend_user_id="PBEN"), {"friend_user_id": "PBEN"})
        self.assertEqual(ben.ask(PART, friend_user_id="PANN"), 10207)
        self.assertEqual(names(ben.ask(FRIENDS)), ["Pben"])

        cat.ask(ADD, friend_user_id="PANN")  # both ask: they are friends
        ann.ask(ADD, friend_user_id="PCAT")
        self.assertEqual(names(cat.ask(FRIENDS)), ["Pcat", "Pann"])

    def test_simulated_ones_accept_after_minutes_and_ask_now_and_then(self):
        serve.people = True
        four = self.ann.ask(PROPOSALS)["friend_list"]
        self.assertEqual(len(four), 4)
        other = next(each["friend_user_id"] for each in four if each["friend_user_id"].startswith("R"))
        self.ann.ask(ADD, friend_user_id=other)
        self.assertEqual(len(self.ann.ask(FRIENDS)["friend_list"]), 1)
        serve.clock += 16 * MINUTE
        self.assertEqual(len(self.ann.ask(FRIENDS)["friend_list"]), 2)
        asked = 0
        for _ in range(30):
            serve.clock += DAY
            for each in self.ann.ask(REQUESTS)["request_list"]:
                self.ann.ask(REPLY, friend_user_id=each["friend_user_id"], reply_status=2)
                asked += 1
        self.assertTrue(5 <= asked <= 12, asked)


class CupsTest(unittest.TestCase):
    def test_no_cup_goes_back(self):
        new_server()
        ann, ben, end = Game("PANN"), Game("PBEN"), serve.now() + 20 * DAY
        def report(until=end, **cups): ann.ask(REPORT, deadline=until, achievement=[
            {"name": name, "value": str(value)} for name, value in cups.items()])
        def cups(): return {each["name"]: each["value"] for each in ben.ask(CUPS, query_user_id="PANN")["achievement"]}
        report(one_shot=7, current_one_shot=2, water_race=1)
        report(one_shot=5, current_one_shot=5, water_race=3)
        self.assertEqual(cups(), {"one_shot": 7, "current_one_shot": 2, "water_race": 3, "current_water_race": 0})
        serve.clock = 21 * DAY
        self.assertEqual(cups(), {})
        report(one_shot=9)  # of the run that is over
        self.assertEqual(cups(), {})
        report(end + 30 * DAY, one_shot=0)
        self.assertEqual(cups(), {"one_shot": 0, "current_one_shot": 0})


if __name__ == "__main__": unittest.main()
