#pragma once
// A tray of cups, all of one colour: a match of it beside the tray, or any effect, empties one. Then the
// others ask for the next colour. Each cup counts for the target.
#include "board/blockers/core/FilledBoxBlocker.h"

namespace board {

class JuiceBlocker final : public FilledBoxBlocker {
 public:
  explicit JuiceBlocker(int id) : FilledBoxBlocker(id) {}
  void Reborn(int id, int parent) override;
  void OnCreated(const config::LevelBlockData* saved) override;
  void Remember(BlockerMemory& memory) override;
  int Color() const override;
  Blocker* DestroyCom(MultiTiledComBlocker& part) override;
  bool IsDecrTargetCountOnDestroy() const override { return false; }

 protected:
  Area GetArea() const override;
  void GenerateMultiTiledComBlocker(Tiled& tiled) override;
  void OnShown() override;

 private:
  int CupCount() const { return TableData().data.HP; }
  void Empty(int cup);
  void Finish();
  void PlayJuiceMatchAnimation();

  int m_currentColorIndex = 0;
  int m_emptied = 0;  // cups; the first ones go first
  bool m_isOtherClip = false;
  Timer m_juiceMatch2Timer{*this};  // while a further hit sounds higher
};

}  // namespace board
