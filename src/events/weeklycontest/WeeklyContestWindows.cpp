/*
 * Draws the contest on the leaderboard page, in the banner after a won level and on the podium,
 * all from the manager that Contest() returns. On the page, OnShow sets up the clock and texts,
 * and Tick waits until home is on this tab. Then a new round's rows come in, or OnArrival follows
 * directly: there the player's row climbs to its new place and the guide may start. Refresh
 * answers the manager's event, but holds back while rows move.
 */
#include "events/weeklycontest/WeeklyContestWindows.h"

#include <algorithm>
#include <utility>

#include "app/device/AudiosManager.h"
#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "home/HomepageManager.h"
#include "player/UserEvents.h"
#include "ui/guides/CommonGuideHelper.h"
#include "ui/guides/RulesGuide.h"
#include "ui/widgets/lists/GUIInfiniteScrollViewCompanions.h"

namespace events {

using config::GameTable::GetStr;
using engine::FormatText;
using engine::On;

namespace {

constexpr int kPassed = 915463, kPlace = 915464, kEnd = 915465, kLevels = 915466, kBest = 915467;

WeeklyContestActivityManager& Contest() { return WeeklyContestActivityManager::Instance(); }

}  // namespace

// ---------------------------------------------------------------- the list

void UICtrlTabLeaderBoard_WeeklyContest::RegisterEvent() {
  AddEvent(event::OnWeeklyContestRankRefreshed, On<&UICtrlTabLeaderBoard_WeeklyContest::Refresh>(this));
  AddEvent(player::event::OnAppTimeUpdateSuccess, On<&UICtrlTabLeaderBoard_WeeklyContest::ShowClock>(this));
  uiview->List->ItemAnim->InitWithDefaultItemAnim();
  AddUIClickEvent(uiview->InfoBtn, [] {
    // Asked before the guide is closed, and kept for the callback: only who came here by the
    // lesson is sent to the home tab.
    const bool isLesson = ui::CommonGuideHelper::IsType(ui::EnGuideType::enWeeklyContestDetail);
    ui::CommonGuideHelper::TryCloseGuideAndGroupNext();
    UICtrlWeeklyContestInstruction::OpenUI({}, [isLesson] {
      if (isLesson) core::EventDispatcher::Notify(home::event::OnTabPageChange, home::EnTabTag::enHome);
    });
  });
}

// Also when the game was away, perhaps for hours in which it stood still.
void UICtrlTabLeaderBoard_WeeklyContest::ShowClock() {
  InitCommonClock(uiview->ClockRootTransform.Get(), Contest().RemainTime(), "Clock_New_Red");
}

void UICtrlTabLeaderBoard_WeeklyContest::OnShow() {
  ShowClock();
  const int best = Contest().GetBestRank();
  uiview->Best_txt.SetActive(best > 0);
  uiview->Best_txt->SetString(FormatText(GetStr(kBest), best));
  m_isArriving = true;
  // A new list isn't drawn yet, so that LetNewListIn can first send the old rows away.
  if (!Contest().IsListNew()) ShowAtOwn();
}

// Home's pages may only pass by, on the way to another one.
void UICtrlTabLeaderBoard_WeeklyContest::Tick() {
  const bool isHere = home::HomepageManager::Instance().CurTabTag() == home::EnTabTag::enLeaderBoard;
  // While another tab is in front, the exchange isn't reached and the arrival stays pending. Once
  // here, it is used up, so the rest runs once for each OnShow.
  if (!isHere || !std::exchange(m_isArriving, false)) return;
  // Reported before OnListSeen is called, since HasClimbed tells of the time since the last look.
  // The guide goes before a climb.
  Contest().ReportPage(Contest().NeedNewGuide() ? "guide" : Contest().HasClimbed() ? "toast" : "icon");
  Contest().IsListNew() ? LetNewListIn() : OnArrival(Contest().GetLastSelfRank());
}

// That of the last round leaves before it, if the page still has it.
void UICtrlTabLeaderBoard_WeeklyContest::LetNewListIn() {
  constexpr int kComes = 726, kLeaves = 727;  // sounds
  constexpr float kBetweenRows = 0.1f;
  const auto comeIn = [this] {
    // Kept from before OnListSeen, so that OnArrival still knows where the climb starts.
    const int seen = Contest().GetLastSelfRank();
    ShowAtOwn();
    Contest().OnListSeen();  // also by who leaves before all rows are there
    app::AudiosManager::Instance().PlayOneShot(kComes);
    uiview->List->ItemAnim->PlayItemAnim(kBetweenRows, [this, seen] { OnArrival(seen); });
  };
  // Without rows from an earlier round there is nothing to send away. Refresh leaves m_list alone
  // while the list is new, so old rows last until here.
  if (m_list.empty()) return comeIn();
  app::AudiosManager::Instance().PlayOneShot(kLeaves);
  uiview->List->ItemAnim->PlayItemsAway(kBetweenRows, comeIn);
}

// Past those whom he has overtaken since he looked last; and a hand shows him where the rules are, until he has seen it.
void UICtrlTabLeaderBoard_WeeklyContest::OnArrival(int seen) {
  Contest().OnListSeen();
  // A smaller rank is better: last seen at 7 and now at 4, the row climbs from index 6. With no
  // place seen yet, 0, nothing moves.
  if (seen > Contest().GetSelfRank()) uiview->List->ClimbFrom(seen - 1);
  if (!Contest().NeedNewGuide()) return;
  ui::CommonGuideHelper::StartGuide(ui::RulesGuide(ui::EnGuideType::enWeeklyContestDetail,
                                                   uiview->InfoBtn->GetNode(),
                                                   [] { Contest().OnNewGuideSeen(); }));
}

void UICtrlTabLeaderBoard_WeeklyContest::Refresh() {
  // Drawing now would show a new list before its entrance, or swap the rows in the middle of a
  // movement. The skipped change is picked up by the next ShowRows.
  if (!Contest().IsListNew() && !uiview->List->IsClimbing() && !uiview->List->ItemAnim->IsPlaying())
    ShowRows();
}

void UICtrlTabLeaderBoard_WeeklyContest::ShowRows() {
  // The rows get the address of m_list, not a copy, so the list has to stay in this member as long
  // as they are shown.
  m_list = Contest().GetRankList();
  uiview->List->ShowRanks({.count = int(m_list.size()),
                           .own = Contest().GetSelfRank() - 1,
                           .cell = [this](int, engine::Node* root) -> ui::RankedList::Cell* {
                             return UICtrlWeeklyContestPlayer::OpenChildUI(root, {&m_list});
                           }});
}

void UICtrlTabLeaderBoard_WeeklyContest::ShowAtOwn() {
  ShowRows();
  uiview->List->JumpToOwn();
}

void UICtrlWeeklyContestPlayer::OnRefresh() {
  // A negative index becomes a huge size_t and is turned away here as well.
  if (size_t(Index) >= m_data.all->size()) return;
  const RankedPlayer& player = (*m_data.all)[size_t(Index)];
  activities::ShowRanked(*uiview->Row, player);
  const int prize = Contest().GetRankRewardId(player.rank);
  uiview->Prize->GetNode().SetActive(prize > 0);
  constexpr const char* kLooks[] = {"gold", "silver", "wood"};
  // There are three looks, so a rank with a prize must be from 1 to 3. Prizes for further places
  // need further looks here.
  if (prize > 0) uiview->Prize->Set({.bundleId = prize, .look = kLooks[player.rank - 1]});
}

// For a moving row: at Index 3 with oldIndex 6 it shows the player of all[3] with the rank of
// all[6]. The larger of the two is checked, as both are read.
void UICtrlWeeklyContestPlayer::RefreshWithOldIndex(int oldIndex) {
  const RankedPlayers& all = *m_data.all;
  if (size_t(std::max(Index, oldIndex)) < all.size())
    uiview->Row->Show(all[size_t(Index)], all[size_t(oldIndex)].rank);
}

// ---------------------------------------------------------------- after a won level

void UICtrlBuffBannerWeeklyContest::OnShow() {
  // Empty when the last win passed nobody; then the banner tells the player's own place instead of
  // a name.
  const std::string& passed = Contest().Overtaken();
  uiview->ShowPlayers({.players = Contest().GetRankList()});
  uiview->Says_txt->SetString(passed.empty() ? FormatText(GetStr(kPlace), Contest().GetSelfRank())
                                             : FormatText(GetStr(kPassed), passed));
}

// ---------------------------------------------------------------- its end

void UICtrlWeeklyContestPodium::OnShow() {
  // Reads the running round, so the podium has to open before WeeklyContestData::Settle resets the
  // own rank and clears the rivals.
  uiview->ShowPlayers(Contest().GetRankList(), GetStr(kLevels));
  uiview->Says_txt->SetString(FormatText(GetStr(kEnd), Contest().GetSelfRank()));
}

}  // namespace events
