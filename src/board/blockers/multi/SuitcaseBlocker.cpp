/*
 * Runs a collector with several lids, where m_currentLayerIndex picks the entry of the level
 * record that gives the colour and count now wanted. OnCreated limits that index and sets the
 * colour. When a lid is full, OnFull either opens the case or lets NextLid move the index on and
 * start collecting again. Colour, count and picture all derive from the index, so it has to change
 * first.
 */
#include "board/blockers/multi/SuitcaseBlocker.h"

#include <algorithm>

#include "board/blockers/core/AnchorRecord.h"
#include "board/blockers/core/BlockerMemory.h"
#include "board/flights/CollectData.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/BlockerMono.h"
#include "board/view/TiledMapMono.h"
#include "config/level/LevelScriptableData.h"

namespace board {
namespace {

constexpr int kSoundSuitcaseCollects = 797, kSoundThrown = 798, kSoundSuitcaseOpens = 799;
constexpr int kVibrateThrown = 55, kVibrateOpens = 150;
constexpr float kThrown = 0.917f, kSuitcaseUnlocks = 1.3f, kSuitcaseOpens = 1.03f;  // seconds
constexpr float kGlowsEvery = 4;
constexpr float kPieceSpeed = 16, kLeastPieceTime = 0.58f, kMostPieceTime = 0.75f;  // of a piece on its way
constexpr float kRim = 0.3f;      // units, on both sides together
constexpr int kLidIcons = 31366;  // and its colour

const config::SuitcaseTiledBlockData* SuitcaseRecord(const Tiled* anchor) {
  return FindRecord(Level().CurrentLevelScriptableData->SuitcaseTiledBlockDataList, anchor);
}

}  // namespace

void SuitcaseBlocker::Reborn(int id, int parent) {
  CoveringCollector::Reborn(id, parent);
  // Back to a single red lid, which is what remains if the level has no record for this anchor.
  m_currentLayerIndex = 0;
  m_totalLayerCount = 1;
  m_color = BlockerID::baseredid;
}

void SuitcaseBlocker::OnCreated(const config::LevelBlockData* saved) {
  if (const auto* record = SuitcaseRecord(SelfTiled)) {
    m_area = {record->Row, record->Col};
    // The number of lids cannot exceed the entries listed: 5 lids with 3 entries become 3. The
    // index is limited to 0 to 2 in that case, not reset, so an index set earlier survives.
    m_totalLayerCount = std::clamp(record->LayerCount, 1, int(record->CollectDataList.size()));
    m_currentLayerIndex = std::clamp(m_currentLayerIndex, 0, m_totalLayerCount - 1);
    m_color = record->CollectDataList[size_t(m_currentLayerIndex)].ColorId;
  }
  CoveringCollector::OnCreated(saved);
}

void SuitcaseBlocker::Remember(BlockerMemory& memory) {
  CoveringCollector::Remember(memory);
  memory("CurrentLayerIndex", m_currentLayerIndex);
}

int SuitcaseBlocker::CountInLevel() const {
  const auto* record = SuitcaseRecord(SelfTiled);
  // The count belongs to the current lid, so the result changes as the index moves.
  return record ? record->CollectDataList[size_t(m_currentLayerIndex)].Num : 0;
}

std::map<int, int> SuitcaseBlocker::MissingByColor() const {
  std::map<int, int> missing = CoveringCollector::MissingByColor();
  const auto* record = SuitcaseRecord(SelfTiled);
  // Later lids are untouched and add their full count to what the base class reports; equal
  // colours are summed. Two red missing now, with lids of 3 red and 4 blue to come, make 5 red and
  // 4 blue.
  for (int lid = m_currentLayerIndex + 1; record && lid < m_totalLayerCount; ++lid)
    missing[record->CollectDataList[size_t(lid)].ColorId] += record->CollectDataList[size_t(lid)].Num;
  return missing;
}

// The next lid looks out under this one.
void SuitcaseBlocker::OnShown() {
  CoveringCollector::OnShown();
  const engine::Vec2 size{float(m_area.cols) * Tiled::WIDTH, float(m_area.rows) * Tiled::HEIGHT};
  const auto* record = SuitcaseRecord(SelfTiled);
  const bool hasNext = record && m_currentLayerIndex + 1 < m_totalLayerCount;
  // With another lid below, this one is drawn 0.3 smaller, 0.15 on each side, so that the
  // full-sized next one shows around it.
  const float rim = hasNext ? kRim : 0;
  Mono()->SetPartIcon("Lid", kLidIcons + Color());
  Mono()->StretchPart("Lid", {size.x - rim, size.y - rim});
  Glow();
  Mono()->ShowPart("Next", hasNext);
  // Past this point the record exists and has an entry after the current one, which the next lines
  // read.
  if (!hasNext) return;
  Mono()->SetPartIcon("Next", kLidIcons + record->CollectDataList[size_t(m_currentLayerIndex) + 1].ColorId);
  Mono()->StretchPart("Next", size);
}

// In the colour that it wants.
void SuitcaseBlocker::Glow() {
  if (TiledMapMono* board = Level().Map().Mono())
    board->ShowEffect("SuitcaseIdle" + std::to_string(Color()), LocalPosition());
  // It starts its own timer again, so it repeats every 4 s until OnFull stops it.
  m_glowTimer.Start(kGlowsEvery, [this] { Glow(); });
}

void SuitcaseBlocker::SetFlight(CollectData& flight) const {
  const float way = engine::Distance(flight.StartPos, flight.EndPos);
  // The time follows the distance within limits: 10.4 units take 0.65 s, anything under 9.28 takes
  // 0.58 s and anything over 12 takes 0.75 s.
  flight.CBTime = std::clamp(way / kPieceSpeed, kLeastPieceTime, kMostPieceTime);
  flight.CurveType = CollectCurveType::enSuitcaseCollect;
  flight.MaxScale = 1.6f;
}

void SuitcaseBlocker::OnCollected(int missing) {
  CoveringCollector::OnCollected(missing);
  PlayCommonAnimation("ele_anim_Suitcase_hit");
  Level().Stage().PlayLimitSound(kSoundSuitcaseCollects);
}

void SuitcaseBlocker::OnFull() {
  // With three lids, indexes 0 and 1 lead to NextLid and index 2 leads to Open.
  const bool isLast = m_currentLayerIndex + 1 >= m_totalLayerCount;
  Level().Stage().Vibrate(isLast ? kVibrateOpens : kVibrateThrown);
  Level().Stage().PlayLimitSound(isLast ? kSoundSuitcaseOpens : kSoundThrown);
  // The full lid must not go on glowing in its colour while it is thrown off.
  m_glowTimer.Stop();
  PlayCommonAnimation(isLast ? "ele_anim_Suitcase_opens" : "ele_anim_Suitcase_lid_thrown");
  PlayCrushParticle(false);
  if (isLast) {
    Later(kSuitcaseUnlocks, [this] { Open(kSuitcaseOpens); });
  } else {
    Later(kThrown, [this] { NextLid(); });
  }
}

void SuitcaseBlocker::NextLid() {
  // The order matters: CountInLevel and the colour both read the new index, and ShowAnew comes
  // last so that it finds everything up to date. OnFull calls this only while a further lid
  // exists.
  ++m_currentLayerIndex;
  if (const auto* record = SuitcaseRecord(SelfTiled))
    m_color = record->CollectDataList[size_t(m_currentLayerIndex)].ColorId;
  PlayCommonAnimation("ele_anim_Suitcase_reset");
  CollectAgain(CountInLevel());
  ShowAnew();
}

}  // namespace board
