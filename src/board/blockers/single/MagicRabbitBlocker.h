#pragma once
// A rabbit on a floor of playing cards. After each move it vanishes, comes out elsewhere, and lays new cards
// around itself. All of a move share the cards that may be laid in it.
#include <set>

#include "board/blockers/core/ObstacleBlocker.h"

namespace board {

class MagicRabbitBlocker final : public ObstacleBlocker {
 public:
  explicit MagicRabbitBlocker(int id) : ObstacleBlocker(id) {}
  void Reborn(int id, int parent) override;
  void OnMoveBegins() override;
  void OnMoveCounted(bool isLastMove) override;
  bool CanReceiveGameplayDamage() const override { return !m_isMoving; }
  bool IsDecrTargetCountOnDestroy() const override { return false; }  // its cards are what counts
  bool IsSpecialMatchTarget(int targetId) const override {
    return targetId == BlockerID::magic_rabbit_ground_a_id;
  }
  void OnDestroyObj(bool isQuit) override;

 protected:
  void OnShown() override;

 private:
  Tiled* ChooseTarget() const;
  void Leave(Tiled& target);
  void Respawn();
  void Arrive();
  void Settle();
  void MarkTiled(Tiled& tiled);
  void UnmarkTiled();

  bool m_isStepValid = false;  // it stood here as the move began
  bool m_isMoving = false;
  Tiled* m_markedTiled = nullptr;  // where it comes out, or has come out
  bool m_holdObstruction = false;
};

}  // namespace board
