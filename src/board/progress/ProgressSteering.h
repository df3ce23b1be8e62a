#pragma once
// Steering of drops that goes by how far the level is: it hears of moves and of strong effects.
//
//   TellLargeEffect(*m_orign, EffectType::BoostTNT);
#include "board/cells/Direction.h"
#include "board/map/LevelContext.h"

namespace board {

struct ProgressSteering : DropSteering {
  virtual void OnMoveCounted(Tiled& dest, Tiled* origin, EffectType type) = 0;  // before its effects
  virtual void OnStruck(Tiled& last) = 0;            // an event has cleared cells without a move
  virtual bool UseLastCompletionSwitch() const = 0;  // it wants to hear before the move is taken off
  // One that clears much is about to begin. A sweep has a way, and a width in cells.
  virtual void OnLargeEffect(Tiled& origin, EffectType type, Direction way = Direction::None,
                             int width = 1) = 0;
  virtual void OnBlockerGone() = 0;  // one has left the board
  virtual void OnColorWanted() = 0;  // an obstacle asks for pieces
  virtual void OnNewDropRule() = 0;  // a colour was avoided, as DropColors::NewDropRuleProbability says
  virtual int PlannedColorBeside(const Tiled& landing) const = 0;  // of a cell next to it; 0: none
};

// Null in a level without a plan.
inline ProgressSteering* Steered() { return dynamic_cast<ProgressSteering*>(&Level().Steering()); }
inline void TellLargeEffect(Tiled& origin, EffectType type, Direction way = Direction::None, int width = 1) {
  if (ProgressSteering* steering = Steered()) steering->OnLargeEffect(origin, type, way, width);
}

}  // namespace board
