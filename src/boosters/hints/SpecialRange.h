#pragma once
// What special pieces on the board hit when they go off, and which others they set off by it.
#include "boosters/hints/BoostTipTargetGroup.h"

namespace boosters {

Cells SpecialsOf(const board::TiledMap& map);  // those that can be moved or tapped, in the board's order

struct SpecialChain {
  Cells range, specials;
  int Planes() const;  // each finishes one thing more, wherever that lies
};
SpecialChain ChainFrom(board::Tiled& start, const Cells& specials);
void Add(Cells& cells, board::Tiled* tiled);  // once, and only one of the board
bool Contains(const Cells& cells, const board::Tiled* tiled);
// Around a cell, so far to all sides but for the corners.
void AddArea(Cells& cells, const board::Tiled& center);
void AddRow(Cells& cells, const board::Tiled& in);
void AddColumn(Cells& cells, const board::Tiled& in);

bool IsFinishedBy(const BoostTipTargets& targets, const Cells& range, int planes = 0);

}  // namespace boosters
