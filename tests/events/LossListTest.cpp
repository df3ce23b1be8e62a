// "If you leave now, you will lose": what levels won in a row have built up and a lost one takes is named there.
#include <algorithm>
#include <cstring>
#include <map>
#include <set>

#include "activities/Activities.h"
#include "activities/TimeActivityControllerManager.h"
#include "config/GameTable.h"
#include "core/TypeName.h"
#include "engine/files/Preferences.h"
#include "home/icons/HomePageIconManager.h"
#include "level/windows/EventPanels.h"
#include "player/User.h"
#include "storage/StorageModule.h"
#include "support/WholeGame.h"

namespace {

using activities::LevelEnd;
using activities::TimeActivityControllerManager;
using level::SaveDialogTypeEnum;
using Values = std::map<std::string, std::string>;

// All that is kept of the player, by its key.
Values Kept() {
  // Gathers the members of the storage modules, under module and member name, and the preferences
  // into one map, so that two moments can be compared key by key.
  Values values;
  for (storage::IStorageModule* module : storage::IStorageModule::All()) {
    for (const storage::MemberBase* member : module->Members())
      values[std::string(module->GetModuleKey()) + "." + member->name] = member->ToBlob();
  }
  const std::string bytes = engine::Preferences::ToBytes();
  // After 12 bytes come the records, each with one byte, two lengths of four bytes, the key and
  // the value; the last 4 bytes belong to none. With a key of 5 and a value of 3 the next record
  // is 9 + 5 + 3 = 17 further.
  constexpr size_t kHead = 12, kSizes = 9, kTail = 4;
  for (size_t at = kHead; at + kSizes + kTail <= bytes.size();) {
    uint32_t key = 0, value = 0;
    // Copied, because a record can start at any offset and a direct read might not be aligned.
    std::memcpy(&key, &bytes[at + 1], 4);
    std::memcpy(&value, &bytes[at + 5], 4);
    values[bytes.substr(at + kSizes, key)] = bytes.substr(at + kSizes + key, value);
    at += kSizes + key + value;
  }
  return values;
}

std::set<int> Named() {
  std::set<int> named;
  for (const auto& row : config::GameTable::SaveDialogTableAsset.Rows()) {
    // The answer depends on the present state of the activities, so the set must be asked for anew
    // after each change.
    if (level::EventPanelList::All().AtStake(row.Type())) named.insert(row.ID);
  }
  return named;
}

struct LossListTest : tests::WholeGame {
  LossListTest() : WholeGame(true, 120) {}

  static void Win(int levels) {
    for (int level = 0; level < levels; ++level) {
      // Keeps the order of a real level: it begins, the home icons hear of the success, and then
      // it ends as won.
      TimeActivityControllerManager::OnLevelBegins();
      home::HomePageIconManager::Instance().OnGameSuccess();
      TimeActivityControllerManager::OnLevelEnds(LevelEnd::Won);
    }
  }
  // What was built up since the start, and is as it was then.
  static std::string SetBack(const Values& start, const Values& built, const Values& left) {
    std::string keys;
    for (const auto& [key, value] : left) {
      const auto before = start.find(key);
      const auto won = built.find(key);
      // Taken means fully set back: 0 at the start, 2 after the wins and 0 again. A value that
      // only shrinks from 2 to 1 isn't counted, nor is a key that the start didn't have.
      if (before != start.end() && won != built.end() && value == before->second && value != won->second)
        keys += " " + key;
    }
    return keys;
  }
};

TEST_F(LossListTest, NamesAllThatALostLevelTakes) {
  using enum SaveDialogTypeEnum;
  constexpr int kFewWins = 2, kManyWins = 6;
  // After only two wins these may take something without naming it; after six they are held to the
  // rule like the others.
  const std::set<std::string> onlyWhenLong{"LevelStreakManager", "StreakActivityManager", "UltimateManager"};
  std::set<int> seen;
  for (int round = 0; round < 14; ++round) {
    // Each day gets two rounds, first with 2 wins and then with 6. Round 5, for example, has 6
    // wins on the 11th, as 9 + 5 / 2 is 11.
    const int wins = round % 2 ? kManyWins : kFewWins;
    player::User::Instance().FixAppTime(core::DateTime(2026, 3, 9 + round / 2, 12));
    TimeActivityControllerManager::Instance().TickAtOnce();
    // The condition is never met, so the loop runs to its limit.
    engine::Loop::RunUntil([] { return false; }, 120);  // their content comes
    const Values start = Kept();
    Win(wins);
    Values built = Kept();
    for (activities::IActivity* activity : activities::ActivityList::All().OfLevels()) {
      const std::string name = core::ShortTypeName(typeid(*activity));
      const std::set<int> named = Named();
      // The activities give up one after another, so a loss can be put down to a single one. What
      // is left then becomes the measure for the next.
      activity->OnLevelEnds(LevelEnd::GivenUp);
      const Values left = Kept();
      const std::set<int> still = Named();
      std::ranges::set_difference(named, still, std::inserter(seen, seen.end()));
      if (wins == kManyWins || !onlyWhenLong.contains(name)) {
        const std::string taken = SetBack(start, built, left);
        EXPECT_TRUE(taken.empty() || still.size() < named.size())
            << name << " takes" << taken << ", and nothing says so";
      }
      built = left;
    }
  }
  // Without this the test would also pass if these had never had anything at stake.
  for (auto type : {Pinata, StreakWinTop, UltimateWinTop, LevelStreak, SuperColorAccumulate})
    EXPECT_TRUE(seen.contains(int(type))) << int(type) << " didn't run";
}

}  // namespace
