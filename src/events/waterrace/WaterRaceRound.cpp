/*
 * Simulates the rivals of one round in steps and keeps the round as a single text. Begin deals out
 * the four ways of sailing and plans each rival's first stage; after that DueOf tells when a
 * rival's next stage falls due, and GoOn books it and plans the one after. AddOwnStage feeds in
 * the player's wins, which only B's timing looks at. Times of day are in seconds, while the paces
 * of A, C and D are in minutes. ToText and ReadText must agree on the order of their fields.
 */
#include "events/waterrace/WaterRaceRound.h"

#include <algorithm>

#include "activities/race/RacerText.h"
#include "config/ConvertorTool.h"
#include "core/time/TimeUtils.h"
#include "core/utils/Random.h"

namespace events {

using config::ConvertorTool;
using core::DateTime;
using enum WaterRacePlayerType;

namespace {

constexpr int kMinute = 60;

// Both ends can be drawn. A pair the wrong way round yields its first value: Draw(5, 3) asks for
// RandomRange(5, 6).
int Draw(int lowest, int highest) { return core::Utils::RandomRange(lowest, std::max(lowest, highest) + 1); }
int Draw(const std::vector<int>& range) { return range.size() == 2 ? Draw(range[0], range[1]) : 1; }

bool IsSteady(const WaterRaceRobot& robot) {
  return robot.PlayerType == ARobot || robot.PlayerType == CRobot;
}

// What A and C read of their row.
struct SteadyPace {
  // These refer into the table row, so the row must outlive the SteadyPace.
  const std::vector<int>&total, &before, &after;
};
SteadyPace PaceOf(const WaterRaceRobot& robot, const WaterRaceRankTableData& row) {
  if (robot.PlayerType == ARobot)
    return {row.RobotATotalTimeRange, row.RobotABeforeTimeRange, row.RobotAAfterTimeRange};
  return {row.RobotCTotalTimeRange, row.RobotCBeforeTimeRange, row.RobotCAfterTimeRange};
}

// Quick stages come first: one of five, two of ten.
int SplitOf(int line) { return std::min((line + 4) / 5, 4); }

// Minutes of the stages after the next one.
int RestOf(int stage, int line, int split, int before, int after) {
  // With a line of 10 and a split of 2, stage 0 leaves 1 quick stage and 8 slow ones after the
  // next; stage 4 leaves 0 and 5.
  const int next = stage + 1;
  return std::max(split - next, 0) * before + std::max(line - std::max(split, next), 0) * after;
}

}  // namespace

// ---------------------------------------------------------------- a round begins

void WaterRaceRound::Begin(const WaterRaceCourse& course, const std::vector<RacerFace>& faces, int64_t now) {
  std::vector order{ARobot, BRobot, CRobot, DRobot};
  // Shuffled so that a face doesn't give away how it sails. With fewer than four faces, some of
  // the ways are missing from the round.
  core::Utils::ShuffleList(order);
  CurrentStage = 0;
  CurStageTime = now;
  Levels.Clear();
  Robots.clear();
  for (size_t i = 0; i < std::min(faces.size(), order.size()); ++i) {
    WaterRaceRobot& robot =
        Robots.emplace_back(WaterRaceRobot{.PlayerType = order[i], .Face = faces[i], .CurStageTime = now});
    // PlanSteady adds to NextStageTime, so it has to start from now.
    robot.NextStageTime = robot.CurStageReportTime = now;
    const int line = course.MaxStage;
    if (IsSteady(robot)) {
      const int time = Draw(PaceOf(robot, course.Pace).total);
      // A shorter line takes its share of the time: 100 minutes for a RoundLevel of 10 become 50
      // for a line of 5. A longer line adds nothing.
      robot.RemainFinishTime = line < course.Pace.RoundLevel ? time * line / course.Pace.RoundLevel : time;
    } else if (robot.PlayerType == DRobot) {
      const int first = std::max(line / 5, 1);
      // A line of 10 gives a stop from 2 to 8, a line of 20 one from 4 to 14. The clamp keeps D
      // short of the line even when that is 1, where it stays at 0.
      robot.MaxStage = std::clamp(Draw(first, std::min(line - first + 1, 15) - 1), 0, line - 1);
    }
    PlanNextStage(robot, course, now);
  }
}

// ---------------------------------------------------------------- how they sail

// With the player's first stage, B begins to keep his pace.
void WaterRaceRound::AddOwnStage(const WaterRaceCourse& course, int64_t now) {
  if (CurrentStage >= course.MaxStage) return;
  ++CurrentStage;
  CurStageTime = now;
  // Comes before the loop, since planning B reads the median of these levels.
  Levels.OnLevelWon(1, now);
  for (WaterRaceRobot& robot : Robots) {
    if (robot.PlayerType != BRobot || CurrentStage != 1) continue;
    robot.CurStageReportTime = now;
    PlanNextStage(robot, course, now);
  }
}

int64_t WaterRaceRound::DueOf(size_t number, const WaterRaceCourse& course) const {
  const WaterRaceRobot& robot = Robots[number];
  const int line = robot.PlayerType == DRobot ? robot.MaxStage : course.MaxStage;
  if (robot.CurrentStage >= line) return 0;
  if (robot.PlayerType != BRobot) return robot.NextStageTime;
  // B's fallback: it moves after this long even if the player does nothing.
  const int64_t idle = robot.CurStageTime + std::max(course.Pace.RobotBOfflineSpeed, 1) * kMinute;
  // With an offset of 1 and the player at stage 3, B still follows from stage 4, but at 5 only the
  // idle time moves it.
  const bool isFollowing = CurrentStage > 0 && robot.CurrentStage - CurrentStage <= course.Pace.RobotBOffset;
  if (!isFollowing) return idle;
  // B's own time may have run out while it was too far ahead. The max keeps its step from being
  // dated before the player's stage that let it follow again.
  return std::min(idle, std::max(robot.CurStageReportTime + robot.CurStageNeedTime, CurStageTime));
}

void WaterRaceRound::GoOn(size_t number, const WaterRaceCourse& course, int64_t at) {
  WaterRaceRobot& robot = Robots[number];
  // Must read CurStageTime before the next line overwrites it. Only whole minutes are taken off.
  robot.RemainFinishTime -= int((at - robot.CurStageTime) / kMinute);
  robot.CurStageTime = robot.CurStageReportTime = at;
  ++robot.CurrentStage;
  ++robot.Level;
  PlanNextStage(robot, course, at);
}

void WaterRaceRound::PlanNextStage(WaterRaceRobot& robot, const WaterRaceCourse& course, int64_t at) const {
  switch (robot.PlayerType) {
    case ARobot:
    case CRobot:
      return PlanSteady(robot, course);
    case BRobot: {
      const std::vector<float>& range = course.Pace.RobotBARange;
      // The factor is drawn in tenths: a 9 with a median of 300 gives 270 seconds, before the
      // minimum is applied. Without a proper range the factor is 1.
      const int tenths = range.size() == 2 ? Draw(int(range[0] * 10), int(range[1] * 10)) : 10;
      const float time = float(tenths) / 10 * float(Levels.MedianTime());
      robot.CurStageNeedTime = std::max(int(std::max(course.Pace.RobotBMinSpeed, time)), 1);
      return;
    }
    default:
      robot.NextStageTime = at + std::max(Draw(course.Pace.RobotDPassLevelTimeRange), 1) * kMinute;
  }
}

// Within what leaves the stages still to come their own share of the total time.
void WaterRaceRound::PlanSteady(WaterRaceRobot& robot, const WaterRaceCourse& course) const {
  const SteadyPace pace = PaceOf(robot, course.Pace);
  const int line = course.MaxStage, split = SplitOf(line), stage = robot.CurrentStage;
  const std::vector<int>& range = stage < split ? pace.before : pace.after;
  // Both ranges need two entries here. Say the line is 10, before is 10 to 20, after is 30 to 40,
  // and 355 minutes remain at stage 0: the rest takes at most 340, so this stage draws from 15 to
  // 20. On the last stage the rest is 0, and a remainder above the range is used up whole, because
  // Draw then returns its lower bound.
  const int longest = RestOf(stage, line, split, pace.before[1], pace.after[1]);
  const int shortest = RestOf(stage, line, split, pace.before[0], pace.after[0]);
  const int from = std::max(range[0], robot.RemainFinishTime - longest);
  const int to = std::min(range[1], robot.RemainFinishTime - shortest + 1);
  // Counts on from the previous due time, not from the moment of the call, so A and C keep to
  // their own timetable.
  robot.NextStageTime += std::max(Draw(from, to), 1) * kMinute;
}

int WaterRaceRound::CountAtLine(int line) const {
  return int(std::ranges::count_if(Robots, [line](const auto& robot) { return robot.CurrentStage >= line; }));
}

// ---------------------------------------------------------------- as a text

namespace {

constexpr int64_t kTicks = 10'000'000;  // of a second, and from the year 1 on

std::string TicksOf(int64_t seconds) {
  return std::to_string(seconds * kTicks + DateTime::UnixEpoch().Ticks());
}

// Undoes TicksOf; fractions of a second are dropped.
int64_t ReadTime(RacerText& racer) { return (racer.Long() - DateTime::UnixEpoch().Ticks()) / kTicks; }

}  // namespace

std::string WaterRaceRound::ToText() const {
  const auto join = [](const std::vector<std::string>& pieces) {
    return ConvertorTool::ListToString(pieces, '|');
  };
  std::vector<std::string> racers{
      join({std::to_string(int(Player)), std::to_string(CurrentStage), TicksOf(CurStageTime),
            TicksOf(Levels.StartLevelTime), Levels.IsStartCurLevel ? "1" : "0",
            std::to_string(Levels.CurStageUseTime),
            ConvertorTool::ListToString(Levels.PassLevelTimes.List(), ',')})};
  for (const WaterRaceRobot& robot : Robots) {
    const RacerFace& face = robot.Face;
    // A and C store their due time and remaining minutes. B has a single value instead, so its
    // part is one field shorter, and D puts its stopping stage in the second place.
    std::vector<std::string> own{TicksOf(robot.NextStageTime), std::to_string(robot.RemainFinishTime)};
    if (robot.PlayerType == BRobot) own = {std::to_string(robot.CurStageNeedTime)};
    if (robot.PlayerType == DRobot) own[1] = std::to_string(robot.MaxStage);
    racers.push_back(join({std::to_string(int(robot.PlayerType)), face.Name, face.UserId,
                           std::to_string(robot.Level), face.IsSeasonVip ? "1" : "0", face.ClanId,
                           std::to_string(face.HeadIconId), std::to_string(robot.CurrentStage),
                           TicksOf(robot.CurStageTime), join(own), std::to_string(face.HeadFrameId),
                           std::to_string(face.BadgeId), std::to_string(face.NameStyleId)}));
  }
  return ConvertorTool::ListToString(racers, ';');
}

void WaterRaceRound::ReadText(std::string_view text, int64_t now) {
  // The least number of fields; a rival's last three may be absent and then read as 0.
  constexpr size_t kOfPlayer = 7, kOfB = 10, kOfRobot = 11;
  const std::vector<std::string> parts = SplitText(text, ';');
  RacerText player(parts[0]);
  // Checked before any member is changed.
  if (player.Count() < kOfPlayer) throw config::DataError("a race without its player");
  player.Int();
  CurrentStage = player.Int();
  CurStageTime = ReadTime(player);
  Levels.Clear();
  Levels.StartLevelTime = int(ReadTime(player));
  Levels.IsStartCurLevel = player.Int() == 1;
  Levels.CurStageUseTime = player.Int();
  for (int time : ConvertorTool::StringToList_Int(player.Text(), ',')) Levels.PassLevelTimes.Add(time);

  Robots.clear();
  for (size_t i = 1; i < parts.size(); ++i) {
    RacerText racer(parts[i]);
    if (racer.Count() < kOfB) continue;
    WaterRaceRobot robot{.PlayerType = WaterRacePlayerType(racer.Int())};
    // Drops numbers outside the four rivals, Player included.
    if (robot.PlayerType < ARobot || robot.PlayerType > DRobot) continue;
    if (robot.PlayerType != BRobot && racer.Count() < kOfRobot) continue;
    RacerFace& face = robot.Face;
    face.Name = racer.Text();
    face.UserId = racer.Text();
    robot.Level = racer.Int();
    face.IsSeasonVip = racer.Int() == 1;
    face.ClanId = racer.Text();
    face.HeadIconId = racer.Int();
    robot.CurrentStage = racer.Int();
    robot.CurStageTime = ReadTime(racer);
    // The text doesn't hold this time, so B's needed seconds count afresh from the reading. Its
    // idle time still runs from the stored CurStageTime.
    robot.CurStageReportTime = now;
    if (robot.PlayerType == BRobot) {
      robot.CurStageNeedTime = racer.Int();
    } else {
      robot.NextStageTime = ReadTime(racer);
      (robot.PlayerType == DRobot ? robot.MaxStage : robot.RemainFinishTime) = racer.Int();
    }
    face.HeadFrameId = racer.IntOr0();
    face.BadgeId = racer.IntOr0();
    face.NameStyleId = racer.IntOr0();
    Robots.push_back(std::move(robot));
  }
}

}  // namespace events
