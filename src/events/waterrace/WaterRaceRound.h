#pragma once
// The five yachts of a round. Each rival has its own way to sail: A and C need a certain time, B shadows the player,
// and D shoots ahead and never arrives. All is kept as one text: a part for each racer, the player's first.
//
//   round.Begin(course, faces, now);
//   round.DueOf(0, course);              // when the first rival makes its next stage
//   round.GoOn(0, course, at);
#include "activities/race/RacePace.h"
#include "activities/race/RacerFace.h"
#include "events/waterrace/WaterRaceTable.h"

namespace events {

using namespace activities;

enum class WaterRacePlayerType { ARobot, BRobot, CRobot, DRobot, Player };

struct WaterRaceRobot {
  WaterRacePlayerType PlayerType{};
  RacerFace Face;
  int Level = 0;              // stages that it has made
  int CurrentStage = 0;       // of this round
  int64_t CurStageTime = 0;   // when it has reached that
  int64_t NextStageTime = 0;  // A, C, D
  int RemainFinishTime = 0;   // A, C: minutes that it still has
  int CurStageNeedTime = 0;
  int64_t CurStageReportTime = 0;  // B: seconds, and from when on they count
  int MaxStage = 0;                // D: where it stops
};

struct WaterRaceCourse {
  int MaxStage = 0;  // the line
  WaterRaceRankTableData Pace;
};

class WaterRaceRound {
 public:
  // --- the player ---
  int CurrentStage = 0;
  int64_t CurStageTime = 0;
  RaceSelfData Levels;

  std::vector<WaterRaceRobot> Robots;

  void Begin(const WaterRaceCourse& course, const std::vector<RacerFace>& faces, int64_t now);
  void AddOwnStage(const WaterRaceCourse& course, int64_t now);
  int64_t DueOf(size_t robot, const WaterRaceCourse& course) const;  // 0: it has arrived, or waits
  void GoOn(size_t robot, const WaterRaceCourse& course, int64_t at);
  int CountAtLine(int line) const;  // of the rivals

  std::string ToText() const;
  // Throws config::DataError. A rival that lacks something is left out.
  void ReadText(std::string_view text, int64_t now);

 private:
  void PlanNextStage(WaterRaceRobot& robot, const WaterRaceCourse& course, int64_t at) const;
  void PlanSteady(WaterRaceRobot& robot, const WaterRaceCourse& course) const;
};

}  // namespace events
