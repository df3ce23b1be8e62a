// The level is nearly done and the player hesitates: a line shows what is still to be collected. Once a
// board.
#include <algorithm>

#include "board/blockers/core/KindTraits.h"
#include "board/falling/JuiceFlow.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/HintLineEffectDrawer.h"
#include "config/GameSettings.h"
#include "config/level/LevelScriptableData.h"
#include "config/level/StoryLevels.h"
#include "config/level/TargetData.h"
#include "core/utils/Random.h"

namespace board {
namespace {

// Kinds with this trait are passed over among the ordinary targets in ShowTargetsRemind and serve
// as the fallback.
bool IsCollectionType(int id) { return HasTrait(id, KindTrait::RemindedLast); }

// A missing middle or bottom layer is no obstacle, but one that isn't remindable rules the cell
// out, as does anything at the very top.
bool CanPointAt(const Tiled& tiled) {
  const Blocker* middle = tiled.MiddleBlocker();
  const Blocker* bottom = tiled.BottomBlocker();
  return !tiled.TopTopBlocker() && (!middle || middle->IsRemindable()) && (!bottom || bottom->IsRemindable());
}

std::vector<Tiled*> CollectingObstacles(const TiledMap& map) {
  std::vector<Tiled*> found;
  for (const auto& tiled : map.TiledArray()) {
    const Blocker* candidates[] = {tiled->CanMoveBlocker, tiled->TopBlocker(), tiled->MiddleBlocker(),
                                   tiled->BottomBlocker()};
    const bool isOne = std::any_of(std::begin(candidates), std::end(candidates), [](const Blocker* blocker) {
      return blocker && IsCollectionType(blocker->Id());
    });
    if (isOne && CanPointAt(*tiled)) found.push_back(tiled.get());
  }
  // More than two give an empty list, not the first two; IsTargetsRemind takes that as nothing to
  // point at.
  if (found.size() > 2) found.clear();
  return found;
}

// What was hit, and by what, belongs to the move: the next one begins as if the level had just been opened.
void ForgetMove(TiledMap& map) {
  Juice() = {};
  Level().SamecolorSquareChaseData.Reset();
  for (const auto& tiled : map.TiledArray()) {
    tiled->BeTriggerTiled = nullptr;
    tiled->SquareEffectTiledBlkGUID = -1;
    tiled->IsChanged = false;
  }
  for (Blocker* blocker : map.AllBlockers()) {
    blocker->SetTriggerEffect(false);
    blocker->ForgetTriggerEffect(0);
    blocker->SetMatchEffectType(EffectType::None);
    blocker->MatchGuid = 0;
  }
}

}  // namespace

// Cells that several others could feed let them take turns anew: a level that was left goes on as the same
// game.
void TiledMap::OnOperationElement() {
  for (const auto& tiled : m_tiledArray) tiled->m_straight = tiled->m_slant = {};
  // The player has acted, so the idle count stops and a line still showing is hidden.
  ResetTargetRemind();
  TellBlockers(&Blocker::OnMoveBegins);
}

void TiledMap::OneStepHasStabled() {
  // Marks of the last move are wiped before the blockers hear that the board has settled, so what
  // OnBoardSettled sets is not erased again.
  ForgetMove(*this);
  TellBlockers(&Blocker::OnBoardSettled);
  // IsTargetsRemind comes last because it changes state: it sets the fallback flag and may switch
  // reminders off for this board.
  if (!m_isPlayTargetsRemind || !TargetsRemind.isOn || !IsTargetsRemind()) return;
  if (Level().Features().IsGuiding()) return;  // one thing at a time
  // Zero starts the idle count in CheckTargetsRemind; a negative value means that it isn't
  // running.
  m_noOperateCountDown = 0;
}

bool TiledMap::IsTargetsRemind() {
  m_isFallbackRemind = false;
  if (config::IsStoryLevelNumber(Level().OpenLevel) ||
      Level().LevelType() == config::MainLevelType::CoinLevel || !Level().TargetDataList)
    return false;
  int remaining = 0;
  for (const config::TargetData& target : *Level().TargetDataList) {
    // Kinds marked NotReminded don't count. With 2 and 3 of the others left, a maxRemaining of 5
    // allows the line and 4 does not.
    if (!HasTrait(target.lvldata->type, KindTrait::NotReminded)) remaining += target.needCollect;
  }
  if (remaining > 0) return remaining <= TargetsRemind.maxRemaining;
  m_isFallbackRemind = !CollectingObstacles(*this).empty();
  // With nothing left to count and no obstacle to point at, the flag goes off for good here. Too
  // many remaining leaves it on, to be asked again when the board next settles.
  m_isPlayTargetsRemind = m_isFallbackRemind;
  return m_isFallbackRemind;
}

// Runs two clocks that are off below 0: one for how long the player has been idle, one for how
// long the line has been shown. Despite its name, m_noOperateCountDown counts up.
void TiledMap::CheckTargetsRemind(float seconds) {
  if (m_noOperateCountDown >= 0) {
    if (m_noOperateCountDown >= TargetsRemind.idle) {
      m_noOperateCountDown = -1;
      // Cleared before the booster check, so the one reminder is used up even if a booster hint
      // takes its place.
      m_isPlayTargetsRemind = false;
      if (Level().Features().IsBoosterHinted()) return;  // which points at them as well
      m_remindEffectTime = 0;
      ShowTargetsRemind();
    } else {
      m_noOperateCountDown += seconds;
    }
  }
  if (m_remindEffectTime >= 0) {
    m_remindEffectTime += seconds;
    if (m_remindEffectTime >= config::GameSettings::Get().remindEffectTime) ResetTargetRemind();
  }
}

void TiledMap::ShowTargetsRemind() {
  std::vector<Tiled*> shown;
  // One cell may hold several targets, yet it must be on the line once.
  auto show = [&](Tiled* tiled) {
    if (std::find(shown.begin(), shown.end(), tiled) == shown.end()) shown.push_back(tiled);
  };
  // The list is dereferenced unchecked; IsTargetsRemind starts the count only when it exists.
  for (const config::TargetData& target : *Level().TargetDataList) {
    const int id = target.lvldata->type;
    if (target.needCollect < 1 || HasTrait(id, KindTrait::NotReminded) || IsCollectionType(id) ||
        id == BlockerID::macaronBox)
      continue;
    std::vector<Tiled*> candidates;
    for (auto& tiled : m_tiledArray) {
      if (CanPointAt(*tiled) && tiled->FindBlockerByTargetDataId(id)) candidates.push_back(tiled.get());
    }
    // Drops random cells until no more are left than are needed: of 5 cells with 3 to collect, two
    // go.
    while (int(candidates.size()) > target.needCollect) {
      candidates.erase(candidates.begin() + core::Utils::RandomRange(0, int(candidates.size())));
    }
    for (Tiled* tiled : candidates) show(tiled);
  }
  if (shown.empty()) shown = CollectingObstacles(*this);
  m_remindHintLine->Show(shown);
}

// Can be called at any time: the idle count stops in every case, but the line is hidden only if
// its clock was running.
void TiledMap::ResetTargetRemind() {
  m_noOperateCountDown = -1;
  if (m_remindEffectTime < 0) return;
  m_remindEffectTime = -1;
  m_remindHintLine->Hide();
}

}  // namespace board
