#include "events/weeklycontest/WeeklyContestWindows.h"

#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "ui/guides/CommonGuideHelper.h"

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
  AddUIClickEvent(uiview->InfoBtn, [] {
    ui::CommonGuideHelper::TryCloseGuideAndGroupNext();
    UICtrlWeeklyContestInstruction::OpenUI();
  });
}

void UICtrlTabLeaderBoard_WeeklyContest::OnShow() {
  InitCommonClock(uiview->ClockRootTransform.Get(), Contest().RemainTime(), "Clock_New_Red");
  for (int place = 1; place <= int(uiview->Prizes.size()); ++place)
    uiview->Prizes[size_t(place) - 1]->Set({.bundleId = Contest().GetRankRewardId(place),
                                            .look = place == 1   ? "gold"
                                                    : place == 2 ? "silver"
                                                                 : "wood"});
  Refresh();
  const int best = Contest().GetBestRank();
  uiview->Best_txt.SetActive(best > 0);
  uiview->Best_txt->SetString(FormatText(GetStr(kBest), best));
  Contest().Report("WeelyContest_Show", {{"page_from", Contest().NeedNewGuide() ? "guide"
                                                       : Contest().HasClimbed() ? "toast"
                                                                                : "icon"}});
  if (Contest().NeedNewGuide())
    ui::CommonGuideHelper::StartGuide({.Type = ui::EnGuideType::enWeeklyContestDetail,
                                       .ResponseArea = engine::RectTransform::Of(uiview->InfoBtn->GetNode()),
                                       .ArrowState = ui::CommonGuideArrowState::BOTTOM});
  Contest().OnListSeen();
}

void UICtrlTabLeaderBoard_WeeklyContest::Refresh() {
  const std::vector<WeeklyContestPlayerRankInfo> list = Contest().GetRankList();
  for (size_t i = 0; i < uiview->Rows.size(); ++i) {
    uiview->Rows[i]->Root()->SetActive(i < list.size());
    if (i >= list.size()) continue;
    uiview->Rows[i]->Show(list[i], int(i) + 1);
    uiview->Rows[i]->Says_txt->SetString("");
    uiview->Rows[i]->Number_txt->SetString(std::to_string(list[i].score));
  }
}

// ---------------------------------------------------------------- after a won level

void UICtrlBuffBannerWeeklyContest::OnShow() {
  const std::vector<WeeklyContestPlayerRankInfo> list = Contest().GetRankList();
  const std::vector<WeeklyContestPlayerRankInfo> passed = Contest().TakeOvertaken();
  uiview->ShowPlayers(list);
  uiview->Says_txt->SetString(passed.empty() ? FormatText(GetStr(kPlace), Contest().GetSelfRank())
                                             : FormatText(GetStr(kPassed), passed.front().user_name));
}

// ---------------------------------------------------------------- its end

void UICtrlWeeklyContestPodium::OnShow() {
  uiview->ShowPlayers(Contest().GetRankList(), GetStr(kLevels));
  uiview->Says_txt->SetString(FormatText(GetStr(kEnd), Contest().GetSelfRank()));
}

}  // namespace events
