/*
 * Shows the streak outside a level, as a banner with a row of boxes and as a page that explains
 * them. The banner first draws the rank that the player has seen last. When its parent has
 * finished opening, it moves to the present rank with timers, box by box. Both windows take the
 * ranks from StreakActivityManager, and the banner reports back through RefreshLastRank what has
 * been shown.
 */
#include "events/streak/StreakWindows.h"

#include "engine/base/Format.h"
#include "events/streak/StreakActivityManager.h"
#include "home/GameEntryManager.h"
#include "level/windows/LevelWindowEvents.h"

namespace events {

using assets::ResourceUIPool;

namespace {

constexpr int kMaxRank = StreakActivityManager::kMaxRank;
StreakActivityManager& Streak() { return StreakActivityManager::Instance(); }
std::string Count(int rank) { return engine::Format("{}/{}", rank, kMaxRank); }

}  // namespace

// ---------------------------------------------------------------- below a card

void UICtrlBuffBannerStreak::OnShow() {
  home::ActBannerManager::SetBannerTitleBg(uiview->Board.Get(), uiview->Line.Get());
  uiview->Progress->SetValueRange({0, float(kMaxRank)});
  // The old rank on purpose: OnParentOpenAnimationEnd needs it as the starting point of its move.
  ShowRank(Streak().LastStreakRank());
  if (!Streak().ActIsAlwaysOpen())
    InitCommonClock(uiview->ClockRoot.Get(), Streak().RemainTime(), "CommonActivityClock");
}

void UICtrlBuffBannerStreak::ShowRank(int rank) {
  uiview->StreakProgress_txt->SetString(Count(rank));
  uiview->Progress->SetValue(float(rank), false);
  for (int i = 0; i < int(uiview->StreakBoxList.size()); ++i)
    uiview->StreakBoxList[size_t(i)]->Init(i + 1, rank);
}

void UICtrlBuffBannerStreak::OnParentOpenAnimationEnd() {
  constexpr float kLength = 1;
  const int last = Streak().LastStreakRank(), rank = Streak().StreakRank();
  const bool isWon = home::GameEntryManager::Instance().LastGameState == home::EnLastGameState::Success;
  // A win at the highest rank changes no number, so the effect on the top box is all there is to
  // play.
  if (last == rank) {
    if (rank == kMaxRank && isWon) PlayOpenEffect(rank);
    return;
  }
  // Both ranks were copied above, since after this call the old one is gone and MoveBoxes still
  // needs it.
  Streak().RefreshLastRank();  // he may tap on before it has come to rest
  uiview->Progress->SetValueByTween(float(rank), false);
  MoveBoxes(last, rank);
  // The text follows one second later, while the bar and the boxes are already moving.
  RegisterTimer(kLength, [this, rank] { uiview->StreakProgress_txt->SetString(Count(rank)); });
}

void UICtrlBuffBannerStreak::OpenBox(int rank) {
  uiview->StreakBoxList[size_t(rank - 1)]->PlayOpenAnim();
  PlayOpenEffect(rank);
}

// All between the two ranks: they open from the lowest on, and shut from the best on.
void UICtrlBuffBannerStreak::MoveBoxes(int from, int to) {
  constexpr float kBetween = 0.33f;
  // At most one of the two loops runs. From 0 to 2, box 1 opens at 0 and box 2 at 0.33 seconds.
  // From 3 to 0, box 3 shuts at 0, box 2 at 0.33 and box 1 at 0.66 seconds.
  for (int rank = from + 1; rank <= to; ++rank)
    RegisterTimer(kBetween * float(rank - from - 1), [this, rank] { OpenBox(rank); });
  for (int rank = from; rank > to; --rank)
    RegisterTimer(kBetween * float(from - rank),
                  [this, rank] { uiview->StreakBoxList[size_t(rank - 1)]->PlayCloseAnim(); });
}

void UICtrlBuffBannerStreak::PlayOpenEffect(int rank) {
  constexpr const char* kEffect = "Eff_StreakBoxOpen";
  constexpr float kEffectTime = 2;
  engine::Node& box = uiview->StreakBoxList[size_t(rank - 1)]->GetNode();
  // If the pool has nothing to give, the box opens without the effect. Otherwise it goes back to
  // the pool with a delay of two seconds.
  if (engine::Node* effect = ResourceUIPool::Instance().Pop(kEffect, &box)) {
    effect->SetActive(true);
    ResourceUIPool::Instance().Push(kEffect, effect, kEffectTime);
  }
}

// ---------------------------------------------------------------- what it is about

void UICtrlStreakRewardInfo::OnShow() {
  for (int i = 0; i < kMaxRank; ++i) {
    // Each box is given the highest rank in place of the player's; only the tick depends on the
    // player. At rank 0 no index matches and no tick is shown.
    uiview->ThreeBoxPos[size_t(i)]->Init(i + 1, kMaxRank);
    uiview->Ticks[size_t(i)]->SetActive(i == Streak().StreakRank() - 1);
  }
}

void UICtrlStreakRewardInfo::OnClickClose() {
  Destroy();
  core::EventDispatcher::Notify(level::event::OnActivityInfoPageReturn);
}

}  // namespace events
