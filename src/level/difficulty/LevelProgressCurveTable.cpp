/*
 * Turns each level's record of usual progress into one curve for each wanted number of moves,
 * packs the curves as differences of whole numbers, and unpacks them again for lookup. On the way
 * out AimFor picks the length of game whose pace is kept, and AimCurve fits that pace to the
 * wanted moves. Encode and Load are two ends of one format, so a change to one needs the other.
 */
#include "level/difficulty/LevelProgressCurveTable.h"

#include <algorithm>
#include <cmath>

#include "config/BinaryHelper.h"
#include "storage/FieldWire.h"

namespace level {
namespace {

// Shares are kept in ten-thousandths. The file does not carry this number, so files must be packed
// anew when it changes.
constexpr int kScale = 10000;

struct SourceRow {
  int level = 0, moves = 0;
  std::vector<float> progress;
  std::vector<int> aims, scores;  // the latter are packed with the level itself
  FIELDS(level, moves, progress, aims, scores)

  // Between those that were tried it lies between them, beyond them as far off as there.
  int AimFor(int wanted) const {
    if (aims.size() != std::size(kAimedOffsets)) return wanted;
    const float offset = float(wanted - moves);
    const auto tried = [](size_t i) { return float(kAimedOffsets[i]); };
    // How far the aim lies from the wish at each tried offset. With 25 moves and aims 18, 27, 31
    // that is -2, 2 and 3.
    const auto more = [&](size_t i) { return float(aims[i] - moves) - tried(i); };
    size_t at = 0;
    while (at + 2 < aims.size() && offset > tried(at + 1)) ++at;
    // In that example 24 moves are offset -1, so 0.8 of the way from -2 to 2: 1.2, rounded to 1,
    // and the aim is 25.
    const float share = std::clamp((offset - tried(at)) / (tried(at + 1) - tried(at)), 0.0f, 1.0f);
    return std::max(1, wanted + int(std::lround(std::lerp(more(at), more(at + 1), share))));
  }
};

// In the file: each value as what it adds to the one before.
struct LevelProgressCurveTableData {
  int LevelId = 0, ExpectedStep = 0;
  std::vector<int> EncodedCompleteness;
  FIELDS(LevelId, ExpectedStep, EncodedCompleteness)
};
struct LevelProgressCurveTableProtoData {
  int LevelCount = 0;
  std::vector<LevelProgressCurveTableData> Datas;
  FIELDS(LevelCount, Datas)
};

// Differences are taken between values already rounded, so rounding errors do not add up: 0.04,
// 0.09, 0.13 become 400, 500, 400.
std::vector<int> EncodeCompleteness(const std::vector<float>& values) {
  std::vector<int> encoded;
  int before = 0;
  for (float value : values) {
    const int now = int(std::clamp(value, 0.0f, 1.0f) * kScale + 0.5f);
    encoded.push_back(now - std::exchange(before, now));
  }
  return encoded;
}

std::vector<float> DecodeCompleteness(const std::vector<int>& encoded) {
  std::vector<float> values;
  int sum = 0;
  for (int more : encoded) values.push_back(float(std::clamp(sum += more, 0, kScale)) / kScale);
  return values;
}

}  // namespace

// The curve is taken to start at 0 before its first value. {0.5, 1} over four moves gives 0.25,
// 0.5, 0.75, 1; an empty curve stays empty.
std::vector<float> StretchCurve(const std::vector<float>& curve, int moves) {
  std::vector<float> stretched;
  for (int move = 1; move <= moves && !curve.empty(); ++move) {
    const float at = float(move) * float(curve.size()) / float(moves);  // values of the old one that are over
    const size_t whole = std::min(size_t(at), curve.size());
    const float before = whole > 0 ? curve[whole - 1] : 0, next = curve[std::min(whole, curve.size() - 1)];
    stretched.push_back(before + (next - before) * (at - float(whole)));
  }
  return stretched;
}

std::vector<float> AimCurve(const std::vector<float>& progress, int moves, int aim) {
  std::vector<float> curve = StretchCurve(progress, std::max(1, aim));
  curve.resize(size_t(moves), 1.0f);
  // An aim beyond the moves cuts the curve off below 1, yet the last move must still finish the
  // level.
  if (!curve.empty()) curve.back() = 1;
  return curve;
}

std::string LevelProgressCurveTable::Encode(const engine::Json& source) {
  std::vector<SourceRow> levels;
  engine::FromJson(source, levels);
  LevelProgressCurveTableProtoData file;
  file.LevelCount = int(levels.size());
  for (SourceRow& row : levels) {
    for (float& percent : row.progress) percent /= 100;
    for (int moves = std::max(1, row.moves - FEWER_MOVES); moves <= row.moves + MORE_MOVES; ++moves)
      file.Datas.push_back(
          {row.level, moves, EncodeCompleteness(AimCurve(row.progress, moves, row.AimFor(moves)))});
  }
  return storage::ToWire(file);
}

void LevelProgressCurveTable::Load(std::string_view bytes) {
  LevelProgressCurveTableProtoData file;
  try {
    storage::ReadWire(bytes, file);
  } catch (const storage::WireError& e) {
    // The old table is cleared only after a full read, so bytes that fail here leave it as it was.
    throw config::DataError(e.what());
  }
  m_levels.clear();
  for (const LevelProgressCurveTableData& row : file.Datas) {
    // A level with nothing but empty rows gets no entry, so Lookup gives null for it. Of two rows
    // for the same moves the first stays.
    if (!row.EncodedCompleteness.empty())
      m_levels[row.LevelId].emplace(row.ExpectedStep, DecodeCompleteness(row.EncodedCompleteness));
  }
}

const LevelProgressCurveTable::LevelStepCompletnessDatas* LevelProgressCurveTable::Lookup(int levelId) const {
  const auto level = m_levels.find(levelId);
  return level == m_levels.end() ? nullptr : &level->second;
}

}  // namespace level
