#pragma once
// The base of the older timed events, whose times are a text (TimeSyntax.h). An event is written like those
// of BaseTimeActivityManager; its Def.ActivityID is also its row, until a variant takes its place:
//
//   EventDispatcher::Notify(event::OnTimeSyntaxActivityInitData, 1101);   // from its next loop on
#include "activities/ActivityManagerBase.h"
#include "activities/families/TimeSyntax.h"

namespace activities {

namespace event {
inline constexpr core::Event<int> OnTimeSyntaxActivityInitData{"OnTimeSyntaxActivityInitData"};  // the row
}

class TimeSyntaxActivityManagerBase : public ActivityManagerBase {
 public:
  explicit TimeSyntaxActivityManagerBase(ActivityDef def);
  ~TimeSyntaxActivityManagerBase() override;

  int OpenLevel() const final { return m_info ? m_info->OpenLevel : 0; }
  double GetSecondsToNextOpen() const final;
  bool IsActivityUpcoming() const;  // closed, and it will open again
  int GroupId() const { return m_info ? m_info->GroupId : 0; }
  int RowId() const { return m_info ? m_info->ActivityID : Def.ActivityID; }
  ActivitySettleState SettleState() const { return m_settleState; }  // how much of its end is shown

 protected:
  virtual bool IsInGameUpdateActivity() const { return false; }  // it may settle in the middle of a level

 private:
  void FindTimes() final;
  void CheckState(bool isLevelPlayed) final;
  void ClearTimes() final { m_info.reset(); }
  void OnTimesEnd() final { ActivityNewLoop(); }
  double SecondsLeft() const final;

  bool IsActivityReady() const;
  void RefreshActivityData(int rowId);
  void OnActivityInitData(int rowId);
  int CurrentLoop() const;
  bool ActivityNewLoop();

  std::optional<TimeSyntaxInfo> m_info;  // none: there is no such row
  ActivitySettleState m_settleState = ActivitySettleState::None;
};

}  // namespace activities
