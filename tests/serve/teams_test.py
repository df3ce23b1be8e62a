"""Teams: who may do what, and what the others hear of it."""
import unittest

from game import Game, new_server, serve
import accounts

INFO, LIST, MEMBERS, CREATE, JOIN, LEAVE, JOB, REVIEW, REMOVE, OWN = 10007, 10008, 10009, 10005, 10010, 10011, 10012, 10014, 10015, 10016
SAY, READ, ASK, HELP, LIVES, TAKEN, CHANGE = 10017, 10018, 10019, 10020, 10021, 10022, 10023
SHARE, CLAIM, LIKE, LIKES, CARD, CARDS = 10041, 10040, 10153, 10154, 10123, 10124


class TeamsTest(unittest.TestCase):
    def setUp(self):
        new_server()
        self.ann, self.ben, self.cat = Game("ANN"), Game("BEN"), Game("CAT")
        self.team = self.ann.ask(CREATE, clan_name="Otters", open=1, num=50, icon="3", intro="Hi <b>all</b>")["clan_id"]

    def all_in(self):
        for each in (self.ben, self.cat): self.assertEqual(each.ask(JOIN, clan_id=self.team), {"status": 1})
        for each in (self.ann, self.ben, self.cat): each.ask(READ), each.told.clear()

    def chat(self, who, **body): return who.ask(READ, **body)["message_list"]

    def test_who_deletes_his_account_is_gone(self):
        self.all_in()
        self.ann.ask(10080, friend_user_id="BEN"), self.ben.ask(10082, friend_user_id="ANN", reply_status=1)
        self.ben.ask(ASK, request_type=1)
        accounts.forget("ANN")
        self.assertEqual(self.ann.ask(OWN), 20007)
        self.assertEqual([(each["user_id"], each["job"]) for each in self.ben.ask(MEMBERS, clan_id=self.team)["list"]],
                         [("BEN", 1), ("CAT", 0)])
        self.assertEqual(len(self.ben.ask(10083)["friend_list"]), 1, "he himself is left")
        self.assertNotIn("ANN", [each["user_id"] for each in self.chat(self.ben)])

    def test_nobody_is_between_two_teams(self):
        self.all_in()
        self.assertEqual(self.ann.ask(CREATE, clan_name="Otters", open=1, num=50)["clan_id"], self.team)  # asked again
        self.assertEqual(self.ben.ask(CREATE, clan_name="Foxes", open=1, num=2), 10017)
        dan = Game("DAN", level=9)
        other = dan.ask(CREATE, clan_name="Foxes", open=1, num=2, level=20)["clan_id"]
        self.assertEqual(dan.ask(JOIN, clan_id=self.team), {"status": 1})
        self.assertEqual(self.ben.ask(INFO, clan_id=other), 10014, "a team without members has ended")
        self.assertEqual(self.ben.ask(JOIN, clan_id=other), 10014)
        self.assertEqual(self.ben.ask(OWN)["clan_id"], self.team)
        self.assertEqual(self.ben.ask(INFO, clan_id=self.team)["members"], 4)
        self.assertEqual([each["intro"] for each in self.ben.ask(LIST, clan_name="otte")["list"]], ["Hi <b>all</b>"])

    def test_ranks(self):
        ann, ben, cat = self.ann, self.ben, self.cat
        self.all_in()
        self.assertEqual(ben.ask(JOB, member_id="CAT", job=2, user_id="ANN"), 403)
        self.assertEqual(ann.ask(JOB, member_id="BEN", job=2)["job"], 2)
        self.assertEqual([each["job"] for each in ben.heard(CHANGE)], [2])
        self.assertEqual(ann.heard(CHANGE), [], "the answer has told him")
        for code, body in ((JOB, {"job": 2}), (REMOVE, {})):
            self.assertEqual(ben.ask(code, member_id="ANN", **body), 403)
            self.assertEqual(ben.ask(code, member_id="BEN", **body), 403)
        self.assertEqual(cat.ask(REMOVE, member_id="BEN"), 403)
        self.assertEqual(ben.ask(REMOVE, member_id="CAT"), {})
        self.assertEqual([(each["status"], each["changed_user_id"]) for each in cat.heard(CHANGE)][1:], [(3, "CAT")])
        self.assertEqual(cat.ask(OWN), 10020)
        self.assertEqual(cat.ask(JOIN, clan_id=self.team), {"status": 3})
        ann.ask(LEAVE)
        self.assertEqual(ben.ask(OWN)["job"], 1, "somebody leads")

    def test_a_friend_leads_before_a_simulated_member(self):
        robot = Game("R1")
        for each in (robot, self.ben, self.cat): self.assertEqual(each.ask(JOIN, clan_id=self.team), {"status": 1})
        self.ann.ask(LEAVE)
        self.assertEqual([each.ask(OWN)["job"] for each in (robot, self.ben, self.cat)], [0, 1, 0])

    def test_a_closed_team_is_asked(self):
        ann, ben, cat = self.ann, self.ben, self.cat
        ann.ask(10006, open=2, num=2, icon="3", intro="")
        for each in (ben, cat): self.assertEqual(each.ask(JOIN, clan_id=self.team), {"status": 2})
        self.assertEqual(ann.ask(REVIEW, member_id="BEN", result=1), {})
        self.assertEqual(ann.ask(REVIEW, member_id="CAT", result=1), 10015)
        self.assertEqual(ann.ask(REVIEW, member_id="CAT", result=2), {})
        self.assertEqual([each["status"] for each in ben.heard(CHANGE)], [1])
        self.assertEqual([each["status"] for each in cat.heard(CHANGE)], [5])
        self.assertEqual(ann.ask(REVIEW, member_id="CAT", result=1), 404)

    def test_a_life_counts_once(self):
        ann, ben, cat = self.ann, self.ben, self.cat
        self.all_in()
        self.assertEqual(ann.ask(ASK, request_type=1)["status"], 0)
        again = ann.ask(ASK, request_type=1)
        self.assertEqual(again["status"], 1, "not yet again")
        self.assertTrue(0 <= serve.now() - again["request_time"] < 9)
        request = ben.heard(READ)[-1]["message_list"][-1]["request_id"]
        self.assertTrue(request.startswith("help-"))
        for _ in range(2): self.assertEqual(ben.ask(HELP, request_id=request)["status"], 0)
        self.assertEqual(ann.ask(HELP, request_id=request), 10025)
        self.assertEqual([len(each["reply_list"]) for each in ann.heard(LIVES)], [1])
        last = self.chat(cat, max_message_id="999")
        self.assertEqual([(each["user_id_helped"], each["num"]) for each in last], [(["BEN"], 1)], "always what is open")
        cat.ask(HELP, request_id=request)
        ben.ask(TAKEN, reply_id=1)  # not his
        self.assertEqual([each["user_id"] for each in ann.ask(LIVES)["reply_list"]], ["BEN", "CAT"])
        for _ in range(2): ann.ask(TAKEN, reply_id="1")
        ann.ask(LEAVE)
        self.assertEqual([each["user_id"] for each in ann.ask(LIVES)["reply_list"]], ["CAT"], "what came is still his")
        self.assertEqual(self.chat(cat, max_message_id="999"), [])

        ann.ask(JOIN, clan_id=self.team)
        self.assertEqual(ann.ask(ASK, request_type=1)["status"], 1, "an answered request counts in the next team, too")
        ben.ask(ASK, request_type=1)
        ben.ask(LEAVE), ben.ask(JOIN, clan_id=self.team)
        self.assertEqual(ben.ask(ASK, request_type=1)["status"], 0, "nobody could answer the old one")
        self.assertEqual(self.chat(cat)[-1]["user_id"], "BEN")

        serve.clock = 4 * 3600 + 1
        ben.ask(ASK, request_type=1)
        request = self.chat(cat)[-1]["request_id"]
        serve.clock *= 2
        self.assertEqual(cat.ask(HELP, request_id=request), 10025, "too late")

    def test_gifts_and_likes(self):
        ann, ben, cat = self.ann, self.ben, self.cat
        self.all_in()
        for _ in range(2): ann.ask(SHARE, purchase_type=1, end_date=serve.now() + 9999)
        kinds = {each: [m["message_type"] for m in self.chat(each)] for each in (ann, ben)}
        self.assertEqual((kinds[ann].count("self_share"), kinds[ben].count("share")), (1, 1))
        gift = self.chat(ben)[-1]["share_id"]
        for _ in range(2): self.assertEqual(ben.ask(CLAIM, share_id=gift), {"share_id": gift})
        self.assertEqual(ann.ask(CLAIM, share_id=gift), 10025)
        self.assertTrue(ben.ask(MEMBERS, clan_id=self.team)["list"][0]["is_season_vip"])
        ann.ask(ASK, request_type=1)
        self.assertEqual(self.chat(ben)[-1]["max_num"], 8)

        streak = {"name": "clan.milestone.streak_complete", "interaction": {"enabled": True}, "params": {"streak_num": 7}}
        for _ in range(2): cat.ask(SAY, message="Achieved 7 Streaks!", message_type="rich_message", payload=streak)
        told = [each for each in self.chat(ben) if each["message_type"] == "rich_message"]
        self.assertEqual([each["payload"] for each in told], [streak])
        for _ in range(2): ben.ask(LIKE, message_id=told[0]["message_id"], reaction_type="like")
        self.assertEqual(cat.heard(READ)[-1]["message_list"][-1]["reaction_summary"][0]["count"], 1)
        likes = {each["message_id"]: each["reaction_detail"][0] for each in ann.ask(LIKES)["reaction_info"]}
        self.assertEqual(likes, {gift: {"reaction_type": "claim", "count": 1, "user_ids": ["BEN"]},
                                 told[0]["message_id"]: {"reaction_type": "like", "count": 1, "user_ids": ["BEN"]}})

    def test_a_season_pass_needs_no_team(self):
        self.assertEqual(self.ben.ask(SHARE, purchase_type=1, end_date=serve.now() + 9999)["status"], 1)
        self.ben.ask(JOIN, clan_id=self.team)
        self.ben.ask(ASK, request_type=1)
        self.assertEqual(self.chat(self.ann)[-1]["max_num"], 8)

    def test_lives_are_counted_from_monday(self):
        self.all_in()
        serve.clock += 3 * 604800 + 4 * 86400 - serve.now() % 604800 - 3600  # the last hour of a Sunday
        def given(): return {each["user_id"]: each["help_number"] for each in self.ann.ask(MEMBERS, clan_id=self.team)["list"]}
        self.ann.ask(ASK, request_type=1)
        self.ben.ask(HELP, request_id=self.chat(self.ben)[-1]["request_id"])
        self.assertEqual(given()["BEN"], 1)
        serve.clock += 3600
        self.assertEqual(given()["BEN"], 0)

    def test_nobody_gives_more_than_he_may(self):
        ann, ben, cat = self.ann, self.ben, self.cat
        self.all_in()
        for _ in range(3):
            ben.ask(SHARE, purchase_type=1, end_date=serve.now() + 1)
            serve.clock += 2
        self.assertEqual([each["message_type"] for each in self.chat(ann)].count("share"), 1)
        for each in (ben, ben, cat): each.ask(CARD, gifted_user_id="ANN", card_info={"id": 5}, gift_id="help-1")
        self.assertEqual([each["gift_user_id"] for each in ann.ask(CARDS)["card_list"]], ["BEN", "CAT"])

    def test_the_chat_goes_on_where_one_has_read(self):
        ann, ben = self.ann, self.ben
        ben.ask(JOIN, clan_id=self.team)
        ann.ask(SAY, message="Hello")
        self.assertEqual(ben.heard(READ), [], "he would take it for all there is")
        read = self.chat(ben)
        self.assertEqual([each.get("content") for each in read], [None, None, "Hello"])
        ann.ask(SAY, message="Anybody?")
        self.assertEqual([each["content"] for each in ben.heard(READ)[0]["message_list"]], ["Anybody?"])
        self.assertEqual(len(self.chat(ben, max_message_id=read[-1]["message_id"])), 1)
        for _ in range(120): ann.ask(SAY, message="x" * 100)
        self.assertEqual(len(self.chat(ben)), 100)

    def test_anything_may_be_sent(self):
        self.all_in()
        for code, body in ((SAY, {"message": "x" * 101}), (SAY, {"message": {"a": 1}}), (SAY, {"payload": {"name": "x" * 2000}}),
                           (CREATE, {"clan_name": "x" * 13}), (10004, {"name": "é" * 13}), (10031, {"main_level": "many"}),
                           (10031, {"main_level": -5}), (10074, {"avatar_frame": [1]}), (ASK, {"request_type": 9})):
            self.assertEqual(self.ben.ask(code, **body), 400, body)
        for given in ("", "help-", "help-x", "9" * 40, "1 or 1=1", "\ud800"):
            self.assertEqual(self.ben.ask(HELP, request_id=given), 10025, given)
        self.assertEqual(self.ben.ask(SAY, message="😀" * 100), {"status": 0})
        self.assertEqual(self.chat(self.ann)[-1]["content"], "😀" * 100)


if __name__ == "__main__": unittest.main()
