/*
 * Keeps the colours of a level and draws from them. RandomID draws by weight, while FilterRandomID
 * and NoMatchColor draw evenly and try again until the colour fits the cell. m_colors and
 * m_weights run in parallel: index i in one belongs to index i in the other, so they must change
 * together. Init has to come before any draw, as the draws index into m_colors. The random numbers
 * all come from the level.
 */
#include "board/falling/DropColors.h"

#include <algorithm>

#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "config/level/LevelScriptableData.h"

namespace board {
namespace {

constexpr int kBaseColors[] = {BlockerID::baseredid, BlockerID::basegreenid, BlockerID::baseblueid,
                               BlockerID::baseyellowid, BlockerID::basepurpleid};
constexpr int kWeight = 100;
constexpr size_t kMostForbidden = 3;
constexpr int kMostDraws = 50;  // for one piece

// How much more of a colour drops in while obstacles need it.
int CollectOffset(int color, float probability) {
  // A colour that isn't counted, or of which no more are needed, gets no offset.
  const auto& needed = Level().CollectColorCount;
  auto at = needed.find(color);
  return at == needed.end() || at->second < 1 ? 0
                                              : Level().Steering().GetCollectColorDropProOffset(probability);
}

// The cell can be any of the four corners of a 2 x 2 square, and the other three cells must all
// match. Up, Left and LeftUp, for example, make a square with it at the lower right; a missing
// neighbour counts as no match.
bool MakesSquare(const Tiled& tiled, int color) {
  auto same = [&](Direction d) {
    const Tiled* near = tiled.Neighbor(d);
    return near && near->GetIsMatchAround(color);
  };
  using D = Direction;
  return (same(D::Up) && ((same(D::Left) && same(D::LeftUp)) || (same(D::Right) && same(D::RightUp)))) ||
         (same(D::Down) && ((same(D::Left) && same(D::LeftDown)) || (same(D::Right) && same(D::RightDown))));
}

}  // namespace

void DropColors::Init(const config::LevelScriptableData& data) {
  *this = {};
  m_colors = data.ColorLimitList;
  std::sort(m_colors.begin(), m_colors.end());
  // An explicit list of colours goes before the number. Without one, a colorLimit of 3 takes the
  // first three base colours, and one of 0 or 9 is brought to 1 or 5.
  if (m_colors.empty()) {
    int count = std::clamp(data.colorLimit, 1, int(std::size(kBaseColors)));
    m_colors.assign(kBaseColors, kBaseColors + count);
  }
  m_weights.assign(m_colors.size(), kWeight);
  m_randomBaseBlockId = m_colors[size_t(Level().RandomRange(0, int(m_colors.size())))];

  // Starts with the level's own colours and is filled up with base colours it lacks. With three
  // colours and a JuiceColorLimit of 4, one more is added; a limit below the level's count removes
  // none.
  m_juiceColors = m_colors;
  for (int color : kBaseColors) {
    if (int(m_juiceColors.size()) < data.JuiceColorLimit && !IsContainCurrentColor(color))
      m_juiceColors.push_back(color);
  }
  const auto first = std::find(m_juiceColors.begin(), m_juiceColors.end(), data.JuiceFirstColor);
  // A first colour that isn't on the list falls back to index 0.
  m_juiceFirstColorIndex = first == m_juiceColors.end() ? 0 : int(first - m_juiceColors.begin());
}

void DropColors::AllowAll() {
  m_colors.assign(std::begin(kBaseColors), std::end(kBaseColors));
  // Keeps the weights as long as the colours; colours that are new get the common weight.
  m_weights.resize(m_colors.size(), kWeight);
}

bool DropColors::IsContainCurrentColor(int color) const {
  return std::find(m_colors.begin(), m_colors.end(), color) != m_colors.end();
}

// A weight of 0 leaves a colour out, unless all are: then any may come.
int DropColors::PickByWeight(const std::vector<int>& weights) {
  int total = 0;
  for (int weight : weights) total += weight;
  if (total < 1) return m_colors[size_t(Level().RandomRange(0, int(m_colors.size())))];
  int left = Level().RandomRange(0, total);
  for (size_t i = 0; i < weights.size(); ++i) {
    // Without this, a draw of 0 would match a weight of 0 and return a colour that is meant to be
    // left out.
    if (weights[i] < 1) continue;
    if (left <= weights[i]) return m_colors[i];
    left -= weights[i];
  }
  return m_colors.front();
}

int DropColors::RandomID(int withoutId, float probability) {
  std::vector<int> weights = m_weights;
  // The only colour of a level can't be left out, and an id that isn't among the colours has no
  // effect.
  const bool isOneOut = withoutId != 0 && m_colors.size() > 1 && IsContainCurrentColor(withoutId);
  for (size_t i = 0; i < weights.size(); ++i) {
    // With five colours and an offset of 50 for one of them, that one weighs 150 of 550. The floor
    // of 0 keeps a negative offset from spoiling the total.
    weights[i] = isOneOut && m_colors[i] == withoutId
                     ? 0
                     : std::max(0, weights[i] + CollectOffset(m_colors[i], probability));
  }
  return PickByWeight(weights);
}

// Only forbidden colours that the level has count towards the three, in the order of m_colors.
// With four of five forbidden, the fourth can still come. With all of three forbidden, the total
// is 0 and PickByWeight takes any.
int DropColors::RandomID(const std::vector<int>& forbidden) {
  std::vector<int> weights = m_weights;
  size_t out = 0;
  for (size_t i = 0; i < weights.size() && m_colors.size() > 1 && out < kMostForbidden; ++i) {
    if (std::find(forbidden.begin(), forbidden.end(), m_colors[i]) == forbidden.end()) continue;
    weights[i] = 0;
    ++out;
  }
  return PickByWeight(weights);
}

// Draws until a colour will do. A board of few colours may have none; then the last one drawn has to.
template <class Fits>
int DropColors::Draw(Fits fits) const {
  int color = 0;
  for (int draws = 0; draws < kMostDraws; ++draws) {
    color = m_colors[size_t(Level().RandomRange(0, int(m_colors.size())))];
    if (fits(color)) break;
  }
  return color;
}

int DropColors::FilterRandomID(int row, int col) {
  // Found once for the cell, so that the repeated draws only need to look a colour up.
  std::vector<int> lined;
  for (int color : m_colors) {
    const BlockScriptableData* data = GetBlockData(color);
    if (data && data->HasAction(FirstActionType::Match) &&
        Level().Map().GetMatchNumAround(row, col, color, true) > 1) {
      lined.push_back(color);
    }
  }
  return Draw([&](int color) {
    // If every colour would make a line, the first draw is accepted instead of using up all the
    // tries.
    return lined.size() == m_colors.size() || std::find(lined.begin(), lined.end(), color) == lined.end();
  });
}

int DropColors::NoMatchColor(const Tiled& tiled) {
  // A colour that the log has for this cell is taken as it is, with no draw and no check.
  if (auto recorded = Level().Log().OriginBlockerId(tiled.Guid())) return *recorded;
  int color = FilterRandomID(tiled.Row(), tiled.Col());
  // Counts from 1 because the first draw is already made. After 50 the last colour stays, even if
  // it makes a square.
  for (int draws = 1; draws < kMostDraws && MakesSquare(tiled, color); ++draws) {
    color = FilterRandomID(tiled.Row(), tiled.Col());
  }
  return color;
}

void DropColors::AddForbidDropColor(int color) {
  bool isBase = std::find(std::begin(kBaseColors), std::end(kBaseColors), color) != std::end(kBaseColors);
  // Ids that aren't base colours, and any beyond the third, are dropped silently.
  if (!isBase || m_forbidden.size() >= kMostForbidden) return;
  if (std::find(m_forbidden.begin(), m_forbidden.end(), color) == m_forbidden.end())
    m_forbidden.push_back(color);
}

void DropColors::SetSameColorProbability(std::vector<float> probabilities) {
  m_sameColorProbability = std::move(probabilities);
  // What dropped under the old probabilities no longer counts.
  m_lastDropped.clear();
}

float DropColors::GetDropSameColorProbability(int dropCount) const {
  if (m_sameColorProbability.empty() || m_colors.empty()) return 0;
  // Counts past the end use the last value and negative ones the first: with three values, a
  // dropCount of 7 reads index 2.
  size_t at = std::min(size_t(std::max(dropCount, 0)), m_sameColorProbability.size() - 1);
  // The value is shared among the colours: 0.8 with four colours gives 0.2. A result of 0.99 or
  // more becomes 0.5, so that no colour is certain to repeat.
  float each = m_sameColorProbability[at] / float(m_colors.size());
  return each >= 0.99f ? 0.5f : each;
}

void DropColors::SetDropSameColorInfo(int entryGuid, int color) {
  if (CheckIsDropSameColor()) m_lastDropped[entryGuid] = color;
}

int DropColors::DropSameColorInfo(int entryGuid) const {
  auto at = m_lastDropped.find(entryGuid);
  return at == m_lastDropped.end() ? 0 : at->second;
}

void DropColors::ResetDropSameColorInfo(int entryGuid) { m_lastDropped.erase(entryGuid); }

}  // namespace board
