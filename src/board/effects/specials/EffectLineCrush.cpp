/*
 * Fires the lines of one line piece, or of two swapped together, and then destroys the pieces
 * themselves. Reset marks the pieces, and Play passes the directions to FireLine of the base,
 * which does the holding, hitting and giving back. Firing comes before destroying in both effects,
 * because the line has to be held before the piece leaves its cell.
 */
#include "board/effects/specials/EffectLineCrush.h"

#include "board/map/BoardEvents.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"

namespace board {
namespace {

constexpr int kSoundLineAndLine = 66, kVibrateLineAndLine = 25;

// An id that isn't vertical, 0 included, fires along the row.
Direction FirstWay(int lineId) { return IsVLineBlocker(lineId) ? Direction::Down : Direction::Left; }

}  // namespace

// --- EffectLineCrush ---

void EffectLineCrush::Reset(Tiled* orign, std::function<void()> callback, EffectData& data, EffectArgs args) {
  EffectLineBase::Reset(orign, std::move(callback), data, std::move(args));
  Blocker* piece = m_orign->CanMoveBlocker;
  MarkPiece(piece);
  // Without a piece in the cell the id has to come with the arguments. It is kept here so that
  // Play doesn't depend on the piece.
  m_spType = piece ? piece->Id() : m_args.id;
}

void EffectLineCrush::Play() {
  Level().Stage().PlayLimitSound(kSoundLine);
  CollectCombination();
  FireLine(*m_orign, FirstWay(m_spType));
  if (m_args.other && m_args.other->CanMoveBlocker) m_args.other->CanMoveBlocker->Marked = false;
  Level().Map().DestroyBlocker(m_orign->CanMoveBlocker, true);
  core::EventDispatcher::Notify(event::OneStepHasDone);
}

// --- EffectLineAndLine ---

void EffectLineAndLine::Reset(Tiled* orign, std::function<void()> callback, EffectData& data,
                              EffectArgs args) {
  EffectLineBase::Reset(orign, std::move(callback), data, std::move(args));
  // Both cells must exist, as they are used without a check; their pieces are looked up again in
  // Play.
  for (Tiled* tiled : {m_orign, m_args.other}) MarkPiece(tiled->CanMoveBlocker);
}

void EffectLineAndLine::OnStart() {
  InitTableData(8);
  core::EventDispatcher::Notify(event::OneStepHasDone);
  Level().Stage().Vibrate(kVibrateLineAndLine);
}

void EffectLineAndLine::Play() {
  Level().Stage().PlayOneShot(kSoundLineAndLine);
  if (Level().SuperCardBuff.SuperRocket) {
    FireLine(*m_orign, Direction::LeftDown);
    FireLine(*m_orign, Direction::RightDown);
  }
  const Blocker* piece = m_orign->CanMoveBlocker;
  // The id has to be read before the pieces are destroyed below. A vertical piece gives Down and
  // then Left, any other Left and then Down, so both lines are fired either way.
  const Direction first = FirstWay(piece ? piece->Id() : int(BlockerID::horizontal));
  FireLine(*m_orign, first);
  FireLine(*m_orign, first == Direction::Left ? Direction::Down : Direction::Left);
  for (Tiled* tiled : {m_orign, m_args.other}) Level().Map().DestroyBlocker(tiled->CanMoveBlocker, true);
}

void EffectLineAndLine::Finish() {
  CollectCombination(m_args.other);
  EffectLineBase::Finish();
}

}  // namespace board
