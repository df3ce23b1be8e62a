/*
 * Holds the common course of small blasts and what some of them add to it. Hits are gathered in
 * m_matchItems at the start, Play waits for PlayWaitTime, and the shared Finish breaks them and
 * reports success. The derived effects choose their cells and release what they have reserved or
 * marked around that Finish.
 */
#include "board/effects/obstacles/EffectSmallBlasts.h"

#include "board/blockers/core/BlockerManager.h"
#include "board/effects/EffectTable.h"
#include "board/falling/JuiceFlow.h"
#include "board/map/BoardEvents.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"

namespace board {
namespace {

constexpr int kSoundEnergyBall = 41, kVibrateCrush = 12;

}  // namespace

// --- EffectSmallBlast ---

void EffectSmallBlast::HitAll(const std::vector<Tiled*>& tileds) {
  for (Tiled* tiled : tileds) {
    // Null cells and the origin itself may be in the list; the origin has its own check below,
    // with another rule.
    if (tiled && tiled != m_orign) CheckValidBlockers(tiled, m_matchItems, {});
  }
  CheckValidBlockers(m_orign, m_matchItems, {.skipOriginOnlyBottom = true});
  if (m_orign->CanMoveBlocker) CheckBottomMatch(*m_orign->CanMoveBlocker, m_matchItems);
  // Juice is poured onto the hits only if some is among them and the blast does not carry it
  // already.
  if (m_carriesJuice || !JuiceFlow::IsAmong(StillThere(m_matchItems))) return;
  for (const Blocker* hit : StillThere(m_matchItems)) Juice().Pour(*m_orign, *hit);
}

void EffectSmallBlast::Play() {
  BlockerManager::Instance().AddDestroyBorders();
  m_matchSuccess = true;
  WaitTime = PlayWaitTime();
}

void EffectSmallBlast::Finish() {
  m_data->isSucced = true;
  Level().Stage().Vibrate(kVibrateCrush);
  AgainTryMatch();
  DestroyHits(m_matchItems, m_effType);
  End();
}

// --- EffectEnergyBallCrush ---

void EffectEnergyBallCrush::Reset(Tiled* orign, std::function<void()> callback, EffectData& data,
                                  EffectArgs args) {
  EffectSmallBlast::Reset(orign, std::move(callback), data, std::move(args));
  MarkPiece(m_orign->CanMoveBlocker);
}

void EffectEnergyBallCrush::OnStart() {
  // Has to come before PlayWaitTime, which reads the table row and falls back to 0 without one.
  InitTableData(23);
  for (int row = -1; row <= 1; ++row) {
    for (int col = -1; col <= 1; ++col) {
      CheckValidBlockers(Level().Map().GetTiled(m_orign->Row() + row, m_orign->Col() + col), m_matchItems,
                         {});
    }
  }
}

float EffectEnergyBallCrush::PlayWaitTime() const { return m_row ? m_row->PlayWaitTime : 0; }

void EffectEnergyBallCrush::Play() {
  Level().Stage().PlayLimitSound(kSoundEnergyBall);
  EffectSmallBlast::Play();
  core::EventDispatcher::Notify(event::OneStepHasDone);
}

void EffectEnergyBallCrush::Finish() {
  // Told before the shared Finish, which destroys them.
  for (Blocker* blocker : StillThere(m_matchItems)) blocker->OnAreaCrushTrigger();
  EffectSmallBlast::Finish();
  ReleaseMarkBlocks();
}

// --- EffectMortarCrush ---

// The mortar has reserved the cell where the shell lands.
void EffectMortarCrush::Finish() {
  // The reservation is lifted before the hits break.
  m_orign->SetSquareTarget(false);
  EffectSmallBlast::Finish();
}

// --- EffectJackCrush ---

void EffectJackCrush::OnStart() {
  // Kept until Finish, which frees the same cells; a list left from an earlier run must not be
  // added to.
  m_matchTiledList.clear();
  // The origin is the upper left of a square of two by two. At the right edge of the board, only
  // the cell below it is left to join.
  for (Direction way : {Direction::Right, Direction::RightDown, Direction::Down}) {
    Tiled* tiled = m_orign->Neighbor(way);
    if (tiled && tiled->IsValidTiled()) m_matchTiledList.push_back(tiled);
  }
  HitAll(m_matchTiledList);
}

// The bee had reserved all four.
void EffectJackCrush::Finish() {
  m_orign->SetSquareTarget(false);
  for (Tiled* tiled : m_matchTiledList) tiled->SetSquareTarget(false);
  EffectSmallBlast::Finish();
}

}  // namespace board
