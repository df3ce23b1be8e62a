/*
 * Sells a fixed pack of moves before a level begins. Offer checks with IsDue whether the level
 * qualifies and opens the window; Buy takes the coins, puts the moves into PendingPreGameSteps,
 * saves the record and lets ShowReserve draw the badge. A timer closes the window if nobody
 * answers.
 */
#include "level/windows/UICtrlExtraMove.h"

#include "app/LevelRecord.h"
#include "assets/ResourcePool.h"
#include "config/GameTable.h"
#include "config/tables/GlobalConfigTable.h"
#include "core/names/CommonSourceAlias.h"
#include "engine/motion/Tween.h"
#include "level/guides/NewbieGuideManager.h"
#include "level/LevelManager.h"
#include "level/windows/AddMovesPosters.h"
#include "level/windows/LevelServices.h"
#include "level/windows/UICtrlGame.h"
#include "player/User.h"
#include "ui/popups/UICtrlCommonToast.h"
#include "ui/widgets/SimpleTextMeshPro.h"

namespace level {
namespace {

using config::GlobalTableID;
using player::User;

constexpr int kMoves = 5, kPrice = 600, kTooFewCoinsText = 910730;

int Setting(GlobalTableID id, int otherwise) {
  return config::GameTable::GlobalConfigAsset.Param(id, otherwise);
}

}  // namespace

// Once for each try; a level that was cut off goes on without it.
bool UICtrlExtraMove::IsDue() {
  const int level = LevelManager::Instance().OpenLevel;
  // All conditions must hold. The start level falls back to 30, so level 29 gets no offer and
  // level 30 may.
  return Poster_AddstepsOptimization::Instance().GetPreCoinSwitch() && User::Instance().IsPurchaseMode() &&
         level >= Setting(GlobalTableID::ExtraMovesStartLevel, 30) &&
         !NewbieGuideManager::GetIsGuideLevel(level) && !app::LevelRecord::Current().Interrupted();
}

bool UICtrlExtraMove::Offer(std::function<void()> then) {
  // Reset before the check, so a level without an offer doesn't keep "coin" from an earlier one.
  User::Instance().GameStartExtraMovesType = "none";
  return IsDue() && OpenUI({}, std::move(then));
}

void UICtrlExtraMove::RegisterEvent() {
  AddUIClickEvent(uiview->CoinBtn, [this] { Buy(); });
}

// Who doesn't answer plays without.
void UICtrlExtraMove::OnShow() {
  uiview->CostTxt->SetString(std::to_string(kPrice));
  uiview->CoinStepMarkerCount_simple->SetString("+" + std::to_string(kMoves));
  RegisterTimer(float(Setting(GlobalTableID::ExtraMovesStayTime, 5)), [this] { Close(); });
}

void UICtrlExtraMove::Buy() {
  // Nothing has been granted at this point, and the window stays open behind the shop.
  if (!User::Instance().SpendGems(kPrice, core::CommonSourceAlias::ExtraMoves)) {
    const auto stay = [](const std::string&) {};
    if (!LevelServices::Current().OpenShop(PurchaseFrom::BeforeAddFive, stay)) {
      ui::UICtrlCommonToast::OpenUI(config::GameTable::GetStr(kTooFewCoinsText));
    }
    return;
  }
  User::Instance().GameStartExtraMovesType = "coin";
  // Added to what is already put aside, and before the save, so that the record holds the moves
  // just paid for.
  LevelManager::Instance().PendingPreGameSteps += kMoves;
  app::LevelRecord::SaveRecordData();  // paid, and there
  ShowReserve();
  Close();
}

void UICtrlExtraMove::ShowReserve() {
  constexpr char kBadge[] = "ExtraMoveReserve";
  // One badge is shared by all calls. The old one goes back to the pool first, so 5 moves followed
  // by 5 more show a single "+10", and a call with none left just removes it.
  static engine::Ref<engine::Node> badge;
  if (badge) assets::ResourceUIPool::Instance().Push(kBadge, badge.Get());
  badge = nullptr;
  const int moves = LevelManager::Instance().PendingPreGameSteps;
  const UICtrlGame* screen = UICtrlGame::UICtrl();
  if (moves < 1 || !screen) return;
  badge = assets::ResourceUIPool::Instance().Pop(kBadge, screen->View()->LimitObjTrans.Get());
  if (!badge) return;
  badge->SetActive(true);
  if (auto* text = badge->GetInChildren<ui::SimpleTextMeshPro>())
    text->SetString("+" + std::to_string(moves));
  engine::TweenPunchScale(badge.Get(), {0.3f, 0.3f, 0}, 0.5f, 6, 0.6f);
}

}  // namespace level
