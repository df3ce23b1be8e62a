#pragma once
// A word of praise over the board: for two lollipops that meet, one that a cascade has made by itself, a
// skill that strikes. An experiment switches the first two on.
//
//   InLevelEmotionHintManager::Instance()      // of the level in play; it listens from its start to its end
#include <vector>

#include "board/falling/Delay.h"
#include "config/posters/PosterBase.h"
#include "level/LevelManager.h"
#include "level/praise/EmotionFullScreenEffect.h"

namespace level {

enum class EmotionHintType { Perfect = 0, Great = 1, Electrify = 2, Lucky = 4 };  // records keep the numbers

class Poster_InLvEmotionHint : public config::PosterOf<Poster_InLvEmotionHint> {
 public:
  Poster_InLvEmotionHint() : PosterOf("poster-a00k1gbzn", "mistrel_lv_emotion_hint") {}
};

class InLevelEmotionHintManager {
 public:
  static InLevelEmotionHintManager& Instance() {
    return LevelManager::Instance().OfLevel<InLevelEmotionHintManager>();
  }
  InLevelEmotionHintManager();
  ~InLevelEmotionHintManager();

  // A skill that strikes the board: whatever the experiment says, light fills the screen until it does.
  void OnUltimateCharged();
  void OnUltimateReleased();

  std::vector<int> EmotionCounts;        // shown in this level, by type; its record keeps them
  std::string GetResultESParam() const;  // for reports

 private:
  void OnSpecialPairSetOff(int effectType);
  void OnSpecialPieceMade(int blockId, int guid, bool isBySwap);
  void OnOneStepHasStabled();
  void OnLevelPassed() { End(); }
  void OnGameFailed(std::string /*reason*/) { End(); }
  void CloseFullScreen();
  void End();
  bool IsOn() const;
  void TryShowHint(EmotionHintType type);

  bool m_isEnabled;
  board::Delay m_currentHint;                   // while one is seen no other comes
  std::vector<int> m_pendingShowLuckyBlockers;  // cells where a lollipop was born, praised once all rests
  engine::Ref<EmotionFullScreenEffect> m_fullScreenEffect;
};

}  // namespace level
