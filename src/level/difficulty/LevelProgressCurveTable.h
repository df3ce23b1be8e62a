#pragma once
// How a level usually goes: the share of its targets that is done after each move, for each number of moves that
// somebody may want it to take. One file for a hundred levels. In content/levels a level has one line, made by
// tools/curves out of many games:
//
//   {"level": 12, "moves": 25, "progress": [4, 9, 13, ...], "aims": [18, 27, 31], "scores": [21, 38]}
//
// `progress`: percent, after each twentieth of the game. `aims`: who shall take five moves fewer than the level has, as
// many, or three more, is held to the pace of a game of so many moves; that is how it comes out. `scores`: what a usual
// win brings for planes and for lollipops, moves that are left included (statistics/LevelPassedData.h).
#include <map>
#include <string>
#include <vector>

namespace engine {
class Json;
}

namespace level {

class LevelProgressCurveTable {
 public:
  static constexpr int FEWER_MOVES = 12, MORE_MOVES = 10;  // than the level has, that there are curves for
  using LevelStepCompletnessDatas = std::map<int, std::vector<float>>;  // by the wanted number of moves

  void Load(std::string_view bytes);
  static std::string Encode(const engine::Json& source);
  bool IsEmpty() const { return m_levels.empty(); }
  const LevelStepCompletnessDatas* Lookup(int levelId) const;  // null: nothing is known of it

 private:
  std::map<int, LevelStepCompletnessDatas> m_levels;
};

// One value a move, out of any number of them.
std::vector<float> StretchCurve(const std::vector<float>& curve, int moves);

// The first moves of a game that takes as long as it is aimed at.
std::vector<float> AimCurve(const std::vector<float>& progress, int moves, int aim);
constexpr int kAimedOffsets[] = {-5, 0, 3};  // to the level's moves

inline LevelProgressCurveTable LevelProgressCurveTableAsset;

}  // namespace level
