#pragma once
// An obstacle that can't be hit. It eats crushed pieces of its colour, from anywhere on the board, until it
// has as many as it needs; what it does then is its kind's affair. Several of one colour are served by rank,
// then in order.
#include "board/blockers/core/MultiTiledBlocker.h"

namespace board {

class CollectorBlocker : public MultiTiledBlocker {
 public:
  void OnCreated(const config::LevelBlockData* saved) override;
  config::LevelBlockData GetRecordBlockerData() const override;
  void OnDestroyObj(bool isQuit) override;
  bool TryCollect(Blocker& piece) override;
  int NeedCollectCount() const { return m_collectCount - m_alreadyCollectCount; }
  bool CollectsPieces() const override { return true; }
  std::vector<Tiled*> PiecesToCollect() const override;

 protected:
  explicit CollectorBlocker(int id) : MultiTiledBlocker(id) {}
  void GenerateMultiTiledComBlocker(Tiled& tiled) override {
    AddCom<MultiTiledNotDestroyableComBlocker>(tiled);
  }

  virtual int Rank() const = 0;                 // of the kinds: the lowest eats first
  virtual int UsualCount() const = 0;           // unless the level says how many
  virtual void OnCollected(int /*missing*/) {}  // one has arrived
  virtual void OnFull() = 0;  // and that was the last; nothing rests before the obstacle is gone

 private:
  int m_collectCount = 0, m_alreadyCollectCount = 0;
  int m_flying = 0;
  FallingHold m_hold;
};

}  // namespace board
