#pragma once
// What a won level pays: a base by its difficulty, and coins for every special piece that goes off at its
// end, the moves that are left among them.
#include <vector>

namespace config {
enum class LevelDifficulty;
}

namespace board {
class LevelContext;
}

namespace level {

// As the remote configuration has it, or else this.
struct CoinConfig {
  std::vector<int> Base{10, 100, 150};   // normal, hard, super hard
  std::vector<int> Booster{5, 2, 1, 1};  // lollipop, area bomb, line or move, square
  int ConvertMask = 2;                   // what moves turn into: 1 square, 2 line, 4 area bomb
  static CoinConfig Get();
};

class WinCoins {
 public:
  void ReadConfig();                              // with the level's card, which tells them
  void Start();                                   // a level begins: nothing else changes them in it
  void OnWin(const board::LevelContext& level);   // from now on specials pay
  void OnSkip(const board::LevelContext& level);  // pays the rest at once
  void Add(int count) { m_converted += count; }

  int OfBlock(int blockId) const;  // 0 unless it pays now
  int BaseOf(config::LevelDifficulty difficulty) const;
  int Base() const { return m_base; }
  int Total() const;  // without those collected as a target
  const std::vector<int>& ConvertBoosters() const { return m_convertBoosters; }  // block ids

 private:
  int Remaining(const board::LevelContext& level) const;

  CoinConfig m_config;
  std::vector<int> m_convertBoosters;
  bool m_isConverting = false;
  int m_base = 0, m_converted = 0, m_least = 0;
};

}  // namespace level
