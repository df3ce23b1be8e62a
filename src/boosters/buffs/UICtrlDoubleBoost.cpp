#include "boosters/buffs/UICtrlDoubleBoost.h"

#include "boosters/buffs/DoubleBoostManager.h"
#include "config/GameTable.h"
#include "engine/motion/Tween.h"
#include "level/windows/LevelServices.h"
#include "player/User.h"
#include "player/UserEvents.h"
#include "ui/guides/CommonGuideHelper.h"
#include "ui/popups/UICtrlCommonConfirmTip.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace boosters {
namespace {

using engine::On;
using player::PlayerServices;

constexpr int kTitleText = 912220, kExplainText = 912221, kTooFewCoinsText = 910730;

DoubleBoostManager& Boosts() { return DoubleBoostManager::Instance(); }

}  // namespace

// ---------------------------------------------------------------- beside the card

void UICtrlDoubleBoostBuffIcon::RegisterEvent() {
  AddUIClickEvent(uiview->SelfBtn, [] { OnClick(); });
  AddEvent(event::OnDoubleBoostCountChanged, On<&UICtrlDoubleBoostBuffIcon::OnCountChanged>(this));
}

void UICtrlDoubleBoostBuffIcon::OnShow() {
  constexpr float kCardIsIn = 0.5f;  // seconds
  Refresh();
  RegisterTimer(kCardIsIn, [this] { PointOut(); });
}

void UICtrlDoubleBoostBuffIcon::Refresh() {
  const int count = Boosts().RemainingCount();
  uiview->CountTxt->SetString(std::to_string(count));
  uiview->AddMark.SetActive(count < 1);
  uiview->ActivatedEff_obj.SetActive(count > 0);
}

void UICtrlDoubleBoostBuffIcon::OnCountChanged() {
  Refresh();
  engine::Node& button = uiview->SelfBtn->GetNode();
  engine::KillTweens(&button, true);
  engine::TweenPunchScale(&button, {0.25f, 0.25f, 0}, 0.6f, 6, 0.6f);
}

// The first ones are explained, and when all are gone more are offered.
void UICtrlDoubleBoostBuffIcon::PointOut() {
  if (ui::CommonGuideHelper::IsGuiding()) return;
  if (Boosts().ShouldShowGuide()) {
    Boosts().CompleteGuide();
    ui::CommonGuideHelper::StartGuide(
        {.Type = ui::EnGuideType::enDoubleBoost,
         .ResponseArea = &engine::RectTransform::Ensure(uiview->SelfBtn->GetNode())});
  } else if (Boosts().ShouldForcePopPurchase() && UICtrlDoubleBoost::OpenUI({"pop"})) {
    Boosts().MarkForcePopShown();
  }
}

void UICtrlDoubleBoostBuffIcon::OnClick() {
  ui::CommonGuideHelper::TryCloseGuideAndGroupNext();
  if (Boosts().RemainingCount() > 0) {
    UICtrlDoubleBoost::Explain();
  } else {
    UICtrlDoubleBoost::OpenUI();
  }
}

// ---------------------------------------------------------------- where more are sold

void UICtrlDoubleBoost::Explain() {
  ui::UICtrlCommonConfirmTip::OpenUI({.Title = kTitleText, .Content = kExplainText, .IsHideNoBtn = true});
}

void UICtrlDoubleBoost::RegisterEvent() {
  AddUIClickEvent(uiview->BuyBtn, [this] { Buy(); });
  AddUIClickEvent(uiview->InfoBtn, [] { Explain(); });
  AddEvent(player::event::GemChange, On<&UICtrlDoubleBoost::ShowCoins>(this));
}

void UICtrlDoubleBoost::OnShow() {
  const std::string price = std::to_string(Boosts().PurchasePrice());
  const std::string count = std::to_string(Boosts().PurchaseCount());
  uiview->CostTxt->SetString(price);
  uiview->TagCountTxt->SetString("x" + count);
  ShowCoins();
  PlayerServices::Current().Report(
      "DoubleBoost_Pop_Show",
      {{"page_from", m_data.page}, {"goods_price", price}, {"rewards_number", count}});
}

void UICtrlDoubleBoost::ShowCoins() {
  uiview->Count_txt->SetString(std::to_string(player::User::Instance().Gems.Get()));
}

void UICtrlDoubleBoost::Buy() {
  PlayerServices::Current().Report("DoubleBoost_Click");
  if (Boosts().TryPurchase(m_data.page)) return Close();
  const auto stay = [](const std::string&) {};
  if (!level::LevelServices::Current().OpenShop(level::PurchaseFrom::BoostItemPurchase, stay)) {
    ui::UICtrlCommonToast::OpenUI(config::GameTable::GetStr(kTooFewCoinsText));
  }
}

}  // namespace boosters
