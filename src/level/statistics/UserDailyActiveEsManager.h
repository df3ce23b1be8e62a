#pragma once
// What LevelPassedData says of the player's habits: for reports, and for features that tune themselves to them.
// -1 stands for too little to tell; -2 for a player's clock that the server hasn't confirmed yet.
namespace level {

class UserDailyActiveEsManager {
 public:
  // --- levels won on a day, of the last seven before today ---
  static float GetAvg7DailyLevels();
  static float GetAvg7ActivityDailyLevels();  // days without a win don't count
  static float GetAvgDailyLevelsLocally();    // the same, whatever the server says

  static float GetLikePlay();  // the share of these days spent playing: 0.05
  static float GetCostWill();  // how often more moves were taken, close to a win: 0.4

  static int GetAvgTimesUseLast50Levels();      // seconds from win to win
  static int GetSecondsSinceLastLevelPassed();  // 30 to 600
  static float ES50LevelSquareAVScore();        // against what the levels expect: 1.2
  static float ES50LevelSameColorAVScore();

  static void RecordLikePlayTime(double seconds);  // were played since the last call
};

}  // namespace level
