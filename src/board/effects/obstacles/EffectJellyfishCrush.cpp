/*
 * Sends its lines to the cells in m_args.tileds in random order, notes the hits as each line
 * arrives and breaks them together at the end. Play gives every cell its own delay, OnArrived
 * counts m_totalCount down, and the last arrival starts the short wait before Finish. m_matchItems
 * holds the hits of one cell at a time; m_allMatchItems keeps them all for Finish.
 */
#include "board/effects/obstacles/EffectJellyfishCrush.h"

#include "board/cells/Tiled.h"
#include "board/effects/specials/SameColorEvents.h"
#include "board/map/LevelContext.h"

namespace board {
namespace {

constexpr float kBetweenLines = 0.1f, kLine = 1 / 7.0f, kAfterLast = 0.1f;  // seconds
constexpr int kVibrateSelect = 36, kVibrateDestroy = 37;
constexpr const char* TARGET_EFFECT = "Jellyfish_LineTargetEffect";

}  // namespace

void EffectJellyfishCrush::Reset(Tiled* orign, std::function<void()> callback, EffectData& data,
                                 EffectArgs args) {
  EffectBase::Reset(orign, std::move(callback), data, std::move(args));
  MarkPiece(m_orign->CanMoveBlocker);
  m_totalCount = 0;
  m_allMatchItems.clear();
  m_marked.clear();
}

void EffectJellyfishCrush::OnRecovery() {
  EffectBase::OnRecovery();
  m_marks.clear();
}

// The last to be drawn goes first.
void EffectJellyfishCrush::Play() {
  std::vector<Tiled*>& tileds = m_args.tileds;
  m_totalCount = int(tileds.size());
  while (!tileds.empty()) {
    // The draw is used as an iterator to erase, so it must stay below the size.
    auto chosen = tileds.begin() + Level().RandomRange(0, int(tileds.size()));
    Tiled* tiled = *chosen;
    tileds.erase(chosen);
    tiled->SetMarked(true);
    m_marked.push_back(tiled);
    // The size is read after the erase. Of three cells, the first drawn arrives after 0.34 s, the
    // second after 0.24 s and the last after 0.14 s.
    After(kBetweenLines * float(tileds.size()) + kLine, [this, tiled] { OnArrived(*tiled); });
  }
}

void EffectJellyfishCrush::OnArrived(Tiled& tiled) {
  Level().Stage().Vibrate(kVibrateSelect);
  core::EventDispatcher::Notify(event::OnSameColorCreateLineEffect, {m_orign, &tiled, "SameColorLine"});
  m_marks.emplace_back().Show(TARGET_EFFECT, tiled.LocalPosition());
  m_matchItems.clear();
  const bool isHit = CheckValidBlockers(&tiled, m_matchItems, {}).IsAddedBlocker;
  // A piece that lies under something else does not shake.
  if (isHit && tiled.CanMoveBlocker && !tiled.TopBlocker() && !tiled.TopTopBlocker()) {
    tiled.CanMoveBlocker->PlaySameColorCrushShakeAnim(false);
  }
  m_allMatchItems.insert(m_allMatchItems.end(), m_matchItems.begin(), m_matchItems.end());
  if (--m_totalCount < 1) WaitTime = kAfterLast;
}

void EffectJellyfishCrush::Finish() {
  m_marks.clear();
  core::EventDispatcher::Notify(event::OnSameColorEffectFinish, m_orign->Guid());
  // Early hits have waited for the later lines, and may have been destroyed or have lost their
  // cell since.
  std::erase_if(m_allMatchItems, [](const BlockerRef& blocker) {
    return !blocker || blocker->IsDestroy() || !blocker->SelfTiled;
  });
  DestroyHits(m_allMatchItems, m_effType);
  Level().Stage().Vibrate(kVibrateDestroy);
  // The marks go before the check for falling, so that it finds the cell free of them.
  for (Tiled* tiled : m_marked) {
    tiled->SetMarked(false);
    tiled->SetSquareTarget(false);
    tiled->CheckTriggerFall(true);
  }
  End();
}

}  // namespace board
