#pragma once
// The base of every timed event and timed offer. An event says what it is and what only it does:
//
//   class PinataManager : public TimeActivityOf<PinataManager, PinataData, Poster_Pinata> {
//    public:
//     PinataManager() : TimeActivityOf({.ActivityID = 58,
//                                       .ActivityName = "Pinata",
//                                       .IconType = home::enIconType::enPinata,
//                                       .HotfixGroups = {"hotfix_pinata"}}) {}
//     void OnGameSuccess();             // a line in app/EventsListener.cpp
//    private:
//     void OnReady() override;          // shows its page the first time, offers a prize that is still due
//     bool OnSettle() override;         // its time is over: false while a last prize is being shown
//     void OnClose() override;          // the next run begins from the start
//   };
//
// with a line in the folder's Register.cpp: activities.Add<PinataManager, UICtrlIconPinata>().
//
// The base has done its own part before it calls: state and times are stored, the icon has come or gone, the
// content is there. TimeActivityControllerManager decides when; `--event Pinata:settle` tries it out.
#include "activities/ActivitySchedule.h"
#include "app/EventDispatcher.h"
#include "core/SingletonBase.h"
#include "home/HomeIcons.h"

namespace storage {
class IStorageModule;
}

namespace activities {

namespace event {
inline constexpr app::Event<int> OnActivityOpened{"OnActivityOpened"};  // its id
inline constexpr app::Event<int> OnActivityClosed{"OnActivityClosed"};
}  // namespace event

struct ActivityDef {
  int ActivityID = -1;  // its record is stored under it
  const char* ActivityName = "";
  home::enIconType IconType = home::enIconType::enAbandoned;  // of its icon at home; it may have none
  std::vector<std::string> HotfixGroups;            // content that has to be on the phone before it shows
  int CheckStateOrder = 0;                          // events of a higher one are looked at later
  bool NeedsTheme = false, NeedsReward = false;     // there is no run without one
  int (*ConfigLoopIndex)(int loopIndex) = nullptr;  // see ActivitySchedule
};

class BaseTimeActivityManager : public home::IIconManager {
 public:
  explicit BaseTimeActivityManager(ActivityDef def);
  const ActivityDef Def;

  ActivityState State() const { return m_record.State(); }
  virtual bool IsOpen();              // it is its time, the player is far enough, and its content is there
  bool IsActivityOpenByTime() const;  // whether or not its content is there
  bool IsRunning();                   // open, and its time hasn't ended
  int OpenLevel() const { return m_schedule.GetActivityOpenLevel(); }
  double RemainTime() const;  // seconds; -1 once it has ended
  std::string RemainTimeUIString() const;
  std::string ThemeId() const { return m_schedule.GetThemeId(); }
  std::string RewardId() const { return m_schedule.GetRewardId(); }
  int GetRewardId(int customIndex = -1) const;  // a part of "5|6"; 0 when there is none
  const ActivitySchedule& Schedule() const { return m_schedule; }

  // --- its icon ---
  home::enIconType IconType() const final { return Def.IconType; }
  bool CheckIconActive() override { return IsOpen(); }
  virtual int RedPointCount() { return 0; }  // what waits for the player there

  // --- where it gets its rows and keeps its data ---
  virtual std::string GetEventTimeIds() const = 0;  // of TimeActivityControllerTable: "5801,5802"
  virtual storage::IStorageModule* StoredData() const { return nullptr; }

 protected:
  // --- what an event adds ---
  virtual void OnOpen() {}        // a run begins
  virtual void OnReady() {}       // it can show itself: as it opens, at each start, once its content has come
  virtual void OnWaitSettle() {}  // its time has ended during a level
  virtual bool OnSettle() { return true; }  // at home. False: something is still shown, then End()
  virtual void OnClose() {}                 // however it ended
  virtual void Tick() {}                    // each second, whether it runs or not
  virtual void OnUpgrade() {}               // once after an update of the game
  virtual bool ExtraOpenCondition() { return true; }

  void End();          // all is won, or shown: it closes for the rest of its time
  void TryShowIcon();  // after a change to what IsOpen answers
  const ActivityRecord& Record() const { return m_record; }

 private:
  friend class TimeActivityControllerManager;
  struct Download;

  // --- called by the controller ---
  bool MayOpen();
  void AllDataReady();
  void OpenActivity();
  void CloseActivity();
  void SettleActivity();
  void OnUpdateMaxLevel();
  void TryCheckAndUpdateActivityState();

  void Resume();
  void SetSettleFinish();
  void HideIcon();
  bool IsExistDataAndLoadRes();
  bool IsOpenLevelEnough() const;
  void BeginDownHotfixRes();
  void CheckDownload();  // each second
  void OnGroupDownloaded(const std::shared_ptr<Download>& download, bool isThere);

  const ActivityRecord m_record;
  ActivitySchedule m_schedule;
  std::shared_ptr<Download> m_download;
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
