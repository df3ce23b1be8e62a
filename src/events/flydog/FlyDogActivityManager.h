#pragma once
// The dog of the piñata has run off: it hangs under three balloons, and each won level lifts it by one, up to
// landings where gifts wait. A lost level bursts a balloon; with the last one it sails back to the landing below.
// What is kept of it stands in player/UserFeatureKeys.h.
#include "activities/BaseTimeActivityManager.h"
#include "activities/EventProgress.h"
#include "events/flydog/FlyDogTables.h"
#include "rewards/RewardCheckManager.h"

namespace Game::Proto {
class ConfServerFlyDogData;
}

namespace events {

struct FlyDogSeen {
  int height = 0, lives = 3;  // in levels; balloons
  bool hasFallen = false;     // since
};

class FlyDogActivityManager : public BaseTimeActivityManager,
                              public home::ICollectIconManager,
                              public core::SingletonBase<FlyDogActivityManager> {
 public:
  static constexpr int MAXLIVESCOUNT = 3, kMostLandings = 5;
  FlyDogActivityManager();
  std::string GetEventTimeIds() const override { return Poster_FlyDog::Instance().GetEventTimeIds(); }
  void OnLevelEnds(LevelEnd end) override;
  int LeftToDo() const override;  // landings whose gift is not yet taken
  int RedPointCount() override;

  const FlyDogLadder& CurRankDataList() const;                     // of this run
  const FlyDogRankData& GetTargetRankCfgByLevel(int level) const;  // the one that leads on from there
  bool CheckIsInRankBeginPos() const;                              // on a landing: a lost level costs nothing
  int GetFlyDogCurLives();                                         // -1: there is nothing to lose
  EventProgress Progress() const;
  FlyDogSeen Seen() const;  // from where its page shows how it went on
  void OnProgressSeen();
  void ReportPage(const char* from) const;

  // --- its icon, which shows what is new once home is in sight ---
  float GetIconPercent() const;  // of the way to the next landing
  int LastIconLives = MAXLIVESCOUNT;
  float LastIconPercent = 0;
  bool IsClearProcess = false;  // it has fallen since
  int CurrentCollectNum() override { return m_hasRisen; }
  void OnInitIconData() override;
  void SyncRealData() override {}  // OnLevelEnds does that
  void SyncTempData() override { m_hasRisen = false; }
  bool CheckIconSettle() override { return false; }
  void IconSettleResult() override {}

  // --- its record in the cloud ---
  uint32_t ClaimBits() const;                                  // one for each landing whose gift is taken
  void Take(const Game::Proto::ConfServerFlyDogData& record);  // nothing, when it fits no ladder of this game

  // --- the gifts of its landings, by their rank ---
  bool IsClaimed(int rank) const;
  int GetFlyDogRemainRewardCount() const;   // reached, and not yet taken
  rewards::RewardList ClaimRank(int rank);  // none, and nothing changes, when it isn't due
  bool IsHaulReady() const;                 // it is at the top, and gifts wait
  void CollectHaul();                       // all of them, with which the run ends

 private:
  void OnReady() override;
  void OnOpen() override;
  bool IsPageDue() override;
  void OnPageShown() override;
  bool AreGiftsNews() const;
  bool IsAllWon() const override;
  void ReportHeight() const;
  bool OnSettle() override;
  void SelectDifficulty();
  void Climb();
  void LoseBalloon(bool isAtStart);
  void OfferAll();
  rewards::RewardList TakeAll();

  bool m_hasRisen = false;  // in the last level
};

namespace event {
inline constexpr core::Event<> OnFlyDogActivityEnd{"OnFlyDogActivityEnd"};  // something about it has changed
}

}  // namespace events
