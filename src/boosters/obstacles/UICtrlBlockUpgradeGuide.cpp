/*
 * Picks the first guide about a changed look that suits the player and the open level, shows it,
 * and remembers its id in the saved data of the obstacle tips. PendingConfig does the choosing for
 * both public questions of the manager. TryOpenGuide then gathers texts and pictures from the
 * tables and marks the guide handled once its window is open.
 */
#include "boosters/obstacles/UICtrlBlockUpgradeGuide.h"

#include <algorithm>

#include "board/effects/ObstacleEffectTable.h"
#include "boosters/obstacles/ObstacleInfoGuideManager.h"
#include "boosters/obstacles/UICtrlObstacleInfo.h"
#include "config/level/StoryLevels.h"
#include "core/utils/Objects.h"
#include "level/guides/NewbieGuideManager.h"
#include "level/LevelManager.h"
#include "player/User.h"

namespace boosters {
namespace {

struct BlockUpgradeGuideConfig {
  int GuideId, ObstacleInfoId;
  int MinLevelExclusive;  // who comes to the obstacle only now has never seen the old look
  int ObstacleEffectId;   // its two pictures
  int DescriptionTextId;
};
constexpr BlockUpgradeGuideConfig Configs[] = {{1, board::BlockerID::walnut_a_id, 261, 20059, 24703}};

auto& Handled() { return ObstacleInfoGuideData::Instance().handledBlockUpgradeGuideIds; }

void MarkHandled(int guideId) {
  if (!Handled().Contains(guideId)) Handled().Add(guideId);
}

// Goes by the rows that are left after those with the same title were merged, so the id asked for
// has to be that of the row which stays.
bool IsInLevel(int infoId) {
  const ObstacleInfoRows rows = ObstacleInfosOfLevel();
  return std::ranges::any_of(rows, [infoId](const auto* row) { return row->ID == infoId; });
}

// Asking can change saved data: guides that the player came too late for are marked handled on the
// way.
const BlockUpgradeGuideConfig* PendingConfig() {
  const int level = level::LevelManager::Instance().OpenLevel;
  if (config::IsStoryLevelNumber(level)) return nullptr;
  for (const BlockUpgradeGuideConfig& guide : Configs) {
    if (Handled().Contains(guide.GuideId)) continue;
    // With a limit of 261, a player whose highest level is 261 is marked at once and is not shown
    // the guide later either. One who is at 300 but plays level 200 again keeps it pending.
    if (player::User::Instance().MaxLevel <= guide.MinLevelExclusive) {
      MarkHandled(guide.GuideId);
    } else if (level > guide.MinLevelExclusive && !level::NewbieGuideManager::GetIsGuideLevel(level) &&
               IsInLevel(guide.ObstacleInfoId)) {
      return &guide;
    }
  }
  return nullptr;
}

}  // namespace

bool BlockUpgradeGuideManager::HasPendingGuideForCurrentLevel() { return PendingConfig() != nullptr; }

bool BlockUpgradeGuideManager::TryOpenGuide(std::function<void()> onClosed) {
  const BlockUpgradeGuideConfig* guide = PendingConfig();
  if (!guide) return false;
  const auto* info = config::GameTable::ObstacleInfoTableAsset.Lookup(guide->ObstacleInfoId);
  const auto* looks = config::GameTable::ObstacleEffectTableAsset.Lookup(guide->ObstacleEffectId);
  // The list must be known to hold something before front() is called below. A guide that lacks
  // its row or pictures is not marked, so it stays pending.
  if (!info || !looks || looks->EffectName.empty() || looks->EffectNameList.empty()) return false;
  if (!UICtrlBlockUpgradeGuide::OpenUI({.BlockNameTextId = info->TitleID,
                                        .DescriptionTextId = guide->DescriptionTextId,
                                        .OldImage = looks->EffectName,
                                        .NewImage = looks->EffectNameList.front()},
                                       std::move(onClosed))) {
    return false;
  }
  // Only now, so that a window that did not open leaves the guide for another try.
  MarkHandled(guide->GuideId);
  return true;
}

void UICtrlBlockUpgradeGuide::OnShow() {
  uiview->TitleText->SetString(m_data.BlockNameTextId);
  uiview->Desc->SetString(m_data.DescriptionTextId);
  core::Utils::SetSprite(uiview->OldImage, m_data.OldImage);
  core::Utils::SetSprite(uiview->NewImage, m_data.NewImage);
}

}  // namespace boosters
