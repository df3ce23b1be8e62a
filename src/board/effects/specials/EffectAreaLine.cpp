/*
 * Plays the swap of an area piece with a line piece. OnStart joins the two pictures and hides the
 * pieces, Play fires up to six lines from the cross around the origin and destroys the two pieces,
 * and Finish leaves the rest to the line base. The last two overrides settle how cells and borders
 * are treated where lines run side by side.
 */
#include "board/effects/specials/EffectAreaLine.h"

#include <cstdlib>

#include "board/effects/EffectTable.h"
#include "board/effects/views/ComposeViews.h"
#include "board/map/BoardEvents.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/TiledMapMono.h"

namespace board {
namespace {

constexpr int kSoundJoin = 584, kSoundLineAndArea = 67, kVibrateCompose = 26;

}  // namespace

void EffectAreaLine::Reset(Tiled* orign, std::function<void()> callback, EffectData& data, EffectArgs args) {
  EffectLineBase::Reset(orign, std::move(callback), data, std::move(args));
  for (Tiled* tiled : {m_orign, m_args.other}) MarkPiece(tiled->CanMoveBlocker);
}

void EffectAreaLine::OnRecovery() {
  EffectLineBase::OnRecovery();
  m_composeView.Recycle();
}

void EffectAreaLine::OnStart() {
  InitTableData(7);
  core::EventDispatcher::Notify(event::OneStepHasDone);
  Level().Stage().Vibrate(kVibrateCompose);
  Level().Stage().PlayLimitSound(kSoundJoin);
  // Without a table row there is no joining picture, and the pieces are not hidden before Play
  // destroys them.
  if (!m_row) return;
  WaitTime = m_row->StartWaitTime;
  ShowComposed(m_composeView, m_row->StartAniName, *m_orign, *m_args.other, WaitTime);
  for (Tiled* tiled : {m_orign, m_args.other}) {
    if (tiled->CanMoveBlocker) tiled->CanMoveBlocker->SetActive(false);
  }
}

void EffectAreaLine::Play() {
  m_composeView.Recycle();
  if (TiledMapMono* board = Level().Map().Mono()) board->ShowEffect("LineAreaBang", m_orign->LocalPosition());
  Level().Map().PlayShake(true);
  Level().Stage().PlayLimitSound(kSoundLineAndArea);
  const int row = m_orign->Row(), col = m_orign->Col();
  // Neighbours in the origin's row fire the columns, those in its column the rows. With the origin
  // at (4, 4), columns 3 to 5 start in row 4 and rows 3 to 5 in column 4; a cell off the board
  // just drops its line.
  for (int i = -1; i <= 1; ++i) {
    if (Tiled* tiled = Level().Map().GetTiled(row, col + i)) FireLine(*tiled, Direction::Down);
  }
  for (int i = -1; i <= 1; ++i) {
    if (Tiled* tiled = Level().Map().GetTiled(row + i, col)) FireLine(*tiled, Direction::Left);
  }
  for (Tiled* tiled : {m_orign, m_args.other}) Level().Map().DestroyBlocker(tiled->CanMoveBlocker, true);
}

void EffectAreaLine::Finish() {
  CollectCombination(m_args.other);
  EffectLineBase::Finish();
}

// Between the lines everything goes; at the outer ones only what lies outside is still there to take a
// colour.
EnChangeColorState EffectAreaLine::ChangeColorStateAt(const Tiled& tiled, bool isRow) const {
  using S = EnChangeColorState;
  const int rows = tiled.Row() - m_orign->Row(), cols = tiled.Col() - m_orign->Col();
  // Columns -1 and 0 of the middle three rows give NotAll for both kinds of line. Elsewhere the
  // side decides: rows -1, cols 3 gives NotHorAndBottom for a row, and rows 3, cols 1 gives
  // NotVerAndLeft for a column.
  if (std::abs(rows) <= 1 && cols >= -1 && cols <= 0) return S::NotAll;
  if (isRow) return rows == 0 ? S::NotAll : rows < 0 ? S::NotHorAndBottom : S::NotHorAndTop;
  return cols == 0 ? S::NotAll : cols < 0 ? S::NotVerAndRight : S::NotVerAndLeft;
}

// Also those between its three rows, and between its three columns.
bool EffectAreaLine::BreaksBorder(const Tiled& tiled, bool isRow, bool isLeftBorder) const {
  // One border of a line breaks in any case, the other from the origin's line onwards: with the
  // origin in row 4, rows 4 and 5 break it and row 3 does not.
  if (isRow == isLeftBorder) return true;
  return isRow ? tiled.Row() >= m_orign->Row() : tiled.Col() >= m_orign->Col();
}

}  // namespace board
