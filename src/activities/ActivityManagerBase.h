#pragma once
// What all timed events and offers have in common, however their times are written: state, icon, content and
// the way from opening to closing. An event derives from BaseTimeActivityManager, whose head has an example.
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "activities/ActivityRecord.h"
#include "activities/ForEvents.h"
#include "activities/IActivity.h"
#include "core/EventDispatcher.h"
#include "home/HomeIcons.h"

namespace storage {
class IStorageModule;
}
namespace ui {
enum class UIPopDefinitionEnum : int;
struct AutoPopConfig;
}  // namespace ui

namespace activities {

namespace event {
inline constexpr core::Event<int> OnActivityOpened{"OnActivityOpened"};  // its id
inline constexpr core::Event<int> OnActivityClosed{"OnActivityClosed"};
}  // namespace event

struct EventPrize;

struct PageEntry {  // PageOf<UICtrlPinataMain>(PINATA_MAIN_POP): see EventPrize.h
  ui::UIPopDefinitionEnum PopId{};
  ui::AutoPopConfig (*Create)(ui::UIPopDefinitionEnum place) = nullptr;
};

// What won levels bring and the event's page spends: worth nothing once the event is over.
struct EventTokens {
  int count = 0;
  std::string sprite = {};
  int leaveText = 0;  // asks whether to leave while there are some
};

struct ActivityDef {
  int ActivityID = -1;  // its record is stored under it
  const char* ActivityName = "";
  home::enIconType IconType = home::enIconType::enAbandoned;  // of its icon at home; it may have none
  std::vector<std::string> HotfixGroups;                      // content that has to be there before it shows
  PageEntry Page;                                             // the window that it is about
  ui::UIPopDefinitionEnum LastPagePop{};            // as which it comes at the end, for what is left
  int CheckStateOrder = 0;                          // events of a higher one are looked at later
  int LevelOrder = IActivity::kAnyOrder;            // ... of a lower one hear first how a level goes
  bool NeedsTheme = false, NeedsReward = false;     // there is no run without one
  int (*ConfigLoopIndex)(int loopIndex) = nullptr;  // see ActivitySchedule
};

class ActivityManagerBase : public IActivity, public virtual home::IIconManager {
 public:
  explicit ActivityManagerBase(ActivityDef def) : Def(std::move(def)), m_record(Def.ActivityID) {}
  const ActivityDef Def;

  ActivityState State() const { return m_record.State(); }
  // It is its time, the player is far enough, and not all of it is won. What he has paid for, wins and is owed counts by
  // these, whether or not its content is there.
  bool IsActivityOpenByTime() const;
  bool IsUnderWay() const { return IsActivityOpenByTime() && !IsAllWon(); }
  bool GoesOn() const { return State() == ActivityState::ON && IsUnderWay(); }  // and its time hasn't ended
  // That is there, too: it can be shown.
  virtual bool IsOpen();
  bool IsRunning();  // and its time hasn't ended
  virtual int OpenLevel() const = 0;
  double RemainTime() const;  // seconds; -1 once it has ended
  std::string RemainTimeUIString() const;
  virtual double GetSecondsToNextOpen() const = 0;  // 0 when it may open now; -1: nobody knows

  // --- its page and its prizes: EventPrize.h ---
  // When its turn comes among home's pop-ups; or as the player has asked for it. Reports name the way there.
  void OpenPage(const char* pageFrom = nullptr, std::function<void()> onClosed = {});
  void OpenPageOnTap(const char* pageFrom = nullptr, std::function<void()> onClosed = {});
  bool OfferPrize();  // false: none is due

  // --- what the player can still do there ---
  virtual int LeftToDo() const { return 0; }  // of what missions count: treasures to find, houses to light
  virtual EventTokens TokensLeft() const { return {}; }
  // Of those that the wardrobe shows while this event runs: whether it can be won in this run.
  virtual bool OffersLook(int /*headIconId*/) { return true; }
  bool IsSettling() const;                          // its time is over, and the page there for what is left
  void GiveUpTokens();                              // the player has left it
  bool IsPageKept() const { return m_isPageKept; }  // it has ended, and its page shows the last prize

  // --- its icon ---
  home::enIconType IconType() const final { return Def.IconType; }
  bool CheckIconActive() override { return IsOpen(); }
  static constexpr int kOnlyNew = -1;  // nothing can be taken there, but he hasn't looked yet
  virtual int RedPointCount() { return IsPageDue() ? kOnlyNew : 0; }  // what waits for the player there
  static constexpr bool kIsSold = false;                              // offers don't say that they are new
  virtual bool HasPrizeToTake() { return RedPointCount() > 0; }       // not only what he can spend there

  int LevelOrder() const final { return Def.LevelOrder; }
  virtual storage::IStorageModule* StoredData() const { return nullptr; }

 protected:
  // --- what an event adds ---
  virtual std::optional<EventPrize> DuePrize();     // the next one that is won and not yet given
  virtual bool IsAllWon() const { return false; }   // then it closes for the rest of its time
  virtual bool IsPageDue() { return false; }        // it opens by itself: !Data().mainPagePopped
  virtual bool IsPageWanted() { return IsOpen(); }  // still, as its turn comes: perhaps on another visit
  virtual void OnPageShown() {}                     // Data().mainPagePopped = 1
  virtual void OnOpen() {}                          // a run begins
  virtual void OnClose() {}                         // however it ended
  virtual void Tick() {}                            // each second, whether it runs or not
  virtual void OnUpgrade() {}                       // once after an update of the game
  virtual bool ExtraOpenCondition() { return true; }
  virtual std::vector<std::string> HotfixGroups() const { return Def.HotfixGroups; }  // of this run

  // --- what the base does with these, and an event may do in another way ---
  virtual void OnReady();         // it can show itself: as it opens, at each start, once its content has come
  virtual void OnWaitSettle() {}  // its time has ended during a level
  virtual bool OnSettle();        // at home. False: something is still shown, then End()

  // What is shown at its end, and closes it: not if the next run has begun on another phone.
  void OpenAtEnd(ui::AutoPopConfig page);
  void End();          // all is won, or shown: it closes for the rest of its time
  void EndOnPage();    // the same, by what was done on its page: that stays until the player closes it
  void TryShowIcon();  // after a change to what IsOpen answers
  // Perhaps those of before an update of the game: for what can't wait until the new ones are there.
  bool HasPictures() const;
  const ActivityRecord& Record() const { return m_record; }

  // --- what a way of writing times adds ---
  virtual void FindTimes() = 0;                     // at each start; then what runs goes on
  virtual void CheckState(bool isLevelPlayed) = 0;  // each second: GoTo what comes next
  virtual void ClearTimes() = 0;                    // the player begins anew
  virtual void OnTimesEnd() {}                      // it has closed: others may hold from now on
  virtual double SecondsLeft() const = 0;           // of this run; -1 outside its times
  void GoTo(OutActivityStateInfo next);
  void Resume();
  ActivityRecord m_record;

 private:
  friend class TimeActivityControllerManager;
  struct Download;

  // --- called by the controller ---
  void Init(bool isUpgraded);
  bool IsItsTime() const;  // it runs, or may open any moment
  void OnSecond(bool isLevelPlayed);
  void OnUpdateMaxLevel();
  void Clear();

  void OpenActivity();
  void CloseActivity();
  void SettleActivity();
  void SetSettleFinish();
  void HideIcon();
  void QueuePage(ui::AutoPopConfig page, const char* pageFrom, std::function<void()> onClosed);
  bool IsExistDataAndLoadRes();
  bool IsOpenLevelEnough() const;
  void BeginDownHotfixRes();
  void CheckDownload();
  void OnGroupDownloaded(const std::shared_ptr<Download>& download, bool isThere);
  void OnPrizeTaken();
  bool OpenLastPage();

  std::shared_ptr<Download> m_download;
  bool m_isPageKept = false;
  bool m_isReadyPutOff = false;          // until the time is known
  ui::UIPopDefinitionEnum m_prizePop{};  // that was offered last
};

}  // namespace activities
