// What cups are worth. Their points are paid for as the player looks at his wall, each once; a gift and the mark that
// it was given reach the disk together.
#include <algorithm>
#include <array>

#include "activities/achievements/AchievementManager.h"
#include "activities/achievements/AchievementWindows.h"
#include "analytics/Report.h"
#include "core/names/CommonSourceAlias.h"
#include "player/UserAvatarData.h"
#include "rewards/RewardManager.h"
#include "rewards/ui/MultiTypeReward.h"
#include "social/teams/TeamMilestones.h"
#include "ui/popups/AutoPopUIManager.h"

namespace activities {

using config::GameTable::AchievementPointRewardTableAsset;
using core::CommonSourceAlias::AchievementSystem;
using player::UserAvatarData;
using rewards::RewardManager;
using ui::AutoPopUIManager;
using enum ui::UIPopDefinitionEnum;

// ---------------------------------------------------------------- points

int AchievementManager::GetPointByIndex(AchievementType type, int level) const {
  // Used where the settings have no points for a level.
  constexpr std::array kUsual{5, 10, 15, 20};
  const AchievementTableData* kind = GetAchievementCfg(type);
  const auto& lists = Data().ActivityPointDic;
  const AchievementPointList* own = kind ? lists.Find(kind->Name) : nullptr;
  if (!own) own = lists.Find("default");
  const int index = level - 1;
  // Levels count from 1, lists from 0; level 0 is no cup and worth nothing. The result is for this
  // one level, not the sum up to it.
  if (index < 0) return 0;
  // A list of its own that is too short is continued from kUsual, not from "default": with 10, 20
  // in the settings, level 3 brings 15. Beyond four levels that fallback gives 0.
  if (own && index < own->pointList.Count()) return own->pointList[index];
  return index < int(kUsual.size()) ? kUsual[size_t(index)] : 0;
}

int AchievementManager::GetUngrantedPoint(AchievementType type) const {
  int points = 0;
  // Goes down from the present level to the last one paid for, which is left out. At level 3 with
  // level 1 paid, the usual points make 15 + 10 = 25.
  for (int level = GetCup(type).level; level > Data().GrantedIndexDic.Get(int(type)); --level)
    points += GetPointByIndex(type, level);
  return points;
}

int AchievementManager::GetUngrantedPointTotal() const {
  int points = 0;
  for (AchievementType type : AchievementShowList()) points += GetUngrantedPoint(type);
  return points;
}

AchievementManager::Wins AchievementManager::GrantPointOnPageOpen() {
  if (!ActivityIsOpen() || !SelfDataInit()) return {};
  Wins paid;
  for (AchievementType type : AchievementShowList()) {
    const int points = GetUngrantedPoint(type);
    if (points == 0) continue;
    paid[type] = points;
    // The paid level and the points change together, after the amount was worked out. From here on
    // GetUngrantedPoint() gives 0 for this kind, so a second look at the wall pays nothing.
    Data().GrantedIndexDic.Set(int(type), GetCup(type).level);
    Data().PointData->Point += points;
  }
  if (paid.empty()) return {};
  // Gifts are looked for once all kinds are paid, so that the total decides and not the order of
  // the cups.
  GrantPointRewardsUpTo(GetCurrentAchievementPoint());
  TryShowAchievementFrameCompletePop();
  return paid;
}

// ---------------------------------------------------------------- gifts

void AchievementManager::GrantPointRewardsUpTo(int points) {
  // The points may include some that aren't paid for yet, see TryGrantFinalStageReward(). All rows
  // are gone through, without a stop at a failure, so a gift that can't be given doesn't hold up
  // the later ones.
  for (const AchievementPointRewardTableData& row : AchievementPointRewardTableAsset.Rows()) {
    if (points < row.NeedPoint || IsPointRewardGranted(row.StageId)) continue;
    const auto mark = [&] { Data().PointData->Claimed.Add(row.StageId); };
    if (row.IsFrameReward) {
      // Without a known frame the stage stays unmarked and is tried again at the next call.
      if (!TryGetAchievementFrame()) continue;
      mark();
    } else if (RewardManager::Instance()
                   .SendReward(row.RewardId, AchievementSystem, {.mark = mark})
                   .empty()) {
      continue;  // there is nothing to give: the next time there may be
    }
    analytics::Report("Achievement_Reward_Finish", {{"stage_id", std::to_string(row.StageId)}});
  }
}

void AchievementManager::TryGrantFinalStageReward() {
  if (!ActivityIsOpen()) return;
  // Unpaid points count here, while Point itself stays as it is until the player looks. With 40
  // paid and 25 open, a final stage at 60 is due at 65.
  const int points = GetCurrentAchievementPoint() + GetUngrantedPointTotal();
  const auto& rows = AchievementPointRewardTableAsset.Rows();
  const bool isDue = std::ranges::any_of(rows, [&](const AchievementPointRewardTableData& row) {
    return row.IsFinalCandidate && points >= row.NeedPoint && !IsPointRewardGranted(row.StageId);
  });
  // This also gives the smaller gifts up to that total. If no final stage is due, they wait for
  // the look at the wall.
  if (isDue) GrantPointRewardsUpTo(points);
}

// The player hasn't seen yet how he came to it.
bool AchievementManager::HasPendingFinalStageToFly() const {
  const int seen = GetCurrentAchievementPoint(), points = seen + GetUngrantedPointTotal();
  const auto& rows = AchievementPointRewardTableAsset.Rows();
  return std::ranges::any_of(rows, [=](const AchievementPointRewardTableData& row) {
    // True while the stage lies between what was paid and what was won: 40 < 60 <= 65. Once
    // GrantPointOnPageOpen() has paid, both sides are 65 and it turns false. Whether the gift was
    // given doesn't matter here, as that happens before the player sees it.
    return row.IsFinalCandidate && seen < row.NeedPoint && row.NeedPoint <= points;
  });
}

void AchievementManager::TryPopPointFlyPage() {
  ui::AutoPopConfig wall = AutoPopUIManager::CreateConfig<UICtrlAchievementInfo>(
      ACHIEVEMENT_POINT_FLY_POP, {.from = "achievement_base_info"});
  // The condition travels with the window, and is asked here first so that nothing is queued
  // without need.
  wall.Condition = [this] { return ActivityIsOpen() && HasPendingFinalStageToFly(); };
  if (wall.Condition()) AutoPopUIManager::Instance().OpenUI(std::move(wall));
}

// ---------------------------------------------------------------- the frame of the run

int AchievementManager::FrameOf(int bundleId) {
  const rewards::RewardList bundle = RewardManager::Instance().GetRewardBundle(bundleId);
  const rewards::BoostProductTableData* product = bundle.empty() ? nullptr : bundle.front().GetBoostData();
  // The first entry of the bundle decides; a frame further back isn't found.
  return product && product->ItemType == rewards::ItemType::HeadFrame ? product->IconId : 0;
}

bool AchievementManager::TryGetAchievementFrame() {
  const int frame = GetCurHeadIcon();
  if (frame < 1) return false;
  UserAvatarData& looks = UserAvatarData::Instance();
  // Having the frame already is a success too, so that the caller marks the stage as given.
  if (!looks.achievementUnlockFrameList.Contains(frame)) looks.achievementUnlockFrameList.Add(frame);
  return true;
}

// The team hears of it, and the frame goes around his head.
void AchievementManager::TryShowAchievementFrameCompletePop() {
  constexpr int kFrameTitle = 919320;
  const auto& rows = AchievementPointRewardTableAsset.Rows();
  const auto stage = std::ranges::find(rows, true, &AchievementPointRewardTableData::IsFrameReward);
  // This is called after wins and after payments alike. The mark set on opening ends the repeats,
  // and the granted stage makes sure that the frame is there before it is announced.
  if (Data().PointData->IsFramePopShown || stage == rows.end() || !IsPointRewardGranted(stage->StageId))
    return;
  ui::AutoPopConfig page = AutoPopUIManager::CreateConfig<rewards::UICtrlCommonMultiTypeReward>(
      ACHIEVEMENT_FRAME_COMPLETE_POP,
      {{{rewards::CommonRewardType::HeadFrameReward,
         {.RewardId = GetFrameRewardBundleId(), .TitleStrId = kFrameTitle}}}});
  page.OpenCallback = [] {
    using social::TeamMilestones;
    Data().PointData->IsFramePopShown = true;
    TeamMilestones::Instance().SavePendingMilestone(TeamMilestones::MilestoneType::Achievement);
  };
  AutoPopUIManager::Instance().OpenUI(std::move(page));
}

// From before there were points: who has the frame already isn't given it again.
void AchievementManager::TryDoUpgradeLogic() {
  // Version 0 is data from before the points. The server's counts must be in first, because the
  // points follow from the cups.
  if (Data().PointData->ActivityVersion > 0 || !SelfDataInit()) return;
  // Must be read before TryGrantFinalStageReward(), which may add this very frame to the list.
  // Read afterwards, a frame just won would pass for an old one and its window wouldn't come.
  Data().PointData->IsFramePopShown =
      UserAvatarData::Instance().achievementUnlockFrameList.Contains(GetCurHeadIcon());
  Data().PointData->ActivityVersion = 1;
  TryGrantFinalStageReward();
}

}  // namespace activities
