/*
 * Fills the popup that announces the boost: a picture and a text with the multiplier, a clock with
 * the time left, and the place on the home page it aims at. Picture and text both read the stored
 * multiplier, so they agree.
 */
#include "activities/merge/boost/UICtrlMergeBoostActivate.h"

#include "activities/merge/boost/MergeBoostManager.h"
#include "assets/AssetManager.h"
#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "home/UICtrlHomepage.h"
#include "home/UICtrlTab.h"

namespace activities {

constexpr int kMoreText = 916801;  // "... {0} times as much ..."

void UICtrlMergeBoostActivate::OnShow() {
  BuffReward::OnShow();
  // A multiplier of 2 loads "ui_mergeboost_times_2", so each value that the settings may give
  // needs a sprite of that name.
  const std::string factor = engine::Format("ui_mergeboost_times_{}", MergeBoostManager::BoostMultiplier());
  uiview->FactorImg->sprite = assets::AssetManager::LoadSprite(factor);
  InitCommonClock(uiview->ClockRootTransform.Get(), MergeBoostManager::Instance().RemainTime(),
                  "Clock_New_Red");
  SetCommonClockTimeFormat(ui::ClockTimeFormat::FullHms);
}

std::string UICtrlMergeBoostActivate::Text() const {
  return engine::FormatText(config::GameTable::GetStr(kMoreText), MergeBoostManager::BoostMultiplier());
}

engine::Node* UICtrlMergeBoostActivate::Target() const {
  const home::UICtrlHomepage* page = home::UICtrlTab::HomePageCtrl();
  // Null while there is no home page.
  return page ? page->MergeIconRoot() : nullptr;
}

}  // namespace activities
