#pragma once
// A shrinking obstacle that lies in a straight line. The level's records say which way, and how long it is.
//
// It is drawn as one picture, stretched between its own ends. With the template "LineBlock" a "Figure" sits
// on its far end, always upright: a saw, a dog. Its picture is the first icon behind that of the row.
#include "board/blockers/core/ShrinkingBlocker.h"

namespace config {
struct SawmillAndRomanBlockData;
}

namespace board {

class ChainBlocker : public ShrinkingBlocker {
 public:
  void OnCreated(const config::LevelBlockData* saved) override;

 protected:
  explicit ChainBlocker(int id) : ShrinkingBlocker(id) {}
  virtual const std::vector<config::SawmillAndRomanBlockData>& Records() const = 0;
  virtual Direction WayOf(const config::SawmillAndRomanBlockData& record) const;
  static Direction RightOrDown(Direction way);  // for those that lie no other way
  Direction Way() const { return m_direction; }
  std::vector<Tiled*> Cells() const override;
  void ShowStep() override;
  void OnShown() override;

 private:
  const config::SawmillAndRomanBlockData* Record() const;
  void ShowLength(float cells);

  Direction m_direction = Direction::None;
  Timer m_shrinkTimer{*this};
};

}  // namespace board
