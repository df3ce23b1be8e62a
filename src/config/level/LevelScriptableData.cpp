/*
 * Holds the board that follows a level by value and answers small lookups in the level's lists.
 * Copying or comparing a level goes through NextLevel into the next board and so on down the
 * chain, as each board owns the one after it.
 */
#include "config/level/LevelScriptableData.h"

#include "engine/base/Format.h"

namespace config {

NextLevel::NextLevel(const NextLevel& other)
    : m_level(other ? std::make_unique<LevelScriptableData>(*other) : nullptr) {}

// The parameter is a NextLevel of its own before the old level is let go, so a level can even be
// replaced by one that lies within it.
NextLevel& NextLevel::operator=(NextLevel other) noexcept {
  m_level = std::move(other.m_level);
  return *this;
}

// Stands here because unique_ptr needs the complete LevelScriptableData to delete it, and the
// header has only declared its name at that point.
NextLevel::~NextLevel() = default;

LevelScriptableData& NextLevel::Make() {
  m_level = std::make_unique<LevelScriptableData>();
  return *m_level;
}

bool NextLevel::operator==(const NextLevel& other) const {
  if (!*this || !other) return !*this && !other;
  return LevelScriptableData::IsEquals(**this, *other);
}

void LevelScriptableData::TakeOverRules(const LevelScriptableData& first) {
  limit = first.limit;
  LevelType = first.LevelType;
  difficulty = first.difficulty;
  colorLimit = first.colorLimit;
  ColorLimitList = first.ColorLimitList;
  randomSeed = first.randomSeed;
  stars = first.stars;
}

const LevelDropData* LevelScriptableData::GetDropData(int id) const {
  for (const auto& drop : dropDataList) {
    if (drop.id == id) return &drop;
  }
  return nullptr;
}

const LevelDropColorData* LevelScriptableData::GetDropColorData(int id) const {
  for (const auto& drop : DropColorDataList) {
    if (drop.id == id) return &drop;
  }
  return nullptr;
}

const std::vector<int>* LevelScriptableData::GetCantAsBlockerTargetList(int type) const {
  auto at = CantAsBlockerTargetDic.find(type);
  return at == CantAsBlockerTargetDic.end() ? nullptr : &at->second;
}

void LevelScriptableData::SetColorWeight(int index, int weight) {
  // The gap up to a new index is filled with weight 0.
  if (size_t(index) >= ColorWeight.size()) ColorWeight.resize(size_t(index) + 1);
  ColorWeight[size_t(index)] = weight;
}

std::string LevelScriptableData::TargetListToString() const {
  std::string text;
  for (const auto& target : targetList) {
    text += engine::Format("{}({},{})", text.empty() ? "" : "|", target.type, target.count);
  }
  return text;
}

}  // namespace config
