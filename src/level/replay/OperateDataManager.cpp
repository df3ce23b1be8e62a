/*
 * Compares the player's moves with a recorded course and, while they agree, hands out its pieces,
 * cells and colours in the recorded order; it can also record such a course. The state is in
 * Following, one for the level. AddSwap or AddDoubleClick begins a move, and the questions about
 * drops and targets that follow go through Step, which makes the comparison. An empty answer
 * leaves the choice to the caller. Each move also goes to ReplayWriter for the report.
 */
#include "level/replay/OperateDataManager.h"

#include <tuple>

#include "board/map/TiledMap.h"
#include "engine/base/Guard.h"
#include "engine/base/JsonFields.h"
#include "engine/content/Content.h"
#include "level/guides/NewbieGuideManager.h"
#include "level/LevelManager.h"
#include "level/replay/ReplayWriter.h"

namespace level {
namespace {

struct SeedFile {
  std::vector<RecordedCourse> datas;
  FIELDS(datas)
};

// Of the level in play, and how far the player has followed it.
struct Following {
  RecordedCourse course;
  bool hasSeedData = false;
  bool isReadDataOrder = true;  // the player has made the same moves so far
  int curUseStep;
  OperateStepData current;
  std::map<int, size_t> entryIndex;  // by entry: how much of its list has dropped in
  size_t nextTarget = 0;             // of the cells that this move chooses
  int targetBlockColorIndex = 0;
  std::optional<RecordedCourse> recorded;

  Following() : curUseStep(LevelManager::Instance().CurUseStep()) {
    const std::string name = "levels/seed_" + LevelManager::Instance().CurrentLevelScriptable().LevelFileName;
    const auto bytes = engine::Content::Find(name);
    if (!bytes) return;
    // hasSeedData is set after the parsing, so a file that fails there does not count as a course.
    // Of several courses the first is taken.
    engine::Guarded(name, [&] {
      SeedFile file;
      engine::FromJson(engine::Json::Parse(*bytes), file);
      hasSeedData = !file.datas.empty();
      if (hasSeedData) course = std::move(file.datas.front());
    });
    // -1 tells the report that there is a course but no step of it has been repeated yet.
    if (hasSeedData) SetEffective(-1);
  }

  // Later levels are left to chance.
  bool IsUsed() const {
    constexpr int SEED_SPECIAL_LEVEL = 10;
    const int level = LevelManager::Instance().OpenLevel;
    return hasSeedData && (level <= SEED_SPECIAL_LEVEL || NewbieGuideManager::GetIsGuideLevel(level));
  }

  // The step that the player has just repeated; null once one was another.
  const OperateStepData* Step() {
    // Steps count from 1: at curUseStep 3 the move is compared with m_TotalStep[2]. Before the
    // first move, past the end of the course or once the targets are met there is no answer.
    if (!IsUsed() || !isReadDataOrder || curUseStep < 1 || curUseStep > int(course.m_TotalStep.size()) ||
        LevelManager::Instance().IsTargetCompleted) {
      return nullptr;
    }
    const OperateStepData& step = course.m_TotalStep[size_t(curUseStep - 1)];
    // One different move ends the following for the rest of the level, for nothing sets this back
    // to true.
    isReadDataOrder = step.IsSameMove(current);
    if (isReadDataOrder) SetEffective(curUseStep);
    return isReadDataOrder ? &step : nullptr;
  }

  static void SetEffective(int step) { ReplayWriter::Instance().SetSeedEffectiveStep(step); }

  // The cursors for drops and cells start anew with each move; targetBlockColorIndex does not,
  // because the colours form one list for the whole level. The recording takes its copy before
  // move is given away.
  void Begin(OperateStepData move) {
    ++curUseStep;
    if (recorded) recorded->m_TotalStep.push_back(move);
    current = std::move(move);
    entryIndex.clear();
    nextTarget = 0;
  }
};

Following& Follow() { return LevelManager::Instance().OfLevel<Following>(); }
ReplayWriter& Writer() { return ReplayWriter::Instance(); }

bool IsPlain(const board::Tiled& tiled) {
  return tiled.CanMoveBlocker && tiled.CanMoveBlocker->GetBlockType() == board::BlockType::BaseBlock;
}

}  // namespace

bool OperateDataManager::HasSeedData() { return Follow().IsUsed(); }

// With ids {3, -1, 5}, guid 0 gives 3 and guid 2 gives 5, while guids 1 and 3 give nothing.
std::optional<int> OperateDataManager::OriginBlockerId(int guid) {
  const Following& follow = Follow();
  const std::vector<int>& ids = follow.course.m_allBlockerId;
  if (!follow.IsUsed() || guid < 0 || size_t(guid) >= ids.size() || ids[size_t(guid)] < 1) return {};
  return ids[size_t(guid)];
}

std::optional<int> OperateDataManager::DroppedBlockerId(int guid) {
  Following& follow = Follow();
  const OperateStepData* step = follow.Step();
  if (!step) return {};
  const auto list = step->m_StepColData.find(std::to_string(guid));
  if (list == step->m_StepColData.end()) {
    // The course knows no drops at this entry, so the board has gone another way and the following
    // ends. A list that has merely run out, below, ends nothing.
    follow.isReadDataOrder = false;
    return {};
  }
  size_t& next = follow.entryIndex[guid];
  if (next >= list->second.size()) return {};
  return list->second[next++];
}

std::optional<int> OperateDataManager::TargetTiled() {
  Following& follow = Follow();
  const OperateStepData* step = follow.Step();
  if (!step || follow.nextTarget >= step->m_TargetTiledGuid.size()) return {};
  return step->m_TargetTiledGuid[follow.nextTarget++];
}

// ---------------------------------------------------------------- recorded

void OperateDataManager::StartRecording() {
  RecordedCourse& course = Follow().recorded.emplace();
  for (const auto& tiled : LevelManager::Instance().Map().TiledArray()) {
    const size_t guid = size_t(tiled->Guid());
    // Grown with -1, so a guid without a cell or a piece reads as none. Guid 80 makes the list 81
    // long.
    if (guid >= course.m_allBlockerId.size()) course.m_allBlockerId.resize(guid + 1, -1);
    if (tiled->CanMoveBlocker) course.m_allBlockerId[guid] = tiled->CanMoveBlocker->Color();
  }
}
// Points into the level's state and lasts no longer than that recording: StartRecording replaces
// it.
const RecordedCourse* OperateDataManager::Recorded() {
  const auto& recorded = Follow().recorded;
  return recorded ? &*recorded : nullptr;
}

// What happens before the first move is no part of it.
static OperateStepData* LastStep() {
  auto& recorded = Follow().recorded;
  return recorded && !recorded->m_TotalStep.empty() ? &recorded->m_TotalStep.back() : nullptr;
}
void OperateDataManager::AddDropped(int guid, int id) {
  if (OperateStepData* step = LastStep()) step->m_StepColData[std::to_string(guid)].push_back(id);
}
void OperateDataManager::AddTargetTiled(int guid) {
  if (OperateStepData* step = LastStep()) step->m_TargetTiledGuid.push_back(guid);
}
void OperateDataManager::AddTargetBlockColor(int color) {
  if (LastStep()) Follow().recorded->TargetBlockColor.push_back(color);
}

// ---------------------------------------------------------------- sugars

std::optional<int> OperateDataManager::TargetBlockColor() {
  Following& follow = Follow();
  const std::vector<int>& colors = follow.course.TargetBlockColor;
  // The index runs on across moves, yet a colour is given out just while the current move matches.
  if (!follow.Step() || size_t(follow.targetBlockColorIndex) >= colors.size()) return {};
  return colors[size_t(follow.targetBlockColorIndex++)];
}
int OperateDataManager::TargetBlockColorListIndex() { return Follow().targetBlockColorIndex; }
void OperateDataManager::SetTargetBlockColorListIndex(int index) { Follow().targetBlockColorIndex = index; }

// ---------------------------------------------------------------- moves

// Two plain pieces may be swapped from either side.
void OperateDataManager::AddSwap(const board::Tiled& from, const board::Tiled& to) {
  const board::Tiled *first = &from, *second = &to;
  // Ordered by row, then column: a swap of plain pieces from (4, 5) to (4, 4) is kept as (4, 4) to
  // (4, 5), and so matches either way. Other pairs keep their direction, and the writer below gets
  // the player's own.
  if (IsPlain(from) && IsPlain(to) && std::tuple(to.Row(), to.Col()) < std::tuple(from.Row(), from.Col())) {
    std::swap(first, second);
  }
  Follow().Begin({first->Row(), first->Col(), second->Row(), second->Col(), {}, {}});
  Writer().AddOperation(from, &to);
}

void OperateDataManager::AddDoubleClick(const board::Tiled& cell) {
  Follow().Begin({cell.Row(), cell.Col(), -1, -1, {}, {}});
  Writer().AddOperation(cell, nullptr);
}

// The next move takes this step number again, and the recording loses the step with all that was
// added to it.
void OperateDataManager::TakeBackSwap() {
  --Follow().curUseStep;
  if (LastStep()) Follow().recorded->m_TotalStep.pop_back();
}
void OperateDataManager::AddMoves(int count) { Writer().AddMoves(count); }
void OperateDataManager::AddHint(bool hasFewMoves) { Writer().SetFindMatchState(hasFewMoves); }

}  // namespace level
