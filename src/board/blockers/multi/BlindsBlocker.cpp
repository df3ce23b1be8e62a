/*
 * Counts a hit at once and shows it later. DestroyCom lowers the number of closed lines and queues
 * a roll; RollUpLine then picks the parts of the line whose turn it is and shortens the sheet, and
 * EndLine frees their cells and, after the last queued roll, either rests or ends the blind.
 * m_totalUsefulCompTime is therefore ahead of what is seen while rolls are queued.
 */
#include "board/blockers/multi/BlindsBlocker.h"

#include "board/blockers/core/AnchorRecord.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/BlockerMono.h"
#include "board/view/TiledMapMono.h"
#include "config/level/LevelScriptableData.h"

namespace board {
namespace {

constexpr float BLINDS_ONE_COMP_OPEN_TIME = 0.3f;  // seconds for one line
constexpr int kSoundRolls = 287, kSoundBlindsGone = 240;

bool IsUpright(Direction way) { return way == Direction::Up || way == Direction::Down; }

}  // namespace

void BlindsBlocker::OnCreated(const config::LevelBlockData* saved) {
  const auto* record = FindRecord(Level().CurrentLevelScriptableData->BlindsBlockDataList, SelfTiled);
  m_area = record ? Area{record->Row, record->Col} : Area{};
  m_direction = record ? Direction(record->Direction + 1) : Direction::Up;
  // A saved blind keeps its CurHP, which may be less than its lines. Area, direction and count are
  // set before the base class goes on, since GetArea and GenerateMultiTiledComBlocker read them.
  if (!saved) CurHP = Lines();
  m_totalUsefulCompTime = CurHP;
  MultiTiledBlocker::OnCreated(saved);
  ShowAnew();
}

int BlindsBlocker::Lines() const { return IsUpright(m_direction) ? m_area.rows : m_area.cols; }

int BlindsBlocker::HitsUntilFree(const Tiled& tiled) const {
  return std::max(0, m_totalUsefulCompTime - LineOf(tiled));
}

int BlindsBlocker::LineOf(const Tiled& tiled) const {
  const int line = IsUpright(m_direction) ? tiled.Row() - SelfTiled->Row() : tiled.Col() - SelfTiled->Col();
  return m_direction == Direction::Up || m_direction == Direction::Left ? line : Lines() - 1 - line;
}

void BlindsBlocker::GenerateMultiTiledComBlocker(Tiled& tiled) {
  if (LineOf(tiled) < m_totalUsefulCompTime) AddCom<DynamicRemoveComBlocker>(tiled);
}

Blocker* BlindsBlocker::DestroyCom(MultiTiledComBlocker& part) {
  SetMarkMatch(false);  // the same move may hit it again
  if (part.IsForbibCom || m_totalUsefulCompTime < 1) return &part;
  CurHP = --m_totalUsefulCompTime;
  if (m_hits.Left() == 0) Level().Stage().PlayLimitSound(kSoundRolls);
  m_hits.Add([this] { return RollUpLine(); }, [this] { EndLine(); });
  return &part;
}

float BlindsBlocker::RollUpLine() {
  // Hits that still queue have lowered the count already, so they are added back. With 4 lines and
  // two quick hits the count is 2: while Left is 2 the line is 3, while it is 1 the line is 2.
  // That index is also the number of lines that stay closed, which ShowLength takes.
  const int line = m_totalUsefulCompTime + m_hits.Left() - 1;
  m_rolling.clear();
  for (MultiTiledComBlocker* part : SelfComList()) {
    if (LineOf(*part->SelfTiled) == line) m_rolling.push_back(part);
  }
  for (MultiTiledComBlocker* part : m_rolling)
    part->CheckBlockSquareStateChange(SquareBlockStateChangeType::Destroy);
  ShowCells(m_rolling);
  ShowLength(line, BLINDS_ONE_COMP_OPEN_TIME);
  return BLINDS_ONE_COMP_OPEN_TIME;
}

void BlindsBlocker::EndLine() {
  FreeCells(m_rolling);
  if (m_hits.Left() > 0) return;
  if (m_totalUsefulCompTime > 0) return PlayCommonAnimation("ele_anim_blinds");
  // Needs the view and the anchor, so it comes before End.
  PlayTheCrushParticle();
  Level().Stage().PlayLimitSound(kSoundBlindsGone);
  End();
}

// --- looks ---

// Drawn with its roll on top, then turned.
void BlindsBlocker::OnShown() {
  constexpr float kAngles[] = {0, 180, 0, 90, -90};
  Mono()->ChangeSortLayerOrder(1200);
  Mono()->GetNode().SetLocalAngle(kAngles[int(m_direction)]);
  Mono()->MovePart("Art", {0, float(Lines()) * Tiled::HEIGHT / 2});
  Mono()->MovePart("Roll", {0, -0.1f});
  ShowLength(CurHP, 0);
}

void BlindsBlocker::ShowLength(int lines, float seconds) {
  if (!Mono()) return;
  constexpr float kRest = 0.2f;  // what shows under the roll at last
  const float width = float(IsUpright(m_direction) ? m_area.cols : m_area.rows) * Tiled::WIDTH;
  const float length = std::max(kRest, float(lines) * Tiled::HEIGHT);
  // The sheet's middle sits at half its length, so the edge at the roll stays put while the other
  // one climbs.
  Mono()->MovePart("Sheet", {0, -length / 2}, seconds);
  Mono()->StretchPart("Sheet", {width, length}, seconds);
  Mono()->MovePart("Ring", {0, 0.1f - length}, seconds);
  Mono()->StretchPart("Roll", {width + 0.06f, Tiled::HEIGHT});
}

void BlindsBlocker::PlayTheCrushParticle() {
  TiledMap& map = Level().Map();
  if (!Mono()) return;
  map.Mono()->ShowEffect("BlindsDestoy", Mono()->PartPosition("Roll") - map.Position());
  for (const auto& tiled : map.TiledArray()) {
    const int row = tiled->Row() - SelfTiled->Row(), col = tiled->Col() - SelfTiled->Col();
    const bool isUnder = row >= 0 && row < m_area.rows && col >= 0 && col < m_area.cols;
    if (isUnder && LineOf(*tiled) == 0) map.Mono()->ShowEffect("BlindsDestoy01", tiled->LocalPosition());
  }
}

}  // namespace board
