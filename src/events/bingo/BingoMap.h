#pragma once
// Which windows of a house are lit, and in which order. Three of its lines shine in the end, exactly: this is decided
// when the house is dealt.
//
//   std::vector<int> left = LayOutBingo(5, {.tiled = 13, .decoys = 1});   // the windows, row by row from 0 on
//   const int tile = TakeNextTile(left);                                  // those where lines cross come first
//   lit[tile] = 1;
//   const std::vector<int> line = FindNewLine(lit, tile);                 // empty, when it completes none
#include <vector>

#include "events/bingo/BingoTables.h"

namespace events {

constexpr int kLinesOfBingoMap = 3;  // that shine in the end, each with a door
constexpr int kSmallestBingoMap = 4, kLargestBingoMap = 6;

using BingoLine = std::vector<int>;
std::vector<BingoLine> LinesOfBingo(int side);  // row, column, next row...; then the two diagonals

// The windows to light: those on no line, then line by line, so that one where lines cross is there more than once.
// What no three lines can cover comes as near to it as they can.
std::vector<int> LayOutBingo(int side, BingoTiledCount count);
bool CanLayOutBingo(int side, BingoTiledCount count);  // exactly

int TakeNextTile(std::vector<int>& left);  // -1 when there is none
BingoLine FindNewLine(const std::vector<int>& map, int tile);

}  // namespace events
