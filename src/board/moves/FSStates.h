#pragma once
// The states of a move, in the order in which a swipe goes through them, and those that wait for the board.
//
//   swipe      FSPrepare → FSSwitch → FSCheck → FSFalling
//   tap        FSPrepare → FSCheck → FSFalling
//   booster    FSPrepare → FSBoostCheck → FSFalling
//   a landed piece, a special piece set off: FSAdpater → FSCheck
#include <functional>
#include <vector>

#include "board/cells/Direction.h"
#include "board/effects/EffectController.h"
#include "board/falling/Delay.h"
#include "board/moves/FSBase.h"

namespace board {

class BaseOperate;
class Blocker;
class ISpoutBlocker;
class Tiled;

enum class StartType : int {
  enNone = 0,
  enNormal = 1,  // a swipe
  enInit = 2,    // the first pieces of a level drop in
  enBoost = 3,
  enDoubleClick = 4,  // a tap on a special piece
  enDuckCollectionStabilization = 5,
  enDuckScrollStabilization = 6,
};

// One that the player makes.
constexpr bool IsMove(StartType type) {
  return type == StartType::enNormal || type == StartType::enBoost || type == StartType::enDoubleClick;
}

struct FSBoostData {
  enum class BoostCrushType : int { enCrossLine = 0, enWinnower = 1, enHammerMallet = 2, enTNT = 3 };
  BoostCrushType crushType{};
  Tiled* CurTiled = nullptr;  // none for the shuffle
};

// Looks for a match on one cell, apart from the player's move.
void StartCheck(Tiled& tiled);
// Sets the special piece on a cell off; `done` once it and all it caused have ended.
void StartTriggerEffect(Tiled& tiled, std::function<void()> done = {});

// Chain head of such a check. The board doesn't rest while one runs.
class FSAdpater final : public FSBase {
 public:
  static constexpr FSStateType Type = FSStateType::enAdpater;
  FSAdpater() : FSBase(Type) {}
  Tiled* tiled = nullptr;
  bool isTriggerEffect = false;
  EffectType effectType = EffectType::None;  // runs just this one
  std::function<void()> done;
  void Reset() override;
  void OnFinish() override { End(true); }
  void BackMove() override { End(false); }

 private:
  void OnStart() override;
  void End(bool finished);
};

// Head of every move: whether it is allowed, and what comes first.
class FSPrepare final : public FSBase {
 public:
  static constexpr FSStateType Type = FSStateType::enPrepare;
  FSPrepare() : FSBase(Type) {}
  StartType startType = StartType::enNormal;
  Tiled* tiled = nullptr;
  Tiled* neighbor = nullptr;  // known already when the player tapped one cell and then the next
  Direction direction = Direction::None;
  FSBoostData boostData;
  void Reset() override;
  void OnFinish() override;
  void BackMove() override;

 private:
  void OnStart() override;
  void StartSwipe();
  void StartTap();
  void StartStabilization();
  bool PlayCanNotSwitchAnimationIfNeeded() const;
  bool IsSwapAllowed() const;
};

// Two pieces change places, and back when the check finds nothing.
class FSSwitch final : public FSBase {
 public:
  static constexpr FSStateType Type = FSStateType::enSwitch;
  FSSwitch();
  ~FSSwitch() override;
  Tiled* src = nullptr;
  Tiled* dest = nullptr;
  StartType startType = StartType::enNormal;
  void Reset() override;
  void BackMove() override;

 private:
  void OnStart() override;
  void Exchange(bool isBackMove, std::function<void()> done);
  void OnSwitchedBack();
  std::unique_ptr<BaseOperate> m_operate;
};

// Finds out what a swap, a tap or a landed piece does, and counts the move.
class FSCheck final : public FSBase {
 public:
  static constexpr FSStateType Type = FSStateType::enCheck;
  FSCheck() : FSBase(Type) {}
  Tiled* src = nullptr;
  Tiled* dest = nullptr;         // of a swap
  bool isMain = false;           // the player's own move
  bool isTriggerEffect = false;  // set the special piece on src off
  StartType startType = StartType::enNormal;
  void Reset() override;

 private:
  void OnStart() override;
  bool CheckSwitchMatch();
  // --- its ways; true: something goes off, or the pieces go back ---
  bool SetOff(EffectType type, Tiled& orign, EffectArgs args);
  bool SetOffPair(EffectType type, EffectArgs args);
  bool SetOffLollipop(Blocker& a, Blocker& b);
  bool SetOffBesidePlain(Blocker& special, Blocker& plain);
  bool MatchPlainPieces();
  void DeductLimit(EffectType effectType, bool isBaseCrush);
  void OnEffectCtrlCallback();
  EffectController& PopController();
  EffectData m_effData;
  bool m_isDeductLimited = false, m_isMainBaseCrush = false;
};

// Runs one effect on one cell.
class FSExecuteEffect final : public FSBase {
 public:
  static constexpr FSStateType Type = FSStateType::enExecuteEffect;
  FSExecuteEffect() : FSBase(Type) {}
  Tiled* src = nullptr;
  EffectType effectType = EffectType::None;

 private:
  void OnStart() override;
  EffectData m_effData;
};

class FSBoostCheck final : public FSBase {
 public:
  static constexpr FSStateType Type = FSStateType::enBoostCheck;
  FSBoostCheck() : FSBase(Type) {}
  FSBoostData boostData;
  void BackMove() override { OnFinish(); }  // a booster is never taken back

 private:
  void OnStart() override;
  EffectData m_effData;
};

// --- those that wait for the board to rest ---

class FSFalling final : public FSBase {
 public:
  static constexpr FSStateType Type = FSStateType::enFalling;
  FSFalling() : FSBase(Type) {}

 private:
  void OnStart() override;
};

// The first pieces of a level drop in, one row a step from the bottom up.
class FSInitFalling final : public FSBase {
 public:
  static constexpr FSStateType Type = FSStateType::enInitFalling;
  FSInitFalling() : FSBase(Type) {}
  bool IsOver() override { return m_row < 0; }
  void Reset() override;

 private:
  void OnStart() override;
  bool TriggerRow();
  int m_row = -1;
  Delay m_rows;
};

// The level is won: special pieces still on the board go off, one every quarter of a second.
class FSEndPreMatch final : public FSBase {
 public:
  static constexpr FSStateType Type = FSStateType::enEndPreMatch;
  FSEndPreMatch() : FSBase(Type) {}
  void Reset() override;

 private:
  void OnStart() override;
  bool Step();  // whether there is more to fire
  void FireNext();
  float m_untilNext = 0;
  FallingHold m_hold;  // while it fires
  Delay m_timer;
};

// Obstacles hit in this move throw what they hold onto the rested board.
class FSSecondStageBlockers final : public FSBase {
 public:
  static constexpr FSStateType Type = FSStateType::enSecondStageBlockers;
  FSSecondStageBlockers() : FSBase(Type) {}
  void OnFinish() override;

 private:
  void OnStart() override;
  static void ChooseTargets(ISpoutBlocker& blocker, int count, std::vector<Tiled*>& free);
  void OnPopEnd(ISpoutBlocker& blocker, bool needFalling);
  int m_totalCount = 0;
  bool m_needFalling = false;
};

// Water spreads; the pieces then settle where something has swum away.
class FSDuckWaterSpread final : public FSBase {
 public:
  static constexpr FSStateType Type = FSStateType::enDuckWaterSpread;
  FSDuckWaterSpread() : FSBase(Type) {}
  void OnFinish() override;

 private:
  void OnStart() override;
};

// A shuffle is under way; the pieces then settle.
class FSShuffle final : public FSBase {
 public:
  static constexpr FSStateType Type = FSStateType::enShuffle;
  FSShuffle() : FSBase(Type) {}
  void OnFinish() override;
  void OnShuffleEnd(bool isNeedCheckMatch);

 private:
  void OnStart() override {}
};

}  // namespace board
