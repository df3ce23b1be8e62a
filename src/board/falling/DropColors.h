#pragma once
// The colours of a level and how often each drops in. Owned by the level; a colour is the block id of its
// plain piece, 0 for none.
#include <array>
#include <map>
#include <vector>

namespace config {
struct LevelScriptableData;
}

namespace board {

class Tiled;

enum class SameColorDropConfigType : int {
  DeductSameColorBlockManual = -1,
  None = 0,
  DropSameColorBlockAuto = 1,
  DropSameColorBlockManual = 2,
  DropAreaCrushBlockAuto = 3,
  DropAAreaBlock = 4,
};

class DropColors {
 public:
  void Init(const config::LevelScriptableData& data);                  // a level begins
  void AllowAll();                                                     // it is won: every colour may drop
  const std::vector<int>& ColorLimitList() const { return m_colors; }  // ascending
  bool IsContainCurrentColor(int color) const;
  const std::vector<int>& JuiceColorList() const { return m_juiceColors; }  // which cups ask for in turn
  int JuiceFirstColorIndex() const { return m_juiceFirstColorIndex; }
  int RandomBaseBlockID() const { return m_randomBaseBlockId; }  // one for the whole level

  // --- draws ---
  int RandomID(int withoutId = 0, float probability = -1);  // by weight, steered to what is still needed
  int RandomID(const std::vector<int>& forbidden);          // by weight, without up to three colours
  int FilterRandomID(int row, int col);                     // one that makes no line there
  int NoMatchColor(const Tiled& tiled);                     // and no square

  // --- colours that the next drops must not take; three at most ---
  void AddForbidDropColor(int color);
  void ResetForbidDropColorList() { m_forbidden.clear(); }
  const std::vector<int>& ForbidDropColorList() const { return m_forbidden; }

  // --- the same colour again and again ---
  void SetSameColorProbability(std::vector<float> probabilities);
  bool CheckIsDropSameColor() const { return !m_sameColorProbability.empty(); }
  float GetDropSameColorProbability(int dropCount) const;
  void SetDropSameColorInfo(int entryGuid, int color);  // kept only while there are probabilities
  int DropSameColorInfo(int entryGuid) const;           // what it dropped last
  void ResetDropSameColorInfo(int entryGuid);
  void ClearDropSameColorInfo() { m_lastDropped.clear(); }
  SameColorDropConfigType ConfigType = SameColorDropConfigType::None;
  float NewDropRuleProbability = 0;

 private:
  template <class Fits>
  int Draw(Fits fits) const;
  int PickByWeight(const std::vector<int>& weights);
  std::vector<int> m_colors, m_weights, m_forbidden, m_juiceColors;
  int m_juiceFirstColorIndex = 0;
  std::vector<float> m_sameColorProbability;
  std::map<int, int> m_lastDropped;
  int m_randomBaseBlockId = 8;
};

}  // namespace board
