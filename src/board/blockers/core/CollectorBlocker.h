#pragma once
// An obstacle that can't be hit. It eats crushed pieces of its colour, from anywhere on the board, until it
// has as many as it needs; what it does then is its kind's affair: it may go, or collect again. Several that
// take the same are served by rank, then in order.
#include <map>

#include "board/blockers/core/MultiTiledBlocker.h"

namespace board {

enum class CollectorRank : int { PicnicBasket, BoxingGlove, TntMonster, Suitcase, Others };

class CollectorBlocker : public MultiTiledBlocker {
 public:
  void OnCreated(const config::LevelBlockData* saved) override;
  void OnBoardBuilt() override;
  void Remember(BlockerMemory& memory) override;
  void LayOver(Tiled& anchor) override;
  bool TryCollect(Blocker& piece) override;
  int NeedCollectCount() const { return m_collectCount - m_alreadyCollectCount; }
  virtual std::map<int, int> MissingByColor() const { return {{Color(), NeedCollectCount()}}; }
  bool CollectsPieces() const override { return true; }
  std::vector<Tiled*> PiecesToCollect() const override;
  std::vector<Tiled*> SquareTargets() const;  // where planes that come for it go

 protected:
  explicit CollectorBlocker(int id) : MultiTiledBlocker(id) {}
  void GenerateMultiTiledComBlocker(Tiled& tiled) override {
    AddCom<MultiTiledNotDestroyableComBlocker>(tiled);
  }

  // In its template's parts "Count", a number, and "Wants", the piece it eats.
  void ShowWants(int count);

  virtual CollectorRank Rank() const { return CollectorRank::Others; }
  CollectorRank RankInLevel() const;               // behind those, in the order that the level gives them
  virtual bool Takes(const Blocker& piece) const;  // plain pieces and chameleons of its colour
  virtual int UsualCount() const = 0;              // unless the level says how many
  virtual int CountInLevel() const;                // what it says; 0: nothing
  // Of a piece on its way, where that isn't the usual one.
  virtual void SetFlight(CollectData& /*flight*/) const {}
  static void FlyOneByOne(CollectData& flight);  // straight and fast, each a little after the one before
  virtual void OnCollected(int /*missing*/) {}   // one has arrived
  virtual void OnFull() = 0;     // and that was the last; nothing rests before the obstacle is gone, or
  void CollectAgain(int count);  // it wants more: a suitcase has several layers

 private:
  void Want(int count);
  int m_collectCount = 0, m_alreadyCollectCount = 0;
  int m_flying = 0;
  bool m_isRestored = false;
};

}  // namespace board
