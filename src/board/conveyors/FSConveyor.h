#pragma once
// Two steps at the end of a move on a board with belts: they carry everything on, and then what has come
// together matches.
#include "board/moves/FSBase.h"

namespace board {

class FSConveyor final : public FSBase {
 public:
  static constexpr FSStateType Type = FSStateType::enConveryor;
  FSConveyor() : FSBase(Type) {}

 private:
  void OnStart() override;
};

class FSConveryorMatch final : public FSBase {
 public:
  static constexpr FSStateType Type = FSStateType::enConveryorMatch;
  FSConveryorMatch() : FSBase(Type) {}
  void OnFinish() override;

 private:
  void OnStart() override;
};

}  // namespace board
