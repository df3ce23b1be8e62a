#pragma once
// Answers what the board asks of the game around it.
#include "board/map/LevelContext.h"

namespace level {

class FeaturesInLevel final : public board::LevelFeatures {
 public:
  bool IsGuiding() override;
  bool IsBoosterHinted() override;
  bool IsBoosterInHand() override;
  std::optional<board::MatchTipsData> LastMove() override;
  int CountsFor(int targetId) override;
  int FirstStarColor() override;
  bool IsPhoneWeak() override;
  std::string LeafOfPlace() override;
};

}  // namespace level
