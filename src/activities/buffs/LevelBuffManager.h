#pragma once
// An event in which a buff is won by passing levels. After so many it is announced (the target), after some
// more it is earned. The first ones come with the player's pace, the others are the way that the player sees.
#include "activities/BaseTimeActivityManager.h"
#include "activities/buffs/LevelBuffData.h"
#include "activities/EventProgress.h"

namespace activities {

class LevelBuffManager : public BaseTimeActivityManager {
 public:
  using BaseTimeActivityManager::BaseTimeActivityManager;
  int GetProgress() const;  // levels passed since the target
  virtual int GetTargetLevelNum() const = 0;
  virtual int GetActivationLevelNum() const = 0;  // from there on
  virtual bool IsBuffActive() const = 0;
  double GetBuffRemainTime() const;  // seconds
  bool IsOver() const;  // its hours have passed. By a date that may be wrong it only counts as over
  bool IsOverForGood() const;
  bool IsBuffFinished() const { return IsOver() && IsUnderWay(); }  // in this run
  virtual void SendBuffTimeAfterAnimate() {}                        // the player has seen that it is earned
  virtual std::string GetEventState() const = 0;                    // for reports

  EventProgress Progress() const;  // for its page
  void OnProgressSeen() { LastShowProgress = GetProgress(); }
  int LastShowProgress = 0;  // that the player has seen: what is new is counted before their eyes

 protected:
  virtual LevelBuffData& Run() const = 0;
  // For reports: how much the player's pace asks for; 0: it doesn't matter.
  virtual int GetEventLevel() const = 0;
  void OnOpen() override;
  void OnReady() override;
  void OnPageShown() override { Run().isPageSeen = true; }
  void OnClose() override;

  static double Now();  // by the player's clock: seconds since 1970

  // A parameter's value follows from its name: Report("CoinFever_Activate", {"event_loop", "level_number"}).
  void Report(const char* event, const std::vector<const char*>& parameters) const;
  virtual std::string ReportValue(std::string_view parameter) const;
  int LoopNum() const;  // the run of the event, as the calendar counts
};

}  // namespace activities
