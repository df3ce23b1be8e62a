"""Gifts that make up for an outage."""
import unittest

from game import Game, new_server, serve

NAMED, CLAIM = 10088, 10089


class CompensationsTest(unittest.TestCase):
    def test_each_is_named_until_it_was_claimed_for_sure(self):
        new_server()
        ann, bob = Game("PANN"), Game("PBOB")
        serve.do("insert into compensations(uid, content) values('PANN', '[{\"item_id\": \"11\", \"num\": 500}]')")
        ann.ask(10040)
        self.assertEqual(ann.heard(NAMED), [{"compensations": ["1"]}])
        self.assertEqual(bob.ask(CLAIM, compensation_id="1"), 404, "it isn't his")
        first = ann.ask(CLAIM, compensation_id="1")
        self.assertEqual(first["compensation"]["content"], [{"item_id": "11", "num": 500}])
        self.assertEqual(ann.ask(CLAIM, compensation_id="1"), first, "the answer may have been lost")
        self.assertEqual(ann.heard(NAMED), [], "once in a connection")
        serve.clock += 29 * 86400
        self.assertEqual(Game("PANN").ask(CLAIM, compensation_id="1"), first, "he was away for long")
        serve.clock += 2 * 86400
        self.assertEqual(ann.ask(CLAIM, compensation_id="1"), 404)
        self.assertEqual(Game("PANN").ask(CLAIM, compensation_id="1"), 404)


if __name__ == "__main__": unittest.main()
