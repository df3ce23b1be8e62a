/*
 * Brings an old save file of the cup into storage, and reads the robots' remote settings.
 * LegacyRobotEngine picks bounds by gear without checking the sizes, so settings of the wrong size
 * are replaced here by built-in ones.
 */
#include "events/oneshot/OneShotData.h"

#include "core/Encoding.h"
#include "engine/base/Guard.h"
#include "engine/files/Files.h"

namespace events {

using engine::Json;

// The oldest form: the players by their ids, and what the robots know in a part of its own.
static Json FromOldest(const Json& old) {
  Json data = old, race = old["TempData"];
  Json::Array rows;
  // Only the values go into the list; the ids that were their keys are dropped.
  for (const auto& [id, player] : old["TempData"]["PlayerDatas"].Members()) rows.push_back(player);
  // The robots' fields move up to stand beside the race's own, where OneShotTempData has them.
  for (const auto& [name, value] : old["TempData"]["LegacyEngine"].Members()) race.Set(name, value);
  race.Set("PlayerDatas", std::move(rows));
  data.Set("TempData", std::move(race));
  return data;
}

// One that can't be read stays where it is.
void OneShotData::TryUpgrade2Proto() {
  const std::string path = engine::Files::PersistentFolder() + "/OneShot.byte";
  const auto text = engine::Files::Read(path);
  if (!text) return;
  const auto read = [&] {
    const std::string bytes = core::Base64Decode(*text);
    // A brace marks JSON text; other content is decoded as the cloud form.
    if (bytes.starts_with('{')) {
      FromJson(FromOldest(Json::Parse(bytes, path)));
      SaveAllToStorage();
    } else {
      Decode(bytes, storage::Form::Cloud);
    }
    // Comes last, so that an exception while reading or saving leaves the file alone.
    engine::Files::Delete(path);
  };
  engine::Guarded("an old streak cup", read);
}

// Settings that leave out a gear are none.
static bool IsWhole(const RobotParam& robots) {
  // A low and a high bound for each of four gears.
  constexpr size_t kPairs = 8;
  return robots.OneShot_Robot_Num >= 0 && robots.OneShot_Robot_Time.size() == kPairs &&
         robots.OneShot_Robot_Score.size() == kPairs && robots.OneShot_Robot_Streak_Num.size() == kPairs;
}

PosterRobot Poster_OneShot::GetOneShotRobot() const {
  // In gear 1, for example, an A robot ends with 100 to 200 points after 40 to 50 minutes.
  const PosterRobot usual{
      {3,
       {30, 40, 40, 50, 50, 60, 60, 70},
       {80, 120, 100, 200, 150, 300, 300, 500},
       {3, 5, 5, 8, 6, 10, 10, 15}},
      {16, {70, 80, 80, 90, 90, 100, 100, 120}, {1, 100, 1, 150, 1, 200, 1, 350}, {1, 5, 1, 5, 1, 5, 5, 10}}};
  PosterRobot robots = GetJsonValue("oneshot_robot", usual);
  // One bad half replaces both, so remote and built-in robots are never mixed.
  return IsWhole(robots.OneShot_Robot_A) && IsWhole(robots.OneShot_Robot_B) ? robots : usual;
}

PosterRobotFollow Poster_OneShot::GetOneShotRobotFollow() const {
  PosterRobotFollow follow = GetJsonValue("oneshot_robot_follow", PosterRobotFollow());
  // One number a gear for Score_x and K, a pair a gear for Score_Max, and a single range of ratios
  // for all gears.
  const bool isWhole =
      follow.OneShot_Robot_Score_x.size() == 4 && follow.OneShot_Robot_Score_Max.size() == 8 &&
      follow.OneShot_Robot_Follow_Ratio.size() == 2 && follow.OneShot_Robot_Follow_K.size() == 4;
  return isWhole ? follow : PosterRobotFollow();
}

}  // namespace events
