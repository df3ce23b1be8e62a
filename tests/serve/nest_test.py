"""The nest: two players find each other in three ways, and each sees the points of the other."""
import calendar, time, unittest

from game import Game, new_server, serve

INVITATIONS, INVITE, REPLY, GROUPS, PROPOSALS, REPORT = 10129, 10130, 10131, 10132, 10133, 10135
CREATE, JOIN, READ, ASK, HELP, ROUNDS, ADD = 10005, 10010, 10018, 10019, 10020, 10027, 10080
NO_ROOM, NO_ROOM_THERE = 10900, 10905
HOUR, DAY = 3600, 86400


class NestTest(unittest.TestCase):
    def begin(self, people=False):
        new_server(people)
        serve.clock = calendar.timegm((2026, 4, 7, 9, 0, 0)) - int(time.time())
        self.ann, self.ben = Game("PANN"), Game("PBEN")
        self.round = self.ann.ask(ROUNDS, system_name="dragon_nest")["config"][0]["round"]

    def ask(self, who, code, **body): return who.ask(code, activity_name="dragon_nest", round=self.round, **body)
    def groups(self, who): return self.ask(who, GROUPS)["progress"]
    def partners(self, who): return [(each["invite_user_id"], each["boss_id"]) for each in self.groups(who)]

    def test_whoever_accepts_fights_beside_him(self):
        self.begin()
        ann, ben = self.ann, self.ben
        self.assertEqual(self.ask(ben, REPLY, inviter_user_id="PANN", status=1, role=0), 404, "nobody has asked")
        self.ask(ann, INVITE, invited_user_id="PBEN", role=0)
        self.assertEqual([each["name"] for each in self.ask(ben, INVITATIONS)["inviter"]], ["Pann"])
        for _ in range(2):  # the answer may have been lost
            self.assertEqual(self.ask(ben, REPLY, inviter_user_id="PANN", status=1, role=0), {"user_id": "PANN"})
        self.assertEqual(self.ask(ben, INVITATIONS)["inviter"], [])
        self.assertEqual((self.partners(ann), self.partners(ben)), ([("PBEN", 1)], [("PANN", 1)]))

        id = self.groups(ann)[0]["group_id"]
        for points in 120, 90: self.ask(ann, REPORT, group_id=id, progress=points)
        self.assertEqual([each["progress"] for who in (ann, ben) for each in self.groups(who)], [0, 120])
        self.ask(Game("PEVE"), REPORT, group_id=id, progress=10**6)
        self.assertEqual(self.groups(ben)[0]["progress"], 120, "she isn't in it")

        serve.clock += 28 * DAY
        self.assertEqual(self.ask(ann, GROUPS), NO_ROOM, "it is over")

    def test_three_have_room(self):
        self.begin()
        bots = ["DRAGON_ROBOT_" + each for each in "abc"]
        for bot in bots: self.ask(self.ann, REPLY, inviter_user_id=bot, status=1, role=2)
        self.assertEqual(self.partners(self.ann), list(zip(bots, (1, 2, 3))))
        self.assertEqual({each["role"] for each in self.groups(self.ann)}, {2})
        self.ask(self.ben, INVITE, invited_user_id="PANN")
        self.ask(self.ann, INVITE, invited_user_id="PBEN")
        self.assertEqual(self.ask(self.ann, REPLY, inviter_user_id="PBEN", status=1, role=0), NO_ROOM)
        self.assertEqual(self.ask(self.ben, REPLY, inviter_user_id="PANN", status=1, role=0), NO_ROOM_THERE)
        self.assertEqual(self.partners(self.ben), [])

    def test_the_team_is_asked(self):
        self.begin()
        team = self.ann.ask(CREATE, clan_name="Otters", open=1, num=50)["clan_id"]
        self.ben.ask(JOIN, clan_id=team)
        info = {"activity_name": "dragon_nest", "round": self.round, "boss_id": 2}
        self.assertEqual(self.ann.ask(ASK, request_type=5, activity_info=info)["status"], 0)
        request = next(each for each in self.ben.ask(READ)["message_list"] if each["message_type"] == "help")
        group = self.ben.ask(HELP, request_id=request["request_id"], request_type=5)["group_id"]
        self.assertEqual([each["group_id"] for each in self.groups(self.ann)], [group])
        self.assertEqual(self.partners(self.ben), [("PANN", 1)])

    def test_friends_and_mates_are_proposed_first(self):
        self.begin(people=True)
        ann, ben, cat = self.ann, self.ben, Game("PCAT", level=900)
        for one, other in (ann, ben), (ben, ann): one.ask(ADD, friend_user_id=other.uid)
        team = ann.ask(CREATE, clan_name="Otters", open=1, num=50)["clan_id"]
        cat.ask(JOIN, clan_id=team)
        self.assertEqual([each["user_id"] for each in self.ask(ann, PROPOSALS)["recommend"][:2]], ["PBEN", "PCAT"])

    def test_simulated_people_ask_and_accept(self):
        self.begin(people=True)
        invited = self.ask(self.ann, PROPOSALS)["recommend"][1]["user_id"]
        self.ask(self.ann, INVITE, invited_user_id=invited)
        self.assertEqual(self.partners(self.ann), [])
        serve.clock += HOUR
        self.assertEqual(self.partners(self.ann), [(invited, 1)])
        asked = set()
        for _ in range(5):
            asked |= {each["user_id"] for each in self.ask(self.ann, INVITATIONS)["inviter"]}
            before = self.groups(self.ann)[0]["progress"]
            serve.clock += DAY - HOUR
            self.assertGreater(self.groups(self.ann)[0]["progress"], before)
        self.assertTrue(1 <= len(asked) <= 5, asked)


if __name__ == "__main__": unittest.main()
