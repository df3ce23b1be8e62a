#pragma once
// Tells analytics a whole try, move by move, for the share of players that it asks for. Once for each try; one
// that was cut off is not told.
#include <memory>

#include "level/LevelManager.h"

namespace Game::Proto {
class OperationsRecord;
}

namespace level {

class ReplayWriter {
 public:
  static ReplayWriter& Instance() { return LevelManager::Instance().OfLevel<ReplayWriter>(); }
  ReplayWriter();
  ~ReplayWriter();

  void AddOperation(const board::Tiled& from, const board::Tiled* to);  // null: a tap
  void AddMoves(int count);
  // A special piece that a booster has brought: one chosen before the level, or one that came with more moves or
  // for levels won in a row.
  void AddPreBooster(const board::Tiled& at, int blockerId);
  void AddSentPiece(const board::Tiled& at, int blockerId);
  void CountFreeBooster();  // chosen for a film
  void AddBoosterUse(const board::Tiled* at, int productId);
  void AddCoin(int change);
  void SetSeedEffectiveStep(int step);  // the last one that followed the level's course; -1: none has yet
  void SetFindMatchState(bool hasFewMoves);  // the player was shown a move
  void AddBoost(int itemType, int change);
  void CountADShow(std::string_view from);  // the place of a film, or "ReplayCountInterstitialAD"

 private:
  void Begin();
  void TellDifficulty();
  void OnOneStepHasStabled();
  void OnNextBoardStands();
  void OnGameComplete() { Send(); }
  void OnGameFailed(std::string /*reason*/) { Send(); }
  void OnGameStuck() { Send(); }
  void Send();
  void Add(const board::Tiled* at, int operation, int args);
  void AddBoard();

  std::unique_ptr<Game::Proto::OperationsRecord> m_record;  // null: nobody asks for it
  bool m_findMatchState = false;                            // since the last move
  int m_needed = 0;                                         // of all targets, after the last move
};

}  // namespace level
