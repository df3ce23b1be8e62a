#pragma once
// Where a level waits for its screen, and where the player hears and feels it. The default answers each
// question at once and shows nothing, so a level can be played with no screen at all; the level's windows put
// their own in its place (LevelManager::SetStage).
//
// `done` may be called at once or in a later step, once.
#include <functional>

namespace board {

// What the screen leaves to the board, in pixels of a page 1080 wide; the safe distance at the top in real
// ones.
struct BoardRoom {
  float TopPanel = 330, TopGap = 20, BottomPanel = 220, BottomGap = 20;
  float SafeTop = 0;
};

class LevelStage {
 public:
  using Done = std::function<void()>;
  virtual ~LevelStage() = default;

  // --- before the first move ---
  virtual void ShowTargets(Done done) { done(); }
  virtual void ShowBoostUnlock(Done done) { done(); }
  virtual void ShowStreakReward(Done done) { done(); }

  // --- while it is played ---
  virtual BoardRoom RoomForBoard() { return {}; }
  virtual bool IsPointerTaken() { return false; }  // by a window, a guide or a booster that looks for its aim

  // --- out of moves ---
  // Moves bought before the level and not yet used; false when the screen has none to count up.
  virtual bool ConsumePendingPreGameSteps(Done /*done*/) { return false; }
  virtual bool CanAddMoves() { return false; }
  virtual void OfferMoves(std::function<void(bool taken)> answer) { answer(false); }

  // --- the end ---
  virtual void ShowCompleteWord() {}  // "level complete", and the button that skips what follows
  virtual void HideSkip() {}
  virtual void OnLevelEnd(bool /*won*/) {}  // the board has done its work; the level may be left

  virtual void PlayOneShot(int /*audioId*/) {}
  virtual void PlayLimitSound(int /*audioId*/) {}  // that many pieces make at once: heard once
  virtual void Vibrate(int /*scene*/) {}
  virtual void OnComposeSpecial(int /*id*/) {}  // the player has made a special piece
};

}  // namespace board
