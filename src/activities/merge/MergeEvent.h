#pragma once
// A timed event with a merging board. It says where it keeps what all of them have, and what is its own:
//
//   class Merge3ActivityManager
//       : public MergeEvent<TimeActivityOf<Merge3ActivityManager, Merge3ActivityData, Poster_Merge3>> {
//     MergeState Stored() const override;                     // the fields of its module; cells are in boardData
//     const MergeItem* ItemOf(int itemId) const override;     // its tables
//     ...
//   };
//
// An act is done, stored and paid before its page shows it: see MergeBoard.h. In the background: won levels
// bring what its source takes; all that is left as it ends is paid, and off the board, in one go.
#include <cmath>

#include "activities/CollectingEvent.h"
#include "activities/EventPrize.h"
#include "activities/merge/boost/MergeBoostManager.h"
#include "activities/merge/MergeGame.h"
#include "activities/merge/pass/MergePassManager.h"
#include "player/User.h"
#include "player/UserEvents.h"
#include "rewards/ui/RewardWindows.h"

namespace activities {

// When its page comes by itself.
struct MergePopRules {
  bool Switch = true;
  int First_levels_passed = 2;  // won levels since the page was seen last, before that was so in this run
  int Daily_popup_limit = 1;
  int Interval_levels = 0;  // ... and after that
  FIELDS(Switch, First_levels_passed, Daily_popup_limit, Interval_levels)
};

template <class TBase>
class MergeEvent : public CollectingEvent<TBase>, public MergeGame {
 public:
  // `remainPop`: it tells that what is left of the board was paid.
  MergeEvent(ActivityDef def, MergeDef merging, ui::UIPopDefinitionEnum remainPop)
      : CollectingEvent<TBase>(std::move(def)), MergeGame(std::move(merging)), m_remainPop(remainPop) {
    for (const auto& newDay : {player::event::OnNewDay, player::event::OnNewDayIngame})
      core::EventDispatcher::AddListener(newDay, engine::On<&MergeEvent::OnNewDay>(this));
  }
  std::vector<std::string> HotfixGroups() const override {
    return MergeLook::GroupsOf(this->Def.HotfixGroups, {std::atoi(this->ThemeId().c_str()), GetThemeId()});
  }
  int RedPointCount() override {
    return !Stored().isClickedIcon ? this->kOnlyNew
                                   : std::max(GetResourceItemNum() - this->CurrentCollectNum(), 0);
  }
  bool HasPrizeToTake() override { return false; }
  int LeftToDo() const override { return GetMaxProgress() - GetCurProgress(); }
  EventTokens TokensLeft() const override {
    const bool isUnknown = !Stored().isClickedIcon;  // he has never seen its page
    return {
        .count = isUnknown ? 0 : GetResourceItemNum(), .sprite = this->BuffIcon(), .leaveText = kLeaveText};
  }
  bool OffersLook(int headIconId) override {
    return GetLookId(rewards::ItemType::HeadFrame) == headIconId ||
           GetLookId(rewards::ItemType::NameStyle) == headIconId;
  }

  int NextGain() const {  // of the level that is played
    return IsAllFinished() ? 0 : this->WithBuffs(1);
  }

  // --- IMergePassActivity ---
  BaseTimeActivityManager& Event() final { return *this; }
  // Of the board, also where the next run's time has come before this one was settled.
  int PassLoopNum() const final { return Stored().loopNum > 0 ? Stored().loopNum.Get() : LoopOfNow(); }
  int PassOpenedDay() const final {
    constexpr double kDay = 86400;
    return int(std::ceil(std::max(this->Schedule().GetPassedTimeInSeconds(), 0.0) / kDay));
  }
  bool IsWaitingSettleOrFinished() const final {
    return this->State() == ActivityState::WAIT_SETTLE || this->IsSettling() || IsAllFinished();
  }
  void TryPopMainUI(std::function<void()> openCallback, bool isFinish) override {
    WhenPageIsIdle = std::move(openCallback);
    if (!isFinish) return IsPageOpen ? void() : this->OpenPage();
    this->OpenAtEnd(this->Def.Page.Create(this->Def.LastPagePop));
  }

  // --- its page ---
  void LeavePage() final {
    if (IsAllFinished()) this->End();
  }

 protected:
  std::vector<MergeCell> ReadCells() const override { return ReadMergeCells(this->Data().boardData->items); }
  void WriteCells(const std::vector<MergeCell>& cells) override {
    auto& board = *this->Data().boardData;
    WriteMergeCells(board.items, cells);
    if constexpr (requires { board.beginRowIndex; })
      board.beginRowIndex = cells.empty() ? 0 : cells.front().index / Geometry().columns;
  }
  virtual MergePopRules PopRules() const { return {}; }
  virtual bool IsPopDueByLevels();  // after each won one; true when it is to come now
  virtual int MapOfRun() const { return 1; }
  virtual void ShowEnd() {}  // its time is over: says so to who has played it
  bool IsRunningNow() const final { return this->State() == ActivityState::ON; }

  // Whoever sets the clock may meet an opening in the middle of a run: that goes on.
  void OnOpen() override {
    const int loop = LoopOfNow();
    if (Stored().loopNum < 1 || Stored().loopNum != loop || Stored().maxProgress != Merging.MaxProgress)
      Begin(loop, std::atoi(this->ThemeId().c_str()), this->GetRewardId(-1), MapOfRun());
    MergePassManager::Instance().OnActivityOpened(*this);
  }
  void OnReady() override {
    MergePassManager::Instance().OnAllDataReady(*this);
    MergeBoostManager::Instance().TellOfIt();
    if (!IsAllFinished()) return TBase::OnReady();
    // The game was closed before the page: what is left may still be spent, or merged for the pass.
    TokensLeft().count > 0 || GetPassRowsLeft() > 0 ? this->OpenPage() : this->End();
  }
  bool OnSettle() override {  // what won levels have brought may still be spent
    const bool isDone = TBase::OnSettle();
    MergePassManager::Instance().OnActivitySettle(*this);
    return isDone && MergePassManager::Instance().PassRemainRewardNum(*this) < 1;
  }
  void OnClose() override {
    const MergeState kept = Stored();
    const rewards::RewardList left = PayWhatIsLeft();
    Report("Finish", {{"merge_number", std::to_string(kept.analysis.durationMergeSuccessNum)}});
    if (kept.isClickedIcon) kept.curGuideStep = Merging.FirstGuides;
    if (kept.isClickedIcon && !IsAllFinished()) ShowEnd();
    ShowWhatWasLeft(left);
    kept.loopNum = 0;
    MergePassManager::Instance().OnActivityClosed(*this);
  }

  // --- won levels ---
  int CollectedInLevel() override { return this->IsUnderWay() ? NextGain() : 0; }
  void OnCollected(int count) override {
    if (count > 0) {
      ++Stored().analysis.durationLevelNum;
      MergeBoostManager::Instance().OnHostCollectOver(count);
      AddResourceItemNum(count);
    }
    TryAutoPopUI();
  }
  void OnPageShown() override {
    const MergeState kept = Stored();
    kept.isClickedIcon = true;
    OnFinishGuide(kIconGuide);  // he has found it
    kept.analysis.durationOpenLevel = player::User::Instance().MaxLevel;
    if (std::exchange(m_isByRule, false)) ++kept.analysis.forcePopConfigMax;
    kept.analysis.numPopSwitchs = kept.analysis.numPopSwitchs | NextPopByItems();
  }

 private:
  int LoopOfNow() const { return this->Schedule().GetLoopNumByTime(player::User::Instance().AppTime); }
  void OnNewDay() { Stored().analysis.forcePopConfigMax = 0; }
  void TryAutoPopUI();
  int NextPopByItems() const;
  void ShowWhatWasLeft(rewards::RewardList given);

  const ui::UIPopDefinitionEnum m_remainPop;
  bool m_isByRule = false;  // the page that waits comes by its rules, which count it
};

// Each of these counts brings the page once a run. Its bit, or 0: none is due.
template <class TBase>
int MergeEvent<TBase>::NextPopByItems() const {
  constexpr int kMany[] = {50, 100, 200, 300};
  const int seen = Stored().analysis.numPopSwitchs;
  for (int i = 0; i < int(std::size(kMany)); ++i) {
    if (GetResourceItemNum() >= kMany[i] && !(seen & (1 << i))) return 1 << i;
  }
  return 0;
}

template <class TBase>
void MergeEvent<TBase>::TryAutoPopUI() {
  if (NextPopByItems() || IsPopDueByLevels()) this->OpenPage();
}

template <class TBase>
bool MergeEvent<TBase>::IsPopDueByLevels() {
  const MergeState kept = Stored();
  const MergePopRules rules = PopRules();
  const int passed = player::User::Instance().MaxLevel - kept.analysis.durationOpenLevel;
  if (!rules.Switch || passed < (kept.isClickedIcon ? rules.Interval_levels : rules.First_levels_passed))
    return false;
  return m_isByRule = kept.analysis.forcePopConfigMax < rules.Daily_popup_limit;
}

template <class TBase>
void MergeEvent<TBase>::ShowWhatWasLeft(rewards::RewardList given) {
  constexpr int kLeftOverText = 22752;
  if (given.empty()) return;
  ui::AutoPopUIManager::Instance().OpenUI<rewards::UICtrlCommonReward>(
      m_remainPop, {.RewardDataList = std::move(given), .ContentStrId = kLeftOverText});
}

}  // namespace activities
