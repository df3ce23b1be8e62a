#pragma once
// A booster that the player has taken up: it waits for a press on the board, goes there and hits. Each kind
// is the component of a template of its own; it overrides how it plays, and calls Apply at the moment of its
// hit.
#include "assets/ResourcePool.h"
#include "board/falling/Delay.h"
#include "board/moves/FSStates.h"
#include "boosters/BoostProductTable.h"

namespace boosters {

class BoostAnimationBase : public assets::AssetBehaviour {
 public:
  void TakeUp(const BoostProductTableData& product, engine::Vec3 from);
  void UseAt(board::Tiled* target);  // a cell that allows no booster only says so
  void PutAway();
  bool IsPlaying() const { return m_state == State::Playing; }

  void OnFixed() override;
  void Recycle(float delay = 0) override;

 protected:
  using Crush = board::FSBoostData::BoostCrushType;
  virtual bool NeedsCell() const { return true; }
  virtual void PlayAni() = 0;
  // Hits, and costs one. False, and costs nothing, when the board can't be touched.
  bool Apply(Crush type);
  bool Start(Crush type);
  void Spend();
  void Finish();  // it is over

  engine::Vec3 At() const;    // the chosen cell, in the space of the board
  engine::Vec3 From() const;  // where it was taken up
  engine::Node* Part(std::string_view name) const { return GetNode().Find(name); }
  static void Sound(int audioId);

  board::Tiled* m_targetTiled = nullptr;
  board::Delay m_timer;

 private:
  enum class State { Waiting, Leaving, Playing };
  void RejectAt(const board::Tiled& tiled);
  const BoostProductTableData* m_product = nullptr;
  engine::Vec3 m_from;
  State m_state = State::Waiting;
  float m_sinceTakenUp = 0;  // seconds
  bool m_isTapOver = false;  // the one that took it up: steps may see it later than its button
};

}  // namespace boosters
