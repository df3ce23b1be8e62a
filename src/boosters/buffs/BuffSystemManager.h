#pragma once
// What events collect in a level counts for more: on hard levels, at a first try that pays more, and while
// collecting is doubled, for some time or for a level that spends a token.
//
//   const CollectCount count = BuffSystemManager::Instance().GetFinalCollectCount(*this, 3);
#include <string>
#include <vector>

#include "core/SingletonBase.h"
#include "engine/base/Fields.h"

namespace boosters {

// An event that collects in levels. It registers itself when it is made.
class IBuffSystemActivity {
 public:
  virtual ~IBuffSystemActivity() = default;
  virtual bool IsValidForBuff() const = 0;                   // it collects now
  virtual bool IsValidForHardLevel() const { return true; }  // hard levels count for more
  virtual std::string BuffIcon() const { return {}; }        // its sprite where all of them are listed
};

enum class DoubleStateKind { None = 0, TimeBased = 1, CountBased = 2 };

// With what a level has begun. It has that to its end, whatever runs by then.
struct BuffsOfLevel {
  DoubleStateKind doubled = DoubleStateKind::None;
  bool coins = false, activity = false;
  int merging = 1;  // times as much
  FIELDS(doubled, coins, activity, merging)
};

struct CollectCount {
  int count = 0, magnification = 1;
};

class BuffSystemManager : public core::SingletonBase<BuffSystemManager> {
 public:
  void Register(const IBuffSystemActivity& activity) { m_activityList.push_back(&activity); }
  const std::vector<const IBuffSystemActivity*>& BuffActivities() const { return m_activityList; }
  bool IsBuffToastValid() const;  // some event collects now
  static CollectCount GetFinalCollectCount(const IBuffSystemActivity& activity, int count);
  static CollectCount GetCollectCountOfNextLevel(const IBuffSystemActivity& activity,
                                                 int count);  // from home
  static int GetCollectMagnificationByDifficulty();
  static int MagnificationOfLevel();  // that, or what a win at the first try brings

  // --- the level ---
  void OnEntryLevel();  // spends a token, if it comes to that
  const BuffsOfLevel& OfLevel() const { return m_ofLevel; }
  BuffsOfLevel OfNextLevel() const;           // what runs now
  DoubleStateKind GetDoubleStateNow() const;  // that a level would get
  std::string GetBuffStateES() const;         // for reports
  bool HasValidBuff() const;                  // collecting is doubled now, by time
  double GetBuffRemainTime() const;           // seconds, of what ends first

  // --- double for some time ---
  void AddRepayBuff(double seconds);  // from now on, or after what is left
  void ClearRepayBuff();
  double GetRepayBuffRemainSeconds() const;
  void CheckBuffState();  // every step: tells when it is over

 private:
  void SetEndTime(double secondsSince1970);
  std::vector<const IBuffSystemActivity*> m_activityList;
  BuffsOfLevel m_ofLevel;
  bool m_isWatching = true;  // also one that was there at the start
  int m_steps = 0;
};

}  // namespace boosters
