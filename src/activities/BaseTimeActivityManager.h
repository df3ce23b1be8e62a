#pragma once
// The base of the timed events and offers that run by rows of TimeActivityControllerTable. An event says what
// it is and what only it does:
//
//   class PinataManager : public TimeActivityOf<PinataManager, PinataData, Poster_Pinata> {
//    public:
//     PinataManager() : TimeActivityOf({.ActivityID = 58,
//                                       .ActivityName = "Pinata",
//                                       .IconType = home::enIconType::enPinata,
//                                       .HotfixGroups = {"hotfix_pinata"},
//                                       .Page = PageOf<UICtrlPinataMain>(PINATA_MAIN_POP)}) {}
//     EventProgress Progress() const;                   // for its page and its icon
//     void OnLevelEnds(LevelEnd end) override;          // counts, and may OfferPrize()
//    private:
//     std::optional<EventPrize> DuePrize() override;    // offered until it is taken, at the end, too
//     bool IsPageDue() override;                        // it opens by itself the first time
//     bool IsAllWon() const override;                   // then it closes early
//     void OnClose() override;                          // the next run begins from the start
//   };
//
// with a line in the folder's Register.cpp: activities.Add<PinataManager, UICtrlIconPinata>(). An event that
// won levels bring something to is a CollectingEvent. events/README.md tells how an event goes.
//
// The base has done its own part before it calls: state and times are stored, the icon has come or gone, the
// content is there. TimeActivityControllerManager decides when; `--event Pinata:settle` tries it out.
// ActivityManagerBase.h lists what else an event may override, and what it can ask.
#include "activities/ActivityManagerBase.h"
#include "activities/ActivitySchedule.h"
#include "core/SingletonBase.h"

namespace activities {

class BaseTimeActivityManager : public ActivityManagerBase {
 public:
  explicit BaseTimeActivityManager(ActivityDef def);

  int OpenLevel() const final { return m_schedule.GetActivityOpenLevel(); }
  double GetSecondsToNextOpen() const final { return m_schedule.GetSecondsToNextOpen(); }
  std::string ThemeId() const { return m_schedule.GetThemeId(); }
  std::string RewardId() const { return m_schedule.GetRewardId(); }
  int GetRewardId(int customIndex = -1) const;  // a part of "5|6"; 0 when there is none
  const ActivitySchedule& Schedule() const { return m_schedule; }

  virtual std::string GetEventTimeIds() const = 0;  // its rows: "5801,5802"

  // --- which rows those are: BaseTimeActivityManager_Rows.cpp ---
  void UpdateActivityControlInfo();                  // its remote settings may name others
  void UpdateActivityControlInfoOnRemoteValueGet();  // only in place of rows that don't exist
  void OnApplyPulledData();                          // the cloud's record has replaced the phone's

 private:
  void FindTimes() final;
  void CheckState(bool isLevelPlayed) final;
  void ClearTimes() final { m_schedule.Clear(); }
  void OnTimesEnd() final { UpdateActivityControlInfo(); }
  double SecondsLeft() const final { return m_schedule.GetRemainTimeInSeconds(); }
  bool MayOpen();
  void TryCheckAndUpdateActivityState();

  ActivitySchedule m_schedule;
};

// An event with stored data and a poster of its own.
template <class Self, class TData, class TPoster>
class TimeActivityOf : public BaseTimeActivityManager, public core::SingletonBase<Self> {
 public:
  std::string GetEventTimeIds() const override { return TPoster::Instance().GetEventTimeIds(); }
  storage::IStorageModule* StoredData() const override { return &Data(); }

 protected:
  using BaseTimeActivityManager::BaseTimeActivityManager;
  static TData& Data() { return TData::Instance(); }
};

}  // namespace activities
