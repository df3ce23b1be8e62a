#pragma once
// Brings what a level asks of its screen onto the level's windows:
//
//   LevelManager::Instance().SetStage(std::make_unique<ScreenStage>());
#include "board/map/LevelStage.h"

namespace level {

class ScreenStage final : public board::LevelStage {
 public:
  ScreenStage();
  ~ScreenStage() override;

  void ShowTargets(Done done) override;
  void ShowBoostUnlock(Done done) override;
  void ShowStreakReward(Done done) override;
  board::BoardRoom RoomForBoard() override;
  bool IsPointerTaken() override;
  bool ConsumePendingPreGameSteps(Done done) override;
  bool CanAddMoves() override;
  void OfferMoves(std::function<void(bool taken)> answer) override;
  void ShowCompleteWord() override;
  void HideSkip() override;
  void PlayOneShot(int audioId) override;
  void PlayLimitSound(int audioId) override;
  void Vibrate(int scene) override;
  void OnComposeSpecial(int id) override;

 private:
  void OnTargetTipsHasDone();
  void OnStreakRewardDone();
  void OnAddFiveCallback(bool taken);
  void OnShowAddFive();
  void OnNextBoardStands();
  Done m_targetsSeen, m_streakSeen;               // the level waits for it
  std::function<void(bool taken)> m_movesAnswer;  // and for this
};

}  // namespace level
