/*
 * Brings the boosters of the cards to the player by way of the backpack, and draws a free one at
 * random. UnlockDue says why they open, OpenGuide announces them and UnlockAll books them. Nothing
 * is kept here: what is chosen stands in User::SelectedBoostList, and what an advert brought in
 * LevelRecordData.
 */
#include "boosters/cards/PlayersPreBoosters.h"

#include <algorithm>

#include "app/StoredLevelRecord.h"
#include "boosters/cards/UICtrlBoostItemPre.h"
#include "boosters/cards/UICtrlFreeBooster.h"
#include "config/GameTable.h"
#include "core/names/CommonSourceAlias.h"
#include "core/utils/Random.h"
#include "level/windows/LevelReport.h"
#include "level/windows/LevelWindowEvents.h"
#include "player/User.h"
#include "ui/guides/CommonGuideHelper.h"

namespace boosters {

using rewards::BackpackManager;

PlayersPreBoosters::Unlock PlayersPreBoosters::UnlockDue() {
  const BackpackManager& backpack = BackpackManager::Instance();
  // The purchase is asked about first. When both hold, the answer is ByPurchase, and OpenGuide
  // then starts no guide.
  if (backpack.IsUnlockGameBeforBoostByBuy()) return Unlock::ByPurchase;
  return backpack.IsUnlockGameBeforBoostByLevel() ? Unlock::ByLevel : Unlock::None;
}

// The player has them from the moment that they are shown, whether or not the guide is followed.
void PlayersPreBoosters::OpenGuide(engine::Node& group, engine::Node& booster, Unlock unlock) {
  // May be null. Then, as after a purchase, no guide starts, but the reports and both events still
  // go out.
  const auto* introduced = BackpackManager::Instance().GetBoostProductByUnlockLevel(
      player::User::Instance().OpenLevel(), ActionSpace::enGameBefore);
  core::EventDispatcher::Notify(level::event::OnPreBoostUnlock);
  level::ReportLevel("game_guide_show", {"game_current_level", "level_difficulty", "game_guide_step"},
                     {{"game_guide_step", "1"}});
  level::ReportLevel("Booster_Guide_Show", {"game_current_level", "level_difficulty"});
  if (unlock == Unlock::ByLevel && introduced) {
    ui::CommonGuideHelper::StartGuide({.ResponseArea = engine::RectTransform::Of(booster),
                                       .ContentTxt = config::GameTable::GetStr(introduced->DescriptionId),
                                       .HandData = {.HandClickOffset = {-40, 0}},  // beside the heading
                                       .AppendStencilArea = {engine::RectTransform::Of(group)},
                                       .ComesAtOnce = true,
                                       .IsShowSkip = true});
  }
  // Sent with or without a guide, since whoever called waits for this answer.
  core::EventDispatcher::Notify(level::event::OnPreBoosterGuideShown);
}

std::vector<int> PlayersPreBoosters::UnlockAll() {
  BackpackManager& backpack = BackpackManager::Instance();
  std::vector<int> counts;
  // The result has one count for each product in the order of PreBoostList, also for those that
  // weren't unlocked just now.
  for (const auto* product : backpack.PreBoostList()) {
    if (backpack.CheckUnlockBackPackItem(product->ID)) {
      backpack.UnlockAndAddItem(product->ID, product->RewardNumber, core::CommonSourceAlias::UnlockBoost);
    }
    counts.push_back(backpack.GetBackpackItemCount(product->ID));
  }
  return counts;
}

// One that the player hasn't chosen, if there is any. It costs nothing, and lasts for this level.
void PlayersPreBoosters::ShowFreeBooster(std::function<void()> then) {
  std::vector<const BoostProductTableData*> all = BackpackManager::Instance().PreBoostList(), others = all;
  std::erase_if(others, [](const auto* product) {
    return std::ranges::count(player::User::Instance().SelectedBoostList, product->ID) > 0;
  });
  // With A, B and C on the card and A chosen, it is drawn from B and C; with all three chosen,
  // from all three.
  const auto& offered = others.empty() ? all : others;
  if (offered.empty()) return then();
  // Relies on RandomRange leaving out its upper end: three products need an index from 0 to 2.
  const auto* booster = offered[size_t(core::Utils::RandomRange(0, int(offered.size())))];
  // Recorded before the page opens, so the booster counts even if the page can't be shown.
  app::LevelRecordData::Instance().freeBoosters.Add(booster->ID);
  // If the page doesn't open, nobody else would call back and the level wouldn't go on.
  if (!UICtrlFreeBooster::OpenUI({booster}, then)) then();
}

void PlayersPreBoosters::PutBack() { player::User::Instance().SelectedBoostList.clear(); }

}  // namespace boosters
