/*
 * Shows a bubble with an icon and a factor for each event that collects more from levels at the
 * moment. Both public calls build a request, Open decides whether a window is worth making, and
 * OnShow fills and places it. Each factor starts from the request's common magnification and is
 * then adjusted for the single event, so the rows of one bubble can differ.
 */
#include "activities/buffs/UICtrlBuffToast.h"

#include <algorithm>

#include "activities/buffs/OwnMagnification.h"
#include "activities/merge/boost/MergeBoostManager.h"
#include "app/device/AudiosManager.h"
#include "assets/AssetManager.h"
#include "boosters/buffs/BuffSystemManager.h"
#include "boosters/buffs/DoubleBoostManager.h"
#include "config/GameTable.h"
#include "engine/base/Format.h"

namespace activities {
namespace {

using boosters::BuffSystemManager;
using boosters::IBuffSystemActivity;
using config::GameTable::GetStr;

constexpr float AUTO_CLOSE_TIME = 5;  // seconds
constexpr int MULTI_ROW_THRESHOLD = 6, MULTI_ROW_COLUMN_COUNT = 3;
constexpr engine::Vec2 SINGLE_ROW_SPACING{15, 0}, MULTI_ROW_SPACING{60, 8};
constexpr int CAKE_AND_MISSILE_DESC_DIC_ID = 21264, CAKE_AND_MISSILE_COUNT_DESC_DIC_ID = 24523;
constexpr int kLevelText = 21265, kAudio = 216;

std::vector<const IBuffSystemActivity*> GetVisibleActivities() {
  std::vector<const IBuffSystemActivity*> visible;
  for (const IBuffSystemActivity* activity : BuffSystemManager::Instance().BuffActivities()) {
    // An event without an icon is left out, as its row would have no picture.
    if (activity->IsValidForBuff() && !activity->BuffIcon().empty()) visible.push_back(activity);
  }
  return visible;
}

std::string Description(const BuffToastRequest& request) {
  if (request.Type == ToastType::LevelStart) {
    return engine::FormatText(GetStr(kLevelText), request.Magnification);
  }
  const bool isCounted = boosters::DoubleBoostManager::Instance().IsFeatureEnabled();
  return GetStr(isCounted ? CAKE_AND_MISSILE_COUNT_DESC_DIC_ID : CAKE_AND_MISSILE_DESC_DIC_ID);
}

// What one event gets besides.
int OwnMagnification(const IBuffSystemActivity& activity, ToastType type) {
  // An event that states its own factor returns here, so the merge boost never comes on top of it.
  if (const auto* event = dynamic_cast<const IOwnMagnification*>(&activity)) return event->OwnMagnification();
  auto& boost = MergeBoostManager::Instance();
  const auto* merging = dynamic_cast<const IMergePassActivity*>(&activity);
  // The boost counts on a level's card only, and for the one event that hosts it; any other event
  // gets 1.
  const bool isBoosted = type == ToastType::LevelStart && merging && boost.IsBoostActive() &&
                         merging == MergeBoostManager::GetBoostableHost();
  return isBoosted ? MergeBoostManager::BoostMultiplier() : 1;
}

// That of a level's card counts how hard it is.
int MagnificationOf(const IBuffSystemActivity& activity, const BuffToastRequest& request) {
  // The common factor of a level's card already includes the difficulty, which has to come out
  // again for an event that doesn't follow it. With 4 in all and 2 from difficulty, such an event
  // gets 4 / 2 = 2, or 6 if its own factor for hard levels is 3. The max avoids a division by
  // zero.
  int common = request.Magnification;
  if (request.Type == ToastType::LevelStart && !activity.IsValidForHardLevel()) {
    const auto* hard = dynamic_cast<const IOwnHardLevels*>(&activity);
    common /= std::max(1, BuffSystemManager::GetCollectMagnificationByDifficulty());
    if (hard) common *= hard->HardLevelMagnification();
  }
  return common * OwnMagnification(activity, request.Type);
}

}  // namespace

void UICtrlBuffToast::ShowReward(engine::RectTransform& anchor, engine::RectTransform& bounds) {
  // The factor is fixed at 2, since the prize doubles collecting.
  Open({{&anchor, &bounds}, ToastType::CakeAndMissile, 2});
}
void UICtrlBuffToast::ShowLevelStart(engine::RectTransform& anchor, int magnification) {
  Open({{&anchor}, ToastType::LevelStart, magnification});
}

// No event collects: there is nothing to tell.
void UICtrlBuffToast::Open(BuffToastRequest request) {
  if (WasClosedBy(request)) return;
  // The old bubble goes before the events are looked at, so it doesn't stay when there is nothing
  // left to tell.
  if (UICtrlBuffToast* shown = UICtrl()) shown->DestroyImmediately();
  if (!GetVisibleActivities().empty()) OpenUI(std::move(request));
}

void UICtrlBuffToast::OnShow() {
  ShowItems();
  uiview->DescribeTxt->SetString(Description(m_data));
  RegisterTimer(AUTO_CLOSE_TIME, [this] { Destroy(); });
  app::AudiosManager::Instance().PlayOneShot(kAudio);
  // Placed last, when the items and the text are already in the bubble.
  PlaceAt(m_data);
}

void UICtrlBuffToast::ShowItems() {
  const auto activities = GetVisibleActivities();
  // Five events stand in one row of five columns; six are laid out in rows of three, with a wider
  // gap between columns.
  const bool isOneRow = activities.size() < MULTI_ROW_THRESHOLD;
  uiview->ItemGrid->columns = isOneRow ? int(activities.size()) : MULTI_ROW_COLUMN_COUNT;
  uiview->ItemGrid->spacing = isOneRow ? SINGLE_ROW_SPACING : MULTI_ROW_SPACING;
  for (const IBuffSystemActivity* activity : activities) {
    auto* item = ui::GUIManager::Instance().AddUIItem<UICtrlBuffToastItem>(&uiview->ItemGrid->GetNode());
    // An item that can't be made is skipped, and the others still appear.
    if (!item) continue;
    item->IconImg->sprite = assets::AssetManager::LoadSprite(activity->BuffIcon());
    item->DoubleTxt_simple->SetString(engine::Format("x{}", MagnificationOf(*activity, m_data)));
  }
}

}  // namespace activities
