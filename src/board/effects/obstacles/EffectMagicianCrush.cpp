/*
 * Turns a fixed fan of cells to the way the magician looks and breaks it in three strokes. Play
 * collects the hits of all strokes beforehand, one list for each in m_sweeps, and Sweep then
 * breaks one list after the other on a timer. m_sweep moves on after each pause, and the effect
 * may finish once it has passed the last list.
 */
#include "board/effects/obstacles/EffectMagicianCrush.h"

#include "board/blockers/core/BlockerManager.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"

namespace board {
namespace {

constexpr float DELAY_DESTROY_INTERVAL = 0.35f;  // seconds
constexpr int kSoundAttack = 138;

// The fan of one who looks up, by the stroke that takes it: so far ahead, and so far to his right.
struct FanCell {
  int ahead, right;
  size_t sweep;
};
constexpr FanCell kFan[] = {{2, -2, 0}, {2, -1, 0}, {1, -1, 0}, {1, 0, 1},
                            {2, 0, 1},  {1, 1, 2},  {2, 1, 2},  {2, 2, 2}};

// Quarter turns to the right from looking up; -1: he has no way yet.
int TurnsOf(int magicianId) { return magicianId - BlockerID::magician_b_id; }

}  // namespace

void EffectMagicianCrush::Reset(Tiled* orign, std::function<void()> callback, EffectData& data,
                                EffectArgs args) {
  EffectBase::Reset(orign, std::move(callback), data, std::move(args));
  // An id given by the caller wins; 0 means that it is read from the piece in the cell.
  if (const Blocker* magician = m_orign->CanMoveBlocker; magician && m_args.id == 0)
    m_args.id = magician->Id();
  MarkPiece(m_orign->CanMoveBlocker);
  for (auto& sweep : m_sweeps) sweep.clear();
  m_sweep = 0;
}

void EffectMagicianCrush::OnRecovery() {
  EffectBase::OnRecovery();
  m_destroyTimer.Stop();
}

void EffectMagicianCrush::Play() {
  Level().Stage().PlayLimitSound(kSoundAttack);
  const int turns = TurnsOf(m_args.id);
  for (const FanCell& cell : kFan) {
    // Without a way no cell is hit, but the three empty strokes still take their time.
    if (turns < 0) break;
    int row = -cell.ahead, col = cell.right;
    for (int i = 0; i < turns; ++i) {
      // One quarter turn to the right: the cell straight ahead, row -1 and column 0, becomes row 0
      // and column 1.
      const int turned = col;
      col = -row;
      row = turned;
    }
    Tiled* tiled = Level().Map().GetTiled(m_orign->Row() + row, m_orign->Col() + col);
    if (!tiled || !tiled->IsValidTiled()) continue;
    BlockerRefs& hits = m_sweeps[cell.sweep];
    CheckValidBlockers(tiled, hits, {});
  }
  for (const auto& sweep : m_sweeps) m_matchItems.insert(m_matchItems.end(), sweep.begin(), sweep.end());
  BlockerManager::Instance().AddDestroyBorders();
  Sweep();
}

void EffectMagicianCrush::Sweep() {
  DestroyHits(m_sweeps[m_sweep], m_effType);
  // Strokes fall at 0, 0.35 and 0.7 s; the pause after the last one ends the effect at 1.05 s.
  m_destroyTimer.Start(DELAY_DESTROY_INTERVAL, [this] {
    if (++m_sweep < m_sweeps.size()) Sweep();
  });
}

}  // namespace board
