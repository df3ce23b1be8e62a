#pragma once
// A box over several cells, and what is in it leaves piece by piece: cookies, cakes, dolls, balls. Its
// template has a node for each of them: Thing0, Thing1, ... All of this only shows; a kind counts by itself.
#include "board/blockers/core/MultiTiledBlocker.h"

namespace board {

class FilledBoxBlocker : public MultiTiledBlocker {
 protected:
  explicit FilledBoxBlocker(int id) : MultiTiledBlocker(id) {}
  void ShowThings(int first, int count);  // these are in the box, the others aren't
  void ShowThing(int index, bool isThere);
  void TakeOut(int index, std::string_view effect);  // it bursts, or jumps out, where it stood
  engine::Vec3 ThingPosition(int index) const;       // in the world; the box's own while unseen
  void ShowEffect(std::string_view effect) const;    // over the whole box
  static std::string ThingName(int index);
  static constexpr int kMostThings = 12;
};

}  // namespace board
