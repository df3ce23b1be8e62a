/*
 * Lays out the whole voyage of each rival in advance, and turns racers into text and back. Begin()
 * puts the player first and gives each rival a way from DrawVoyage(), which GoOn() then follows
 * one step at a time. ToText() and ReadText() must keep the same order of fields, as these are
 * told apart by position only.
 */
#include "events/racevoyage/RaceVoyageRound.h"

#include <algorithm>

#include "activities/race/RacerText.h"
#include "config/ConvertorTool.h"
#include "core/time/DateTime.h"
#include "core/utils/Random.h"

namespace events {

using config::ConvertorTool;
using core::DateTime;
using core::Utils::RandomRange;

std::vector<int> DrawVoyage(int length, int goal, int start) {
  // A length below the goal is raised to it, and the way is then just the climb from 1 to the
  // goal.
  length = std::max(length, goal);
  std::vector<int> way(size_t(length), 0);
  for (int i = 0; i < goal; ++i) way[size_t(length - 1 - i)] = goal - i;
  // With length 9 and goal 5, indices 4 to 8 climb from 1 to 5, index 3 stays 0 and before is 3.
  // With start 0 and highest 2 the way is 0 1 2 0 1 2 3 4 5.
  const int before = length - goal - 1;  // steps until the one that it loses for the last time
  if (before < 1) return way;
  // Stays below the goal, so that a rival can't reach it before its last step.
  const int highest = std::min(RandomRange(1, goal), goal - 1);
  for (int i = 0, level = start; i < before; ++i) {
    if (level > highest) level = 0;
    way[size_t(i)] = level++;
  }
  return way;
}

void RaceVoyageRobotInfo::GoOn() {
  // A rival's index begins at -1, so the first call takes step 0. IsThere() must be false, or this
  // reads past the end of the way.
  ++CurrentProIdx;
  CurrentProLevel = TheLevelPros[size_t(CurrentProIdx)];
  if (CurrentProLevel > 0) ++Level;
}

// In most races the last one begins otherwise than the one before it.
void RaceVoyageRound::Begin(const RaceVoyageConfigData& config, const std::vector<RacerFace>& faces,
                            int64_t now) {
  // If alike, the rivals share one start. Otherwise each draws its own, except that the last one
  // turns 0 into 1 or 1 into 0.
  const bool areAlike = RandomRange(0, 5) == 1;
  int start = RandomRange(0, 2);
  // The player gets no way, and so IsThere() stays false for him.
  Robots.assign(1, {.BiginTime = now, .CurrentProIdx = 0});
  for (size_t i = 0; i < faces.size(); ++i) {
    if (!areAlike && i + 1 == faces.size())
      start = 1 - start;
    else if (!areAlike && i > 0)
      start = RandomRange(0, 2);
    const int number = int(i) + 1;
    Robots.push_back(
        {.Face = faces[i],
         .RobotId = number,
         .RankNum = number,
         .BiginTime = now,
         .OneLevelTime = std::max(RandomRange(config.TimeL, config.TimeR), 1),
         .TheLevelPros = DrawVoyage(RandomRange(config.LevelL, config.LevelR), config.ConfigLevel, start)});
  }
}

// ---------------------------------------------------------------- as a text

std::string TextOfTime(int64_t seconds) {
  return DateTime::UnixEpoch().AddSeconds(double(seconds)).ToString("yyyy-MM-dd HH:mm:ss");
}

int64_t TimeOfText(std::string_view text) {
  DateTime time;
  return DateTime::TryParse(text, time) ? int64_t((time - DateTime::UnixEpoch()).TotalSeconds()) : 0;
}

std::string RaceVoyageRound::ToText() const {
  std::vector<std::string> racers;
  for (const RaceVoyageRobotInfo& racer : Robots) {
    const RacerFace& face = racer.Face;
    const auto text = [](int value) { return std::to_string(value); };
    racers.push_back(ConvertorTool::ListToString(
        std::vector<std::string>{face.Name, face.UserId, text(racer.Level),
                                 face.IsSeasonVip ? "True" : "False", face.ClanId, text(face.HeadIconId),
                                 text(racer.RobotId), TextOfTime(racer.BiginTime), text(racer.OneLevelTime),
                                 text(racer.CurrentProIdx), text(racer.CurrentProLevel), text(racer.RankNum),
                                 ConvertorTool::ListToString(racer.TheLevelPros, ','), text(face.HeadFrameId),
                                 text(face.BadgeId), text(face.NameStyleId)},
        '|'));
  }
  return ConvertorTool::ListToString(racers, ';');
}

void RaceVoyageRound::ReadText(std::string_view text, int64_t /*now*/) {
  Robots.clear();
  if (text.empty()) return;
  for (const std::string& part : SplitText(text, ';')) {
    RacerText in(part);
    RaceVoyageRobotInfo& racer = Robots.emplace_back();
    racer.Face.Name = in.Text();
    racer.Face.UserId = in.Text();
    racer.Level = in.IntOr0();
    const std::string vip = in.Text();
    racer.Face.IsSeasonVip = vip == "True" || vip == "true";
    racer.Face.ClanId = in.Text();
    racer.Face.HeadIconId = in.IntOr0();
    racer.RobotId = in.IntOr0();
    racer.BiginTime = TimeOfText(in.Text());
    racer.OneLevelTime = in.IntOr0();
    racer.CurrentProIdx = in.IntOr0();
    racer.CurrentProLevel = in.IntOr0();
    racer.RankNum = in.IntOr0();
    // The player's way is an empty field and must give an empty list again, as IsThere() relies on
    // that.
    if (const std::string way = in.Text(); !way.empty()) {
      for (const std::string& level : SplitText(way, ','))
        racer.TheLevelPros.push_back(RacerText(level).IntOr0());
    }
    racer.Face.HeadFrameId = in.IntOr0();
    racer.Face.BadgeId = in.IntOr0();
    racer.Face.NameStyleId = in.IntOr0();
  }
}

}  // namespace events
