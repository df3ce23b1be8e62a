/*
 * Shows the cards and their progress cells on the window of a level. OpenUI builds the item only
 * while the buff is active, fills it through Open and Show, and hands it over in a panel. Show
 * draws the progress that the player saw last; OnWindowOpened then moves the cells to the present
 * count and remembers it in the manager, which outlasts this item.
 */
#include "events/supercards/UIItemSuperCardMenuPlay.h"

#include <algorithm>

#include "events/supercards/SuperCardWindows.h"
#include "level/windows/before/UICtrlMenuPlay.h"
#include "level/windows/ItemPanel.h"

namespace events {
namespace {

constexpr const char* kFillClip = "super_card_cell_fill";

}  // namespace

bool UIItemSuperCardMenuPlay::IsDue() { return Cards().IsActiveBuff(); }

level::EventPanelPtr UIItemSuperCardMenuPlay::OpenUI(level::PopPositionType position, engine::Node& place) {
  if (!IsDue()) return nullptr;
  auto* item = ui::GUIManager::Instance().AddUIItem<UIItemSuperCardMenuPlay>(&place);
  if (!item) return nullptr;
  item->Open();
  // The button that leads to the cards' page is there only in the main position.
  item->ClickBtn.SetActive(position == level::PopPositionType::Main);
  item->Show();
  return std::make_unique<level::ItemPanel<UIItemSuperCardMenuPlay>>(item);
}

void UIItemSuperCardMenuPlay::Open() {
  RemoveUIClickEvent(ClickBtn.Get());
  AddUIClickEvent(ClickBtn.Get(), [] { OnClickBtn(); });
  for (const auto& root : LevelRoots) {
    auto* card = UIItemSuperCardLevelBase::SpawnByTier(int(m_tierCards.size()), root.Get());
    if (card) card->NormalNameText.SetActive(false);
    // Nulls are kept too, since the size of the list gives the tier of the next card.
    m_tierCards.push_back(card);
  }
}

void UIItemSuperCardMenuPlay::Show() {
  using enum UIItemSuperCardLevelBase::State;
  UIItemBase::Show();
  const int count = Cards().GetUnlockedTierCount();
  for (const auto& card : m_tierCards) {
    if (card) card->Refresh(card->TierIndex < count ? Unlocked : MenuPlayLocked);
  }
  SetProgressImmediate(Cards().LastShowProgress);
}

void UIItemSuperCardMenuPlay::Recycle(float delay) {
  m_progress.Cancel();
  // The list is emptied so that a later Open counts tiers from 0 again. The names, hidden in Open,
  // are switched back on because other pages use the same cards with their names.
  for (const auto& card : std::exchange(m_tierCards, {})) {
    if (card) card->NormalNameText.SetActive(true), card->Recycle();
  }
  UIItemBase::Recycle(delay);
}

void UIItemSuperCardMenuPlay::OnClickBtn() {
  UICtrlSuperCardMain::OpenBeforeLevel();
  level::UICtrlMenuPlayBase::CloseUI();
}

// ---------------------------------------------------------------- its progress

void UIItemSuperCardMenuPlay::SetProgressImmediate(int count) {
  for (size_t i = 0; i < ProgressCells.size(); ++i) ProgressCells[i]->GetNode().SetActive(int(i) < count);
}

// New cells come together, lost ones go one after the other.
void UIItemSuperCardMenuPlay::OnWindowOpened() {
  // Progress may exceed the number of cells, so both ends are clamped before they serve as
  // indexes.
  const int cells = int(ProgressCells.size()), to = std::clamp(Cards().GetProgress(), 0, cells);
  // The new count is stored before anything moves. Opening the window again with the same progress
  // therefore plays nothing.
  const int from = std::clamp(std::exchange(Cards().LastShowProgress, to), 0, cells);
  if (from == to) return;
  m_progress.Cancel();
  // All cells that take part must be visible first. From 1 to 3, three cells are shown and cells 1
  // and 2 fill; from 3 to 0, three are shown and cells 2, 1 and 0 empty in turn.
  SetProgressImmediate(std::max(from, to));
  if (to < from) return EmptyCells(from, to, m_progress.Token()).Start();
  for (int i = from; i < to; ++i) {
    const auto& cell = ProgressCells[size_t(i)];
    // It may have been emptying as the card was closed.
    if (auto* state = cell->State(kFillClip)) state->speed = 1;
    cell->Play(kFillClip);
  }
}

engine::Task<> UIItemSuperCardMenuPlay::EmptyCells(int from, int to, engine::CancelToken) {
  constexpr float PROG_ANIM_DURATION = 0.5f;
  for (int i = from - 1; i >= to; --i) {
    const auto& cell = ProgressCells[size_t(i)];
    cell->Play(kFillClip);
    // The filling clip is played backwards, so it has to start from its end.
    if (auto* state = cell->State(kFillClip)) state->speed = -1, state->time = state->Length();
    co_await engine::Seconds(PROG_ANIM_DURATION);
    cell->GetNode().SetActive(false);
    // The speed stays with the clip's state, and the next filling would otherwise run backwards.
    if (auto* state = cell->State(kFillClip)) state->speed = 1;
  }
}

}  // namespace events
