/*
 * Draws the bubble over a thing and passes a tap on it to the manager. Init ties the window to a
 * thing and comes before the rest, since the drawing reads m_item; RefreshRender then takes
 * prices, tasks and turns from the manager, and is called again when energy or openings change.
 * m_isShown, not the node's activity, says whether the bubble is up: the closing clip still runs
 * after it falls, and a film may switch the node off while it stays set. m_pricedAt keeps a tap
 * from paying a price that has just appeared.
 */
#include "exploration/things/FogExplorationItemPopWindow.h"

#include "app/device/AudiosManager.h"
#include "app/device/VibrateManager.h"
#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "engine/loop/Time.h"
#include "exploration/films/FogExplorationGuideManager.h"
#include "exploration/FogExplorationActivityManager.h"
#include "exploration/land/LandPin.h"
#include "exploration/things/TaskPicture.h"

namespace exploration {

using app::VibrateScene;
using Kind = FogExplorationItemUnlockType;

namespace {

constexpr engine::Color kEnough, kNotEnough = engine::Color::Hex(0xFF7A6A);
constexpr float kPale = 0.55f;
constexpr const char *kOpenClip = "ui_anim_FogExplorationClickPopWindow_open",
                     *kCloseClip = "ui_anim_FogExplorationClickPopWindow_close";

}  // namespace

void FogExplorationItemPopWindow::Init(engine::Node& thing, const FogExplorationItemData& item,
                                       engine::Vec2 offset) {
  // A window from the pool comes here again with its old m_item still set. The listeners below are
  // added the first time only, or one event would be heard several times.
  const bool isNew = !std::exchange(m_item, &item);  // or it was over another thing before
  m_isShown = false;
  Show();  // only then its parts are there
  if (auto* pin = GetNode().Get<LandPin>()) pin->SetTarget(thing, offset);
  if (!isNew) return;
  AddUIClickEvent(Btn, [this] { OnClickPopWindow(); });
  using Self = FogExplorationItemPopWindow;
  AddEvent(event::FogExplorationEnergyCountChanged, engine::On<&Self::OnEnergyChanged>(this));
  AddEvent(event::OnUnlockFogExplorationMapItem, engine::On<&Self::OnOpened>(this));
  AddEvent(event::OnUnlockFogExplorationTaskSuccess, engine::On<&Self::OnOpened>(this));
}

void FogExplorationItemPopWindow::ShowPopWindow() {
  // A bubble that is already up makes no second sound and doesn't restart its clip.
  if (std::exchange(m_isShown, true)) return;
  m_pricedAt = engine::Time::Scaled();
  SetActive(true);
  app::AudiosManager::Instance().PlayAudioByName("Audio_UI_Fogexploration_BubPop", 1);
  if (Motion) Motion->Play(kOpenClip);
}

void FogExplorationItemPopWindow::PlayCloseAnim() {
  if (!std::exchange(m_isShown, false)) return;
  // Without Motion the time is 0. If the bubble was opened again while the clip ran, m_isShown is
  // true by then, and it stays.
  RegisterTimer(Motion ? Motion->Play(kCloseClip) : 0, [this] {
    if (!m_isShown) SetActive(false);
  });
}

// While a guide's hand points at something else, there is no other.
void FogExplorationItemPopWindow::Tick() {
  if (!m_item || m_item->ItemUnlockType != Kind::ClickHandToUnlockItem) return;
  const auto* guides = FogExplorationGuideManager::Instance();
  const bool isAway = guides && guides->IsPointingElsewhere(m_item->ItemId);
  // RefreshRender left in blocksRaycasts whether its turn has come, so the right paleness can be
  // restored here once the guide no longer points elsewhere.
  Body->alpha = isAway ? 0 : Body->blocksRaycasts ? 1 : kPale;
}

// ---------------------------------------------------------------- what it says

// One whose turn hasn't come yet is pale, and lets taps through. A gate says at any time what it waits for.
void FogExplorationItemPopWindow::RefreshRender() {
  EnergyPanel.SetActive(m_item->IsPaidWithEnergy());
  const bool hasTasks = m_item->ItemUnlockType == Kind::CollectItemToUnlock;
  // A gate whose tasks are done turns into a hand: the task panel goes, and a tap will open it.
  const bool isFree =
      m_item->ItemUnlockType == Kind::ClickHandToUnlockItem || (hasTasks && MayUnlock(*m_item, Event()));
  HandPanel.SetActive(isFree);
  TaskPanel.SetActive(hasTasks && !isFree);
  const bool isNext = hasTasks || Event().IsItemUnlock(m_item->PreUnlockItemIds);
  Body->alpha = isNext ? 1 : kPale;
  Body->blocksRaycasts = isNext;
  if (m_item->IsPaidWithEnergy()) ShowPrice();
  if (hasTasks) ShowTasks();
}

void FogExplorationItemPopWindow::ShowPrice() {
  const int price = Event().PriceOf(*m_item);
  CollectText->SetString(std::to_string(price));
  // A price that takes the last energy can be paid: 10 of 10 is enough.
  const bool isEnough = price <= Event().GetCurEnergyCount();
  CollectText->color = isEnough ? kEnough : kNotEnough;
  CollectText->SetMaterial(isEnough ? "OnGreen" : "OnRed");
  EnoughGround.SetActive(isEnough);
  const bool hasStages = m_item->ItemUnlockType == Kind::MultiProgressItem;
  // With four entries in IntParams and one stage paid, three are left, and the first three marks
  // are lit.
  const size_t left =
      hasStages ? m_item->IntParams.size() - size_t(Event().GetMultiProgressItemStage(m_item->ItemId)) : 0;
  // exchange returns the old pair, which is compared with the new one in m_price. A changed price
  // starts the reading time again, so the second tap of a pair can't pay for the next stage as
  // well.
  if (std::exchange(m_price, {price, left}) != m_price) m_pricedAt = engine::Time::Scaled();
  for (size_t i = 0; i < MultiProgress.size(); ++i) {
    MultiProgress[i]->GetNode().SetActive(hasStages && i < m_item->IntParams.size());
    MultiProgress[i]->color = engine::Color::Hex(i < left ? 0xFFB42E : 0xE3CFA6);
  }
}

void FogExplorationItemPopWindow::ShowTasks() {
  const std::vector<int>& params = m_item->IntParams;  // the last one is a text
  // {11, 12, 900} means tasks 11 and 12 and text 900. Slots beyond the tasks, or whose task has no
  // row, are hidden.
  const size_t count = params.empty() ? 0 : params.size() - 1;
  for (size_t i = 0; i < ItemCollectDataList.size(); ++i) {
    FogExplorationPopWindowTask& slot = *ItemCollectDataList[i];
    const TaskRow* task =
        i < count ? config::GameTable::FogExplorationTaskConfigTableAsset.Lookup(params[i]) : nullptr;
    slot.Root()->SetActive(task);
    if (!task) continue;
    const bool isDone = Event().IsTaskDone(task->TaskId);
    ShowTaskPicture(*slot.ItemIcon, *task);
    slot.ItemCollectCompleteObj.SetActive(isDone);
    slot.ItemCollectCountText.SetActive(!isDone);
    // Counts upwards: 5 to collect with 2 remaining reads 3/5.
    slot.ItemCollectCountText->SetString(
        engine::Format("{}/{}", task->CollectCount - Event().RemainingOf(*task), task->CollectCount));
  }
  const int text = params.empty() ? 0 : params.back();
  DescText->SetString(text > 0 ? config::GameTable::GetStr(text) : std::string());
}

// ---------------------------------------------------------------- a tap

// A double tap brings up a price and would pay it, too.
bool FogExplorationItemPopWindow::IsPriceRead() const {
  constexpr double kSeconds = 0.5;
  // Shown at second 10, a price ignores a tap at 10.3 and takes one at 10.5. What costs no energy
  // needn't wait.
  return !m_item->IsPaidWithEnergy() || engine::Time::Scaled() - m_pricedAt >= kSeconds;
}

void FogExplorationItemPopWindow::OnClickPopWindow() {
  if (!m_isShown || !IsPriceRead()) return;
  const bool isHand = m_item->ItemUnlockType == Kind::ClickHandToUnlockItem;
  app::VibrateManager::Instance().TriggerVibrate(isHand ? VibrateScene::FogExplorationHandClick
                                                        : VibrateScene::FogExplorationBubbleClick);
  // A gate that didn't open leads to the task menu instead; for other kinds a refused tap ends
  // here.
  if (Event().TryUnlockItem(m_item->ItemId) || m_item->ItemUnlockType != Kind::CollectItemToUnlock) return;
  core::EventDispatcher::Notify(event::OnCollectTaskItemPopWindowClickToOpenTaskMenu);
}

}  // namespace exploration
