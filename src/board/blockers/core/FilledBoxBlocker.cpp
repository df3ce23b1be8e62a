/*
 * Turns an index into the name of a template node, and shows, hides or locates the thing by that
 * name. Without a picture the show calls do nothing.
 */
#include "board/blockers/core/FilledBoxBlocker.h"

#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/BlockerMono.h"
#include "board/view/TiledMapMono.h"

namespace board {

std::string FilledBoxBlocker::ThingName(int index) { return "Thing" + std::to_string(index); }

void FilledBoxBlocker::ShowThings(int first, int count) {
  // Sets every node, so nothing lingers from before: first 2 and count 3 leave Thing2, Thing3 and
  // Thing4.
  for (int i = 0; i < kMostThings; ++i) ShowThing(i, i >= first && i < first + count);
}

void FilledBoxBlocker::ShowThing(int index, bool isThere) {
  if (Mono()) Mono()->ShowPart(ThingName(index), isThere);
}

void FilledBoxBlocker::TakeOut(int index, std::string_view effect) {
  // The place is read while the thing still shows, then made relative to the board.
  if (TiledMapMono* board = Level().Map().Mono())
    board->ShowEffect(effect, ThingPosition(index) - Level().Map().Position());
  ShowThing(index, false);
}

engine::Vec3 FilledBoxBlocker::ThingPosition(int index) const {
  return Mono() ? Mono()->PartPosition(ThingName(index)) : Position();
}

void FilledBoxBlocker::ShowEffect(std::string_view effect) const {
  if (TiledMapMono* board = Level().Map().Mono()) board->ShowEffect(effect, LocalPosition());
}

}  // namespace board
