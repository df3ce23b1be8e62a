/*
 * Estimates how much of the level's target an effect will collect, before it runs. PredictEffect
 * builds a Prediction for one effect at one cell; Score picks the shape by the effect type, the
 * shape methods enter hits per cell in m_hits, and Sum has HitScore value the cells that were hit.
 * Squares goes its own way and adds up the best single cells. Hits pile up in the object, so one
 * Prediction serves one Score call.
 */
#include "level/difficulty/EffectPrediction.h"

#include <algorithm>
#include <functional>

#include "board/blockers/core/BlockerKinds.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/progress/HitScore.h"
#include "board/progress/LevelTargetCountHelper.h"

namespace level {
namespace {

using namespace board;
constexpr int kSquaresOfMortar = 36, kMostHits = 999;

class Prediction {
 public:
  // Cells are addressed by guid, so guids must run from 0 to below TiledCount().
  Prediction(TiledMap& map, const Tiled& dest, EffectType type)
      : m_map(map), m_dest(dest), m_type(type), m_hits(size_t(map.TiledCount())) {}

  float Score(Direction way, int width) {
    using enum EffectType;
    switch (m_type) {
      case AreaAndArea:
        // A 7 by 7 block without its four corners, the only cells in it where the sum reaches 6.
        return Hit([](int rows, int cols) { return rows < 4 && cols < 4 && rows + cols < 6; });
      case BoostTNT:
        return Hit([](int rows, int cols) { return rows < 3 && cols < 3; });
      case AreaLine:
        return Hit([](int rows, int cols) { return rows < 2 || cols < 2; });
      case BoostCrossLine:
        return Hit([](int rows, int cols) { return rows == 0 || cols == 0; });
      case SameColor:
      case TntMonster:
      case FlamethrowerExplore:
        return Hit([](int, int) { return true; });
      case SuperSameColor:
        return Hit([](int, int) { return true; }, 2);
      case SameColorLine:
      case SuperSameColorLine:
        return Lines();
      case SameColorArea:
      case SameColorAreaOnceBomb:
        return Areas(1);
      case SuperSameColorArea:
      case SuperSameColorAreaOnceBomb:
        return Areas(2);
      case SameColorSquare:
      case SuperSameColorSquare:
        return Squares(int(Origins().size()), 1);
      case MortarCrush:
        return Squares(kSquaresOfMortar, 0.5f);
      case VacuumCrush:
        return Sweep(way, width, 1);
      case SpringGuardCrush:
        return Sweep(way, 1, 1);
      case BoxingGlove:
        return Sweep(way, 1, kMostHits);
      default:
        return 0;
    }
  }

 private:
  // By how far a cell is from the middle.
  float Hit(const std::function<bool(int rows, int cols)>& isHit, int hits = 1) {
    for (const auto& tiled : m_map.TiledArray()) {
      if (isHit(std::abs(tiled->Row() - m_dest.Row()), std::abs(tiled->Col() - m_dest.Col())))
        Add(*tiled, hits);
    }
    return Sum();
  }

  float Sweep(Direction way, int width, int hits) {
    for (const auto& tiled : m_map.TiledArray()) {
      const int rows = tiled->Row() - m_dest.Row(), cols = tiled->Col() - m_dest.Col();
      const bool isVertical = way == Direction::Up || way == Direction::Down;
      // Going Up from row 5, column 3 with width 2, this takes columns 3 and 4 from row 5 towards
      // row 0. The width grows only to higher columns or rows, and Direction::None hits nothing.
      const int aside = isVertical ? cols : rows, ahead = isVertical ? rows : cols;
      const bool isForward = way == Direction::Down || way == Direction::Right;
      if (way != Direction::None && aside >= 0 && aside < width && (isForward ? ahead >= 0 : ahead <= 0))
        Add(*tiled, hits);
    }
    return Sum();
  }

  // The pieces that become special ones.
  std::vector<const Tiled*> Origins() const {
    std::vector<const Tiled*> origins{&m_dest};
    std::vector<int> colors;
    // Rests on the order of EffectType: what comes from SuperSameColorLine on counts as super,
    // except SameColorAreaOnceBomb. A super effect takes two colours, a plain one takes one.
    const bool isSuper =
        m_type >= EffectType::SuperSameColorLine && m_type != EffectType::SameColorAreaOnceBomb;
    for (int i = 0; i < 1 + isSuper; ++i) {
      colors.push_back(m_map.GetMostBaseID(colors));
      for (const Tiled* tiled : m_map.GetTiledsByBaseID(colors.back(), false)) origins.push_back(tiled);
    }
    return origins;
  }

  // A cover over the piece takes what it would have set off.
  bool IsCovered(const Tiled& tiled) const {
    const Blocker* first = tiled.MatchBlocker();
    return first && (IsLock(first->Id()) || first->IsSticky());
  }

  float Lines() {
    for (const Tiled* origin : Origins()) {
      if (IsCovered(*origin)) {
        Add(*origin, 1);
        continue;
      }
      // The direction is drawn at even odds for each uncovered piece. Lines add up: a cell where
      // two of them cross gets 2 hits.
      const bool isColumn = Level().RandomRange(0.0f, 1.0f) < 0.5f;
      for (const auto& tiled : m_map.TiledArray()) {
        if (isColumn ? tiled->Col() == origin->Col() : tiled->Row() == origin->Row()) Add(*tiled, 1);
      }
    }
    return Sum();
  }

  float Areas(int hits) {
    for (const Tiled* origin : Origins()) {
      for (const auto& tiled : m_map.TiledArray()) {
        const int rows = std::abs(tiled->Row() - origin->Row()),
                  cols = std::abs(tiled->Col() - origin->Col());
        const bool isHit = IsCovered(*origin) ? rows + cols == 0 : rows < 3 && cols < 3 && rows + cols < 4;
        // Set, not added: where areas overlap, a cell still has just these hits. A covered origin
        // reaches only its own cell; others reach 5 by 5 without the corners.
        if (isHit) m_hits[size_t(tiled->Guid())] = hits;
      }
    }
    return Sum();
  }

  // Planes find the cells that are worth most; for the others there is something, too.
  float Squares(int count, float others) {
    if (Level().SuperCardBuff.SuperPropeller) count *= 2;
    HitScore score(m_map);
    std::vector<float> scores;
    for (const auto& tiled : m_map.TiledArray()) {
      const float value = score.Of(*tiled, 1, SpreadsJuice(), EffectType::None);
      if (value > 0) scores.push_back(value);
    }
    std::sort(scores.rbegin(), scores.rend());
    float sum = 0;
    // With a count of 5, scores of 3 and 2, and 1 for the others, the sum is 3 + 2 + 1 + 1 + 1 =
    // 8.
    for (size_t i = 0; i < size_t(count); ++i) sum += i < scores.size() ? scores[i] : others;
    return sum;
  }

  void Add(const Tiled& tiled, int hits) { m_hits[size_t(tiled.Guid())] += hits; }

  bool SpreadsJuice() const {
    const Blocker* floor = m_dest.BottomBlocker();
    return m_type == EffectType::BoostCrossLine || m_type == EffectType::BoostTNT ||
           (floor && IsGrapeJuice(floor->Id()));
  }

  float Sum() const {
    HitScore score(m_map);
    float sum = 0;
    for (size_t guid = 0; guid < m_hits.size(); ++guid) {
      if (m_hits[guid] > 0)
        sum += score.Of(*m_map.GetTiledByGUID(int(guid)), m_hits[guid], SpreadsJuice(), m_type);
    }
    return sum;
  }

  TiledMap& m_map;
  const Tiled& m_dest;
  const EffectType m_type;
  std::vector<int> m_hits;  // by the guids of the cells
};

}  // namespace

float PredictEffect(const LevelDifficultyConfig& strategy, const Tiled& dest, EffectType type, Direction way,
                    int width) {
  TiledMap& map = Level().Map();
  const float total = TargetCount().TotalTargetCount();
  // The test of the total also guards the division below. A score of 12 out of 60 gives 0.2.
  if (!strategy.SpecialBlockComposeEffectSwitch || total <= 0) return 0;
  return Prediction(map, dest, type).Score(way, width) / total;
}

}  // namespace level
