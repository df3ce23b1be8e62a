/*
 * Gives two rewards tied to the player's progress: one for the booster named in BackpackManager's
 * FreeItemType, one for each OpenLevel that is a multiple of 1000. Both are sent with delay, so
 * they are parked, and the returned list goes to a queued page that shows them.
 */
#include "rewards/Gifts.h"

#include <map>

#include "analytics/Report.h"
#include "config/level/LevelGroupType.h"
#include "core/names/CommonSourceAlias.h"
#include "home/GameEntryManager.h"
#include "level/LevelManager.h"
#include "rewards/BackpackManager.h"
#include "rewards/RewardManager.h"
#include "rewards/ui/RewardWindows.h"
#include "ui/popups/AutoPopUIManager.h"

namespace rewards {

namespace Source = core::CommonSourceAlias;
using ui::AutoPopUIManager;
using ui::UIPopDefinitionEnum;

void GiveFreeBooster() {
  struct Gift {
    int bundle, title, content;
  };
  static const std::map<ItemType, Gift> gifts = {{ItemType::HammerMallet, {823, 21294, 20010}},
                                                 {ItemType::Winnower, {824, 21296, 20012}},
                                                 {ItemType::CrossLine, {825, 21295, 20014}},
                                                 {ItemType::TNT, {826, 24195, 20016}}};
  // Read and reset in one step, so a second call finds none and gives nothing. A type without an
  // entry in the table is reset as well.
  const ItemType booster = std::exchange(BackpackManager::Instance().FreeItemType, ItemType::none);
  const auto gift = gifts.find(booster);
  if (gift == gifts.end()) return;
  const RewardList given = RewardManager::Instance().SendReward(
      gift->second.bundle, Source::UnlockBoost, {.gainFrom = GainFrom::UnLockFree, .delay = true});
  AutoPopUIManager::Instance().OpenUI<UICtrlCommonReward>(
      UIPopDefinitionEnum::INNER_BOOST_GUIDE_PASS_REWARD,
      {.RewardDataList = given, .TitleStrId = gift->second.title, .ContentStrId = gift->second.content});
}

void TryPopRewardThousand() {
  constexpr int kBundle = 1856, kStep = 1000, DescKey = 23950;
  const int level = level::LevelManager::Instance().OpenLevel;
  const bool isOnTheWay = config::IsDefaultLevelType(home::GameEntryManager::Instance().LastGameType);
  // 1000 and 2000 pass, 1500 doesn't. The test for less than 1 is needed because 0 % 1000 is 0
  // too.
  if (level < 1 || level % kStep != 0 || !isOnTheWay) return;
  const RewardList given =
      RewardManager::Instance().SendReward(kBundle, Source::RewardThousand, {.delay = true});
  const std::string number = std::to_string(level);
  ui::AutoPopConfig pop = AutoPopUIManager::CreateConfig<UICtrlRewardThousand>(
      UIPopDefinitionEnum::REWARD_THOUSAND,
      {.RewardDataList = given, .ContentStrId = DescKey, .ContentValue = number});
  // Holds its own copy of the number, as it runs when the page opens and this function may have
  // returned by then.
  pop.OpenCallback = [number] {
    analytics::Report("Level_1000_Celebration_Show", {{"level_number", number}});
  };
  AutoPopUIManager::Instance().OpenUI(std::move(pop));
}

}  // namespace rewards
