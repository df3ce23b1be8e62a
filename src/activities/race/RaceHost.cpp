/*
 * Gives the events of a race their shared pieces: checks before something begins, the player's
 * looks for a list, gifts and prizes. The checks show their own toast when they fail, so a caller
 * can simply stop on false. GiveRaceGift grants a bundle and then shows what was given, while
 * ShowRacePrize only shows a list that its caller passes in. Both hand `then` on to the window
 * they open.
 */
#include "activities/race/RaceHost.h"

#include "cards/CollectCardsData.h"
#include "config/GameTable.h"
#include "core/utils/GameState.h"
#include "engine/base/Format.h"
#include "player/User.h"
#include "rewards/RewardManager.h"
#include "rewards/ui/PrizeBox.h"
#include "rewards/ui/RewardWindows.h"
#include "social/OwnUserId.h"
#include "social/TeamManager.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace activities {

// Two sides without points share the bar evenly, which also avoids a division by zero. Scores of 3
// and 1 would give 0.75 and are cut to 0.6.
float ShareOf(int own, int other) {
  constexpr float kLeast = 0.4f;
  if (own + other <= 0) return 0.5f;
  return std::clamp(float(own) / float(own + other), kLeast, 1 - kLeast);
}

// The box is named after the stage whatever the place, so a place without a prize has bundle 0 but
// still names a picture.
PlacePrize RaceHost::PrizeOf(int place) const {
  const RaceProgress progress = Progress();
  return {place == 1 ? progress.Prize() : 0, engine::Format("race_box_{}", progress.stage)};
}

bool IsOnlineOrSays() {
  constexpr int kOffline = 21132;
  const bool isOnline = core::Utils::IsNetworkState();
  if (!isOnline) ui::UICtrlCommonToast::OpenUI(config::GameTable::GetStr(kOffline));
  return isOnline;
}

// Until the server has told the time, what begins now might be over as soon as it does.
bool MayBeginOrSays() {
  constexpr int kOneMoment = 20238;
  // Asked first, so that an offline player gets one toast and not two.
  if (!IsOnlineOrSays()) return false;
  const bool isTimeKnown = player::User::Instance().AppTimeIsValid;
  if (!isTimeKnown) ui::UICtrlCommonToast::OpenUI(config::GameTable::GetStr(kOneMoment));
  return isTimeKnown;
}

social::PlayerLeaderboardCellData LooksOfPlayer() {
  using player::User;
  social::PlayerLeaderboardCellData looks;
  looks.user_id = social::OwnUserId();
  looks.user_name = social::TeamManager::Instance().GetName();
  looks.name_style_id = User::Instance().GetNameStyleId(User::DEFAULT_NAME_STYLE_ID);
  return looks;
}

void GiveRaceGift(int bundle, const char* fromWay, int text, std::function<void()> then) {
  // `then` runs at once if there is no bundle or nothing was given; dropping it on either way out
  // would leave the caller's flow hanging.
  if (bundle == 0) return then();
  const auto given = rewards::RewardManager::Instance().SendReward(bundle, fromWay, {.delay = true});
  if (given.empty()) return then();
  rewards::UICtrlCommonReward::OpenUI({.RewardDataList = given, .ContentStrId = text}, std::move(then));
}

void HoldRacePacks(const char* fromWay, const char* window) {
  cards::CollectCardsData::Instance().HoldPacks(fromWay, window);
}
void FreeRacePacks(const char* window) { cards::CollectCardsData::Instance().FreePacks(window); }

rewards::RewardList RewardsWithout(int bundle, rewards::RemovedRewards removed) {
  constexpr int kGroup = 1;
  return rewards::RewardCheckManager::CheckReward(
      rewards::RewardManager::Instance().GetRewardBundle(bundle, kGroup, false), removed);
}

ui::IUICtrlBase* ShowRacePrize(PlacePrize prize, rewards::RewardList won, std::function<void()> then) {
  constexpr int kPresent = 910732;
  constexpr std::string_view kGrandBox = "race_box_3";
  return rewards::UICtrlCommonBoxReward::OpenUI({.RewardDataList = std::move(won),
                                                 .RewardId = prize.bundle,
                                                 .TitleStrId = prize.box == kGrandBox ? 0 : kPresent,
                                                 .BoxLook = rewards::PrizeBox::PicturesOfGift(prize.box)},
                                                std::move(then));
}

}  // namespace activities
