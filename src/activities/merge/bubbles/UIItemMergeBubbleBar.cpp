/*
 * Runs the bar through which the player buys or bins a bubble on the merge board. Begin has to
 * come first, since it hands over the game and the board; Tick does nothing until then. The bubble
 * that is looked at changes only in Choose, which also resets the guard against stray taps. About
 * once a second Tick bursts what has expired, offers a new bubble if none is looked at, and
 * redraws the countdowns.
 */
#include "activities/merge/bubbles/UIItemMergeBubbleBar.h"

#include <cmath>

#include "assets/AssetManager.h"
#include "config/GameTable.h"
#include "core/time/Countdown.h"
#include "core/utils/Texts.h"
#include "engine/loop/Time.h"

namespace activities {

constexpr int kFreeText = 10006;

static MergeBubbles& Bubbles() { return MergeBubbles::Instance(); }

void UIItemMergeBubbleBar::OnCreated() {
  UIItemBase::OnCreated();
  AddUIClickEvent(BuyBubbleBtn, [this] {
    if (!IsMeant()) return;
    m_board->Play(Bubbles().TryBuy(*m_game, m_chosen));
    // Choosing the same cell again closes the bar if the bubble was bought, and keeps it open if
    // it is still there.
    Choose(m_chosen);
  });
  AddUIClickEvent(DeleteBubbleBtn, [this] {
    if (!IsMeant()) return;
    m_board->Play(m_game->BurstBubble(m_chosen));
    Choose(-1);
  });
  AddUIClickEvent(CloseBubbleRootBtn, [this] { Choose(-1); });
}

void UIItemMergeBubbleBar::Begin(MergeGame& game, UIItemMergeBoard& board) {
  m_game = &game;
  m_board = &board;
  board.OnTouched = [this](int cell) { Choose(cell); };
  board.Play(Bubbles().BurstExpired(game));
  Choose(-1);
  ShowTimes();
}

// One that has meanwhile gone closes the bar.
void UIItemMergeBubbleBar::Choose(int cell) {
  const auto there = m_game->CellAt(cell);
  m_chosen = there && there->IsBubble() ? cell : -1;
  m_seenFrom = 0;
  m_isNew = false;
  BubbleRootObj.SetActive(m_chosen >= 0);
  if (OnOpen) OnOpen(m_chosen >= 0);
  if (m_chosen < 0) return;
  BubbleIconImg->sprite = assets::AssetManager::LoadSprite(m_game->GetItemIcon(there->InBubble()));
  const int price = Bubbles().PriceOf(*m_game, m_chosen);
  BubblePriceCoin.SetActive(price > 0);
  BubblePriceText->SetString(price > 0 ? core::Utils::GetNumberString(price)
                                       : config::GameTable::GetStr(kFreeText));
}

void UIItemMergeBubbleBar::Offer(int cell) {
  Choose(cell);
  m_seenFrom = engine::Time::Scaled();
}

// Only Offer starts the wait. Offered at 10.0, a tap at 10.4 is refused and starts it over, so the
// next one counts from 11.4 on; a bubble found by ChooseNew closes at that first early tap
// instead.
bool UIItemMergeBubbleBar::IsMeant() {
  constexpr double kIsSeen = 1;  // seconds without a tap
  const double now = engine::Time::Scaled();
  if (m_seenFrom == 0 || now - m_seenFrom >= kIsSeen) return true;
  m_seenFrom = now;
  if (m_isNew) Choose(-1);  // he was tapping the workshop below
  return false;
}

bool UIItemMergeBubbleBar::Leave() {
  if (m_chosen < 0) return false;
  Choose(-1);
  return true;
}

void UIItemMergeBubbleBar::Tick() {
  if (!m_game || !m_board) return;
  m_passed += engine::Time::Delta();
  if (m_passed < 1) return;
  m_passed = 0;
  // The second is already spent here, so a busy board is asked again a second later.
  if (m_board->IsBusy() || m_board->IsHolding()) return;
  if (MergeSteps burst = Bubbles().BurstExpired(*m_game, m_chosen); !burst.empty())
    m_board->Play(std::move(burst));
  if (m_chosen < 0) ChooseNew();
  ShowTimes();
}

void UIItemMergeBubbleBar::ChooseNew() {
  for (const MergeCell& cell : m_game->Cells())
    if (cell.IsBubble() && Bubbles().TakeFirstLook(cell.index)) {
      Offer(cell.index);
      // Set after Offer, because Choose inside it clears the flag.
      m_isNew = true;
      return;
    }
}

void UIItemMergeBubbleBar::ShowTimes() const {
  for (const MergeCell& cell : m_game->Cells()) {
    const UIItemMergeBlock* block = cell.IsBubble() ? m_board->BlockAt(cell.index) : nullptr;
    if (!block) continue;
    // Rounded up, so 0.2 seconds left still reads as 1.
    const int seconds = int(std::ceil(Bubbles().GetBubbleRemainSeconds(cell.index)));
    block->CountdownText->SetString(core::TimeUtils::GetFormatCountDownStr(seconds));
  }
}

}  // namespace activities
