#pragma once
// Ten won levels earn the super lollipop. From then on every lollipop on the board is a super one, until
// a level is lost and the count begins anew. It opens with a level and has no end in time.
//
//   if (SuperColorActivityManager::Instance().IsBombActive()) ...    // what others look different for
#include <optional>
#include <string>

#include "activities/ForEvents.h"
#include "activities/IActivity.h"
#include "config/level/LevelDifficulty.h"
#include "config/posters/PosterBase.h"
#include "core/SingletonBase.h"

namespace events {

class Poster_SuperColor : public config::PosterOf<Poster_SuperColor> {
 public:
  Poster_SuperColor() : PosterOf("poster-8yxw501nl", "", true) {}
  int StartLevel() const;  // from GlobalConfigTable, where a game of fewer levels has it earlier
  int SuperColorBombActivation() const { return 10; }

 private:
  static constexpr int DEFAULT_START_LEVEL = 292;
};

class SuperColorActivityManager : public IActivity, public core::SingletonBase<SuperColorActivityManager> {
 public:
  void Init();  // once the player is signed in
  void OnLevelBegins() override;
  void OnLevelEnds(LevelEnd end) override;
  int LevelOrder() const override { return 30; }

  enum class ActivityIconState { Hide, Locked, Show };  // Locked: it can be seen, and opens soon
  ActivityIconState GetIconState() const;
  bool IsActivityOpen() const;
  bool IsBombActive() const;
  static int LEVEL_WIN_REWARD() { return Poster_SuperColor::Instance().SuperColorBombActivation(); }
  static int WinCount();
  int TakeLastProgress();  // the wins that the player was shown last, or had before losing them

  // How much harder or easier the next level, of this kind, shall be; a new draw with each call.
  std::optional<int> TakeStep(config::LevelDifficulty difficulty) {
    const std::optional<int> step = StepOf(difficulty);
    m_isLevelAdjusted = step.has_value();
    return step;
  }

  // What explains the event on the card of a level, each until it was seen.
  enum class Guide { None, Upgrade, PreWarm, Unlock };
  Guide DueGuide() const;
  void OnGuideSeen(Guide guide);

  std::string ES_Level() const;  // how far it is, for reports; "-1" while it isn't open

 private:
  bool IsLoadData() const;
  void CountWin();
  void CountLoss();
  void TryActivateSuperColorBomb();
  std::optional<int> StepOf(config::LevelDifficulty difficulty) const;

  bool m_isLevelAdjusted = false;  // by this event
  int m_lastWinLevel = 0;          // as the level began
  int m_lastProgressLevel = 0;
};

}  // namespace events
