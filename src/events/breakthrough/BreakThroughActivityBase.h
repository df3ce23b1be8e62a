#pragma once
// The cake adventure and the missile race: won levels bring pieces of one kind, and these a ladder of stages with a
// prize each. All of it belongs to the player the moment the level is won; home only shows it, on a strip below the
// counters. What tells the two apart is a row of data.
#include "activities/BaseTimeActivityManager.h"
#include "boosters/buffs/BuffSystemManager.h"
#include "db/Prefs.h"
#include "events/breakthrough/BreakThroughLimitedTask.h"
#include "level/windows/end/SaveDialogTable.h"
#include "ui/popups/UIPopDefinitionEnum.h"

namespace player {
class User;
}

namespace events {

using activities::ActivityState;
using activities::LevelEnd;

struct BreakThroughStageData {
  int ID = 0;
  int StartAccumulateCount = 0, EndAccumulateCount = 0;
  int RewardId = 0;
  int GiftBoxIndex = 0;  // 0: its prize is seen
  int Length() const { return EndAccumulateCount - StartAccumulateCount; }
};

struct BreakThroughKind {
  BreakThroughActivityType type;
  const char *name, *way, *limitedWay, *logType;  // for reports
  struct {
    const char *stage, *stageId, *click, *clickFrom;
  } reports;
  db::Pref<int> player::User::*count;
  db::Pref<int> player::User::*openTimes;
  const char* picture;     // of what grows
  const char* sprite;      // of a piece
  int title, goalText;     // of its page, and what to collect
  int mission;             // that counts its stages
  int (*piecesOfLevel)();  // that the level in play has brought so far
  int (*piecesOfMovesLeft)();
  const config::Table<BreakThroughTableData>*ladder, *boostLadder;
  bool (*hasTasks)();
  ui::UIPopDefinitionEnum taskPop;
};

// What the last levels have brought, and home hasn't shown yet.
struct BreakThroughGain {
  int from = 0;  // pieces; they go on to what the player has
  int pieces = 0;
  rewards::RewardList prizes, taskPrizes;  // parked until they are seen
};

class BreakThroughActivityBase : public activities::BaseTimeActivityManager,
                                 public boosters::IBuffSystemActivity {
 public:
  const BreakThroughKind& Kind;

  // --- the ladder ---
  const std::vector<BreakThroughStageData>& StageDatas() const { return m_stages; }
  int GetAccumulateCount() const;
  const BreakThroughStageData* StageAt(int count) const;  // past the last one: that; null without any
  const BreakThroughStageData* GetCurStageData() const { return StageAt(GetAccumulateCount()); }
  bool IsBreakThroughStageComplete() const;
  bool IsLastStage() const;
  int LeftToDo() const override;
  BreakThroughLimitedTaskHandler& LimitedTask() { return m_task; }

  // --- levels ---
  void OnLevelEnds(LevelEnd end) override;
  int GetCurCollectTargetBlockCount() const;  // that a win would bring now
  std::optional<level::LevelStake> AtStake(bool isOfBox) const;
  bool IsNearWin() const { return IsLastStage() && !IsBreakThroughStageComplete(); }

  // --- home ---
  bool HasGain() const { return m_gain.has_value(); }
  BreakThroughGain TakeGain();  // it is being shown from now on, until
  void OnGainShown(BreakThroughGain unseen);
  int ShownCount() const { return m_gain ? m_gain->from : GetAccumulateCount(); }
  void AddUIOpenES(const char* from) const;

  // --- the cloud ---
  void ApplyCount(int count);

  // --- boosters::IBuffSystemActivity ---
  bool IsValidForBuff() const override { return IsActivityOpenByTime() && !IsAllWon(); }
  std::string BuffIcon() const override { return Kind.sprite; }

 protected:
  BreakThroughActivityBase(int id, const BreakThroughKind& kind, LimitedRewardData& task);

 private:
  void OnReady() override;
  void OnOpen() override;
  void OnClose() override;
  bool OnSettle() override;
  bool IsAllWon() const override { return !m_gain && !m_isShown && IsBreakThroughStageComplete(); }
  bool IsPageDue() override;
  void OnPageShown() override;
  void Tick() override;
  void BuildLadder();
  int WithBuffs(int pieces) const;
  void Add(int pieces);
  void ShowGainAtHome() const;
  void Settle(const BreakThroughGain& unseen) const;
  void DropGain();

  std::vector<BreakThroughStageData> m_stages;
  std::optional<BreakThroughGain> m_gain;
  bool m_isShown = false;  // what was gained, at this moment
  BreakThroughLimitedTaskHandler m_task;
};

class CakeAdventureActivityManager : public BreakThroughActivityBase,
                                     public core::SingletonBase<CakeAdventureActivityManager> {
 public:
  CakeAdventureActivityManager();
  std::string GetEventTimeIds() const override {
    return std::to_string(Poster_CakeTime::Instance().GetTimeTableIdx());
  }
};

class MissileRaceActivityManager : public BreakThroughActivityBase,
                                   public core::SingletonBase<MissileRaceActivityManager> {
 public:
  MissileRaceActivityManager();
  std::string GetEventTimeIds() const override {
    return std::to_string(Poster_MissileRace::Instance().GetTimeTableIdx());
  }
};

// The one that is there now; there are never two.
struct BreakThroughActivityManager {
  static BreakThroughActivityBase* CurActivity();
};

namespace event {
// Its strip shows all anew.
inline constexpr core::Event<> OnCheckBreakThroughBannerState{"OnCheckBreakThroughBannerState"};
}  // namespace event

}  // namespace events
