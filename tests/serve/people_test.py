"""Simulated players: the same everywhere, alive only where somebody looks, and silent about what they can't know."""
import json, pathlib, re, unittest

from game import Game, new_server, serve
import people

LIST, JOIN, OWN, INFO, MEMBERS, SAY, READ, ASK, HELP, LIVES, TAKEN = 10008, 10010, 10016, 10007, 10009, 10017, 10018, 10019, 10020, 10021, 10022
MINUTE, DAY = 60, 86400


class PeopleTest(unittest.TestCase):
    def setUp(self):
        new_server(people=True)
        self.ann = Game("PANN", level=25)
        self.teams = self.ann.ask(LIST)["list"]
        self.team = self.teams[0]["clan_id"]

    def chat(self, **body): return self.ann.ask(READ, **body)["message_list"]

    def wait(self, seconds):
        """Connected, and quiet: a game shows every 25 s that it is there."""
        for _ in range(0, seconds, 25):
            serve.clock += 25
            self.ann.ask(10026)

    def test_the_same_people_on_each_server(self):
        def people(): return serve.rows("select uid, name, avatar, frame, name_style, clan_id, job from players left join "
                                        "members using(uid) where uid like 'R%' order by uid")
        first = people()
        new_server(people=True)
        serve.clock = 3 * DAY
        Game("PBEN", level=700).ask(LIST)
        self.assertEqual(people(), first)
        self.assertGreater(len(first), 1000)

    def test_there_is_a_team_for_everybody(self):
        for level in (21, 300, 5000):
            found = Game(f"P{level}", level).ask(LIST)["list"]
            self.assertGreaterEqual(len(found), 20)
            for team in found: self.assertTrue(25 <= team["members"] < team["num"] and team["level"] <= level, team)
            self.assertEqual({team["tag"] for team in found}, {"A", "B", "C", "D1", "D2", "Z"})

    def test_a_newcomer_is_greeted_and_helped(self):
        self.ann.ask(JOIN, clan_id=self.team)
        self.assertTrue([each for each in self.chat() if each["message_type"] == "clan_msg"], "they have talked before")
        self.ann.ask(ASK, request_type=1)
        self.wait(2 * MINUTE)
        self.assertGreaterEqual(len(self.ann.heard(LIVES)), 1, "nobody has asked for it: it comes by itself")
        self.wait(28 * MINUTE)
        lives = self.ann.ask(LIVES)["reply_list"]
        self.assertEqual(len({each["user_id"] for each in lives}), 5)
        greetings = [m["content"] for told in self.ann.heard(READ) for m in told["message_list"] if "Pann" in m.get("content", "")]
        self.assertTrue(greetings)

    def test_a_team_speaks_the_language_of_who_has_founded_it(self):
        serve.do("update players set language='es' where uid='PANN'")
        self.ann.ask(10005, clan_name="Amigas", level=0, open=1, num=50)
        self.wait(3 * 3600)
        said = [each["content"] for each in self.chat() if each["message_type"] == "clan_msg"]
        known = "|".join(re.escape(line).replace(r"\{name\}", ".+") for line in sum(people.LINES["es"].values(), []))
        self.assertTrue(said)
        for line in said: self.assertRegex(line, f"^({known})$")

    def test_nobody_walks_into_a_closed_team(self):
        for name, mode, came in (("Open", 1, True), ("Closed", 2, False)):
            founder = Game(f"P{name.upper()}")
            founder.ask(10005, clan_name=name, level=0, open=mode, num=50)
            serve.clock += 3 * 3600
            self.assertEqual(founder.ask(INFO, clan_id=founder.ask(OWN)["clan_id"])["members"] > 1, came)

    def test_a_month(self):
        """He plays daily, and writes things that nobody may pretend to have understood."""
        self.ann.ask(JOIN, clan_id=self.team)
        last, lines, told = "", [], set()
        for day in range(30):
            for each in self.chat(max_message_id=last):
                if each["message_type"] == "clan_msg": lines.append(each)
                if each["message_type"] == "help" and each["user_id"] != "PANN": self.ann.ask(HELP, request_id=each["request_id"])
                if each["message_type"] in ("clan_msg", "system_notice", "rich_message"): last = each["message_id"]
                told.add(each["message_type"])
            self.ann.ask(10026)
            before = serve.rows("select count(*) n from plans")[0]["n"]
            self.ann.ask(SAY, message="Which booster is best against ice, {name}?")
            self.ann.ask(10026)
            self.assertEqual(serve.rows("select count(*) n from plans")[0]["n"], before, "a text has moved somebody")
            serve.clock += DAY
        self.assertEqual(told, {"clan_msg", "system_notice", "rich_message", "help", "share"})
        theirs = [each for each in lines if each["user_id"] != "PANN"]
        self.assertTrue(60 <= len(theirs) <= 180, len(theirs))
        self.assertTrue(25 <= self.ann.ask(INFO, clan_id=self.team)["members"] <= 50)
        for each in theirs: self.assertNotIn("{", each["content"])

        serve.clock += 1000 * DAY
        self.assertLessEqual(len(self.chat(max_message_id=last)), 100)

    def test_who_comes_back_isnt_told_all_that_he_has_missed(self):
        self.ann.ask(JOIN, clan_id=self.team)
        serve.clock += 5 * DAY
        back = Game("PANN")
        back.ask(OWN)
        self.assertFalse({10018, 10023} & {code for code, _ in back.told})
        self.assertGreater(len(back.ask(READ)["message_list"]), 15)

    def test_nothing_moves_where_nobody_is(self):
        def all_that_is(): return serve.rows("select * from chat"), serve.rows("select * from members")
        before = all_that_is()
        serve.clock += 30 * DAY
        self.ann.ask(LIST)
        self.assertEqual(all_that_is(), before)

    def test_lines_fit(self):
        for kinds in json.loads((pathlib.Path(serve.__file__).parent / "people.json").read_text())["lines"].values():
            for line in sum(kinds.values(), []): self.assertLessEqual(len(line.format(name="x" * 12)), 100)


if __name__ == "__main__": unittest.main()
