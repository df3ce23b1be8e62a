#pragma once
// What the player scores for a race with his moves, and how it is seen over the board. Their templates have the text
// Number_Text.
//
//   ShowRacePoints("PropellerChaseCollectItem", cell.Guid(), 1);    // "+1", for a moment
//
//   m_points.Begin("TennisDuelCollectItem", cell.Guid());           // "+1", "+2" ... until
//   m_points.Add(1);
//   m_points.End();
#include <string>

#include "engine/scene/Node.h"

namespace activities {

bool DoMovesScore();  // not those of the bonus after a win, and not in the levels of a house

void ShowRacePoints(std::string_view name, int guid, int points);

class GrowingPoints {
 public:
  void Begin(std::string_view name, int guid);
  bool AreCounted() const { return m_cell >= 0; }
  void Add(int points);
  void End();

 private:
  std::string m_name;
  int m_cell = -1, m_sum = 0;
  engine::Ref<engine::Node> m_item;
};

}  // namespace activities
