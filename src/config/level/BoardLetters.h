#pragma once
// The letters in which boards are drawn, in level sources and in tests. An obstacle gets one, and a name for all of its
// stages, by lines in BoardLetters.cpp; any other block is drawn by its id: {275}.
#include <string>
#include <string_view>

namespace config {

struct BoardLetter {
  char letter;            // 0: none
  int id;                 // of the block
  std::string_view name;  // as targets and drops call it
  int target;             // what a target of this name counts: the last stage
};

const BoardLetter* FindBlockByLetter(char letter);  // null when there is none, as the others
const BoardLetter* FindBlockById(int id);
const BoardLetter* FindBlockByName(std::string_view name);
std::string DrawBlock(int id);  // its letter, or {id}

}  // namespace config
