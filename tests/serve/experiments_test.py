"""In which group of an experiment a player is, and that he stays there."""
import json, pathlib, unittest

from game import new_server, serve
import experiments

TOPIC = "poster-978m2cge2"
CASES = {"A": {"share": 10, "values": {}}, "B": {"share": 10, "values": {}}, "C": {"share": 80, "values": {}}}


def group(name, cases=CASES, held=None): return experiments.choose(TOPIC, cases, name, held)


class ExperimentsTest(unittest.TestCase):
    def test_shares_are_kept_and_players_stay(self):
        names = [f"device-{i}" for i in range(10_000)]
        groups = {name: group(name) for name in names}
        for case, share in (("A", 10), ("B", 10), ("C", 80)):
            self.assertAlmostEqual(sum(each == case for each in groups.values()) / 100, share, delta=1)
        wider = {"A": {"share": 30}, **{each: CASES[each] for each in "BC"}}
        self.assertTrue(all(group(name, wider, groups[name]) == groups[name] for name in names))
        other = {name: experiments.choose("another", CASES, name) for name in names}
        both = sum(groups[name] == other[name] == "A" for name in names) / 100
        self.assertAlmostEqual(both, 1, delta=.5, msg="experiments have nothing to do with each other")
        self.assertIsNone(group("anybody", {"A": {"share": 0}}))

    def test_the_file_names_whole_experiments(self):
        new_server()
        serve.experiments = pathlib.Path(experiments.__file__).with_name("experiments.json")
        for topic, cases in experiments.running().items():
            self.assertEqual(sum(case["share"] for case in cases.values()), 100, topic)
            self.assertEqual(len({case["values"]["blank"] for case in cases.values()}), len(cases), "reports tell them apart")
        serve.do("insert into cases values(?,?)", TOPIC, json.dumps(CASES))
        self.assertEqual(experiments.running()[TOPIC], CASES)
        serve.experiments = ""


if __name__ == "__main__": unittest.main()
