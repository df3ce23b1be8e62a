"""The team's goal: everybody's wins add up, and at each of three marks a chest opens for all who took part."""
from players import listed, number, team_of
from rounds import by_table
from serve import do, message, now, row, rows, table
from team_scores import Event

GOAL = Event("gve_treasure", by_table(19), win=1, most=12)
MARKS = 15, 45, 90              # of a team in the first stage
STAGES = 1, 1.5, 2.2, 3.2, 4.5  # times as much

table("goal_stages", "clan_id text, round int, stage int, primary key(clan_id, round)")
table("goal_claims", "round int, uid text, goal int, primary key(round, uid, goal)")


def marks(stage): return [int(mark * STAGES[stage - 1]) for mark in MARKS]


def stage_of(run, team):
    """A team that reaches all marks gets higher ones next time, and lower ones after it has reached none."""
    last = row("select * from goal_stages where clan_id=? and round<=? order by round desc", team, run.round)
    if last and last["round"] == run.round: return last["stage"]
    stage = 1
    if last:
        score = GOAL.total(GOAL.run_of(last["round"]), team)["score"]
        reached = sum(score >= mark for mark in marks(last["stage"]))
        stage = min(5, last["stage"] + 1) if reached == 3 else max(1, last["stage"] - (reached == 0))
    do("insert into goal_stages values(?,?,?)", team, run.round, stage)
    return stage


@message(10042)
async def config(who, body):
    run, team = GOAL.run(), team_of(who.uid)
    stage = stage_of(run, team)
    return {"config_id": 1, "switch": True, "start_time": run.start, "end_time": run.end, "config": {
        "clan_stage": str(stage), "allow_boost": False, "clan_goal": ",".join(map(str, marks(stage)))}}


@message(10043)
async def report(who, body):
    """Of the round that he names: one that comes late doesn't count for the next."""
    run = GOAL.run_of(number(body, "round"))
    GOAL.report(who.uid, number(body, "progress"), number(body, "level"), run)
    total = GOAL.total(run, GOAL.team_of(who.uid, run))
    return {"round": run.round, "clan_score": total["score"], "clan_level": total["level"]}


def chests(run, who, score, members):
    """By goal."""
    mine = next(each for each in members if each["user_id"] == who.uid)
    claimed = rows("select goal from goal_claims where round=? and uid=?", run.round, who.uid)
    reached = "unclaimed" if mine["score"] else "loss" if now() >= run.end else "locked"  # he can still win a level
    return {goal: "claimed" if {"goal": goal} in claimed else reached if score >= mark else "locked"
            for goal, mark in enumerate(marks(stage_of(run, GOAL.team_of(who.uid, run))), 1)}


@message(10044)
async def progress(who, body):
    """Of the round at hand, or of an earlier one that is still to be settled: then claims are for it."""
    run = GOAL.run_of(number(body, "round"))
    team = GOAL.team_of(who.uid, run)
    who.goal_round = run.round
    total, members, stage = GOAL.total(run, team), GOAL.members(run, team), stage_of(run, team)
    return {"is_last": now() >= run.end, "clan_score": total["score"], "clan_level": total["level"],
            "clan_stage": stage, "clan_users_score": members, "boost_tag": "", "is_boost": False, "boost_list": [],
            "goal_info": [{"goal": goal, "status": status}
                          for goal, status in chests(run, who, total["score"], members).items()]}


@message(10045)
async def claim(who, body):
    """Answers with those that he gets now."""
    run = GOAL.run_of(number(body, "round") or getattr(who, "goal_round", 0))
    team = GOAL.team_of(who.uid, run)
    states = chests(run, who, GOAL.total(run, team)["score"], GOAL.members(run, team))
    asked = listed(body, "claim_checkpoint")
    claimed = [goal for goal, status in states.items() if status == "unclaimed" and goal in asked]
    for goal in claimed: do("insert into goal_claims values(?,?,?)", run.round, who.uid, goal)
    return {"claimed": claimed}
