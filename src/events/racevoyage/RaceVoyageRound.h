#pragma once
// The racers of a voyage, the player first. A rival has its way laid out from the start: how many levels in a row it
// has after each step, 0 1 2 0 1 2 3 4 5, and how long a step takes. It arrives with the last one.
#include "activities/race/RacerFace.h"
#include "events/racevoyage/RaceVoyageTable.h"

namespace events {

using namespace activities;

struct RaceVoyageRobotInfo {
  RacerFace Face;
  int Level = 0;    // that it has won in all
  int RobotId = 0;  // 0: the player
  int RankNum = 0;  // its place, from 0
  // Seconds, from which on its steps count; of the player when he has reached his level.
  int64_t BiginTime = 0;
  int OneLevelTime = 0;  // seconds for a step
  int CurrentProIdx = -1, CurrentProLevel = 0;
  std::vector<int> TheLevelPros;

  bool IsThere() const { return !TheLevelPros.empty() && CurrentProIdx + 1 >= int(TheLevelPros.size()); }
  int64_t TimeOfStep(int index) const { return BiginTime + int64_t(index + 1) * OneLevelTime; }
  int64_t NextStepTime() const { return TimeOfStep(CurrentProIdx + (IsThere() ? 0 : 1)); }
  void GoOn();
};

class RaceVoyageRound {
 public:
  std::vector<RaceVoyageRobotInfo> Robots;

  void Begin(const RaceVoyageConfigData& config, const std::vector<RacerFace>& faces, int64_t now);
  std::string ToText() const;
  void ReadText(std::string_view text, int64_t now);
};

std::string TextOfTime(int64_t seconds);
int64_t TimeOfText(std::string_view text);  // 0 when there is none in it

// At first `start` levels in a row, then up and down, and at last up to the goal.
std::vector<int> DrawVoyage(int length, int goal, int start);

}  // namespace events
