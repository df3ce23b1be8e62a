#pragma once
// A piece that comes in white and takes the colour of whatever is crushed beside it. From then on it matches
// like any piece of that colour. The first match only gives a white one its colour.
#include "board/blockers/core/Blocker.h"

namespace board {

class ChameleonBlocker final : public Blocker {
 public:
  explicit ChameleonBlocker(int id) : Blocker(id) {}
  void Reborn(int id, int parent) override;
  void OnCreated(const config::LevelBlockData* saved) override;
  void Remember(BlockerMemory& memory) override;

  int Color() const override { return m_currentColor; }
  bool IsNeverChanged() const { return !IsBaseColor(m_currentColor); }
  bool ChangeColor(int color) override;  // no colour: one by lot
  bool SurvivesMatch() override;
  bool IsCanCrushBottomBlocker() const override { return !IsNeverChanged(); }

  void DecrHP() override;
  bool CanMatch() const override { return true; }  // a hit gives a white one its colour
  bool ActiveMatch() const override { return m_currentColor != 0; }
  bool CheckMulSelectWithSquare() const override;

 protected:
  Blocker* DestroyStage(Tiled* tiled) override;
  Blocker* DestroyAll(Tiled* tiled) override;
  void OnShown() override;
  std::string EffectPath() const override;  // in its colour

 private:
  int m_currentColor = 0;  // 0: still white
  int m_burstColor = 0;
  Timer m_discolourTimer{*this};
};

}  // namespace board
