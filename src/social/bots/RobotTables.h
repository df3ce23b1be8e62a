#pragma once
// What simulated players wear: the frames, badges and name styles of real ones, each as often as its weight
// says. There are two sets of weights, A and B. An event dresses a field of robots like this:
//
//   RobotHeadIconTable& looks = GameTable::RobotHeadIconTableAsset;
//   const int countA = GameTable::RobotRangeRateAsset.GetRobotANum(9);
//   for (int i = 0; i < 9; ++i) {
//     if (i == 0 || i == countA) looks.RefreshList(i < countA);
//     frame = looks.RandomFrameIcon();
//   }
#include "config/Table.h"

namespace social {

struct RobotHeadIconTableData {
  int ID = 0;  // of the look, as in HeadIconChooseTable
  int WeightA = 0, WeightB = 0;
  std::string StartTime = "-1";  // when it came out: more and more wear it then, and nobody before
  int PeakTime = 0, Shape = 0;   // minutes until most do, and the bend of the curve to there
  int ShowMinutes = 0;           // after these it is worn like any other
  int WeightBuff = 0;            // how much more often until then
  FIELDS(ID, WeightA, WeightB, StartTime, PeakTime, Shape, ShowMinutes, WeightBuff)
};

class RobotHeadIconTable : public config::Table<RobotHeadIconTableData> {
 public:
  void RefreshList(bool isA);  // weighs all looks as it is now; the draws go by that until the next time
  int RandomFrameIcon();
  int RandomBadgeIcon();    // -1 for a player of 400 levels or fewer
  int RandomNameStyleId();  // 0: none

 private:
  struct Choice {
    int id, weight;
  };
  using Choices = std::vector<Choice>;
  int GetRandomID(const Choices& choices);
  void CheckRefreshData();
  Choices m_frames, m_badges, m_nameStyles;
  bool m_isRefreshData = false;
};

struct RobotRangeRateData {
  int ID = 0;
  int Level = 0;        // counts for players above it, until the next row
  float RobotRate = 0;  // how many of a field wear set A
  FIELDS(ID, Level, RobotRate)
};

class RobotRangeRate : public config::Table<RobotRangeRateData> {
 public:
  int GetRobotANum(int robotNum) const;
};

namespace GameTable {
inline RobotHeadIconTable RobotHeadIconTableAsset;
inline RobotRangeRate RobotRangeRateAsset;
}  // namespace GameTable

}  // namespace social
