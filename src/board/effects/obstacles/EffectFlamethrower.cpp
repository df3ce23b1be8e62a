/*
 * Picks the cells worth burning, marks their blockers as hit in one go and lets the flames catch
 * up before anything breaks. Play shows the thrower and waits, Blast fills m_matchItems and starts
 * one delayed flame per cell, and FinalizeDamageTargets breaks what is left when the last flame
 * has burnt. All three waits run on delays, and m_isOut keeps the effect from finishing before
 * them. BeginBlast in Reset is matched by EndBlast in Finish.
 */
#include "board/effects/obstacles/EffectFlamethrower.h"

#include <algorithm>
#include <cstdlib>

#include "board/blockers/core/BlockerManager.h"
#include "board/blockers/core/KindTraits.h"
#include "board/blockers/core/MultiTiledBlocker.h"
#include "board/blockers/core/water/DuckWaterBlocker.h"
#include "board/cells/Contains.h"
#include "board/effects/EffectTable.h"
#include "board/map/BoardEvents.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/progress/ProgressSteering.h"
#include "config/level/LevelRecords.h"
#include "config/level/TargetData.h"

namespace board {
namespace {

constexpr float kRing = 0.06f, kFlame = 0.25f, kAfterFlames = 0.5f;  // seconds
constexpr int kSoundFlame = 719, kVibrateBurn = 144, kVibrateBlast = 31;

bool IsCollector(Blocker& first) {
  // Asks the whole obstacle, since the blocker in a cell may be just one part of it.
  const auto* whole = dynamic_cast<const MultiTiledBlocker*>(&first.Entity());
  return whole && whole->CollectsPieces();
}

// Of pieces that the level or an obstacle on the board still collects.
std::vector<int> NeededColors() {
  // A colour may be listed twice, by a target and by a collector; it is only looked up, so that
  // does no harm.
  std::vector<int> colors;
  for (const config::TargetData& target : *Level().TargetDataList) {
    if (IsBaseBlock(target.lvldata->type) && target.needCollect > 0) colors.push_back(target.lvldata->type);
  }
  for (const auto& tiled : Level().Map().TiledArray()) {
    Blocker* first = tiled->IsValidTiled() ? tiled->MatchBlocker() : nullptr;
    if (first && IsCollector(*first)) colors.push_back(first->Color());
  }
  return colors;
}

// Pieces that nobody needs are left alone, unless there is something under them.
bool IsWorthIt(const Tiled& tiled, const std::vector<int>& colors) {
  // The order of the checks counts: what must not burn is ruled out before a needed colour or a
  // floor can speak for the cell.
  if (!tiled.IsValidTiled() || tiled.IsEmptyTiled() || GetWater(tiled)) return false;
  Blocker* first = tiled.MatchBlocker();
  if (!first) return true;
  const int id = first->Id();
  if (first->IsTabDestroy || HasTrait(id, KindTrait::LeavesByExit) || HasTrait(id, KindTrait::NoFlames) ||
      IsCollector(*first)) {
    return false;
  }
  // A coloured blocker that is no base piece burns whatever its colour. Base pieces and those
  // without a colour have to pass the test below.
  if (!first->IsBaseBlocker() && !first->IsNoColor()) return true;
  const Blocker* bottom = tiled.BottomBlocker();
  // A floor that is filled by juice is no reason to burn the piece on it.
  return Contains(colors, first->Color()) || (bottom && !HasTrait(bottom->Id(), KindTrait::FilledByJuice));
}

}  // namespace

void EffectFlamethrower::Reset(Tiled* orign, std::function<void()> callback, EffectData& data,
                               EffectArgs args) {
  EffectSameColorAndSameColorBase::Reset(orign, std::move(callback), data, std::move(args));
  BeginBlast();
  m_isOut = false;
}

void EffectFlamethrower::OnRecovery() {
  EffectSameColorAndSameColorBase::OnRecovery();
  m_timer.Stop();
  m_view.Recycle();
  m_flames.clear();
}

void EffectFlamethrower::OnStart() {
  InitTableData(24);
  core::EventDispatcher::Notify(event::OneStepHasDone);
  Level().Stage().Vibrate(kVibrateBurn);
}

void EffectFlamethrower::Play() {
  TellLargeEffect(*m_orign, EffectType::FlamethrowerExplore);
  m_matchSuccess = true;
  Blocker* stove = m_orign->MiddleBlocker();
  if (m_row)
    m_view.Show(m_row->PlayAniName, stove ? stove->Entity().LocalPosition() : m_orign->LocalPosition());
  // Without a table row nothing is shown and the wait is 0, but the blast still goes through the
  // timer.
  m_timer.Start(m_row ? m_row->PlayWaitTime : 0, [this] { Blast(); });
}

void EffectFlamethrower::Blast() {
  PauseFalling();
  Level().Stage().Vibrate(kVibrateBlast);
  const std::vector<int> colors = NeededColors();
  int last = 0;
  for (const auto& tiled : Level().Map().TiledArray()) {
    if (!IsWorthIt(*tiled, colors)) continue;
    // The hit is noted now, for the near and the far cells alike; the delay below concerns just
    // the flame and its sound.
    CheckValidBlockers(tiled.get(), m_matchItems, {});
    const int ring = RingOf(*tiled);
    last = std::max(last, ring);
    After(kRing * float(ring), [this, cell = tiled.get()] {
      Level().Stage().PlayLimitSound(kSoundFlame);
      m_flames.emplace_back().Show("ElectricityBlockFireEffect", cell->LocalPosition());
    });
  }
  BlockerManager::Instance().AddDestroyBorders();
  ResetBlockTriggerEffect(m_matchItems);
  // With the farthest ring at 5, its flames start after 0.3 s and everything breaks at 0.55 s. If
  // no cell was worth it, last stays 0 and the effect still ends.
  m_timer.Start(kRing * float(last) + kFlame, [this] {
    m_flames.clear();
    FinalizeDamageTargets();
    WaitTime = kAfterFlames;
    m_isOut = true;
  });
}

// It stands between two columns, at the upper edge of the cells below it.
int EffectFlamethrower::RingOf(const Tiled& tiled) const {
  // The cast cuts towards zero, so both columns beside the middle count as 0. From row 4, column
  // 4, the cells of row 5 in columns 4 and 5 are ring 0, while row 0, column 0 gives 5 rows and 4
  // columns, hence ring 5.
  const float cols = float(tiled.Col()) - (float(m_orign->Col()) + 0.5f);
  return std::max(std::abs(tiled.Row() - m_orign->Row() - 1), std::abs(int(cols)));
}

void EffectFlamethrower::FinalizeDamageTargets() {
  // Time has passed since the hits were noted, so blockers that are gone, destroyed or falling
  // drop out. Those without a colour are unmarked and triggered here instead, and leave the list
  // so that DestroyBlockers does not get them too.
  std::erase_if(m_matchItems, [](const BlockerRef& blocker) {
    if (!blocker) return true;
    if (!blocker->IsNoColor()) return blocker->IsDestroy() || blocker->Falling;
    blocker->SetMarkMatch(false);
    blocker->OnTriggerEffect();
    return true;
  });
  Level().Map().DestroyBlockers(StillThere(m_matchItems), m_effType);
}

void EffectFlamethrower::Finish() {
  EndBlast();
  m_data->isSucced = true;
  m_view.Recycle();
  End();
}

}  // namespace board
