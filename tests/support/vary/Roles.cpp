/*
 * Holds the table of what can lie on a board, sorted by the role it plays, and finds a drawn block
 * in it. FindKind does the search, while NameOf and CountKind build on it, so that all stages of a
 * kind pass for the same thing.
 */
#include "support/vary/Roles.h"

#include <algorithm>

namespace tests {

constexpr int kEndless = 99;

// The order of the roles matters: Stop takes the first for floors, and AsksForOne the first three
// for simple ones. Built once and never changed, so pointers into it stay good.
const std::vector<Role>& Roles() {
  static const std::vector<Role> roles{
      {
          // under the pieces
          {"grass", {",", ";", ":"}, "grass", 1, false, "{252} {235} {240} {241} {243}"},
          {"ice", {"{221}", "{222}"}, "221"},
          {"snow", {"{400}", "{401}"}, "400", 1, true, "{399}"},
          {"chocolate", {"{185}"}, "185", 1, true, "{186}"},
          {"cards", {"{403}", "{404}"}, "403", 1, true, "{402}"},
      },
      {
          // around the pieces
          {"chains", {"#"}, "lock", 1, false},
          {"bubbles", {"{40}"}, "40", 1, true, "{41}"},
          {"jelly", {"o", "O"}, "jelly", 1, false},
          {"roof tiles", {"{265}"}, "265"},
      },
      {
          // in a piece's place; hits from beside open them
          {"cookies", {"1", "2", "3", "4", "5"}, "cookie", 1, false},
          {"walnuts", {"{179}", "{180}", "{181}"}, "179"},
          {"toasters", {"{178}", "{177}"}, "178"},
          {"balls of wool", {"{369}", "{370}", "{371}"}, "369"},
          {"cat cookies", {"{188}", "{189}", "{190}"}, "188"},
          {"rough stones", {"{207}", "{208}", "{209}"}, "207"},
          {"owls", {"{375}", "{376}", "{377}", "{378}"}, "375"},
      },
      {
          // help whoever charges them
          {"greedy monsters", {"{37}"}, ""},
          {"jellyfish", {"{170}"}, ""},
          {"energy balls", {"{291}"}, ""},
      },
      {
          // give one more with each hit
          {"furnaces", {"{225}"}, "225", kEndless},
          {"tubs of drinks", {"{176}"}, "176", kEndless},
          {"squirrels' nests", {"{269}"}, "269", kEndless},
          {"birdhouses", {"{10018}"}, "10018", kEndless},
      },
      {
          // eat or dig their way along a line
          {"digging dogs", {"{10046}"}, "10046"},
          {"fenced cows", {"{10047}"}, "10047"},
          {"cows", {"{10049}"}, "10049"},
      },
      {
          // over two cells by two
          {"strongboxes", {"{210}", "{211}", "{212}", "{213}", "{214}"}, "210"},
          {"jars of bears", {"{172}", "{174}"}, "173", 3},
          {"ovens", {"{193}"}, "195", 3},
          {"trays of juice", {"{187}"}, "187", 4},
          {"kennels", {"{270}"}, "270", 4},
          {"tins", {"{183}"}, "182", 4},
      },
  };
  return roles;
}

// Goes by the first match, so a block should be listed under one kind only. "{222}" gives ice with
// stage 1, counted from 0; a plain piece gives nothing.
std::optional<KindAt> FindKind(std::string_view block) {
  for (const Role& role : Roles()) {
    for (const Kind& kind : role) {
      const auto stage = std::find(kind.stages.begin(), kind.stages.end(), block);
      if (stage != kind.stages.end()) return KindAt{&role, &kind, size_t(stage - kind.stages.begin())};
    }
  }
  return {};
}

// A block that isn't in the table goes by its own text, so two unknown ones still differ in a
// Look.
std::string NameOf(const std::string& block) {
  const auto found = FindKind(block);
  return found ? std::string(found->kind->name) : block;
}

// Counts blocks and not cells: a large obstacle counts once, however many cells it covers, and
// cookies drawn "1" and "3" make two.
int CountKind(const BoardDrawing& board, const Kind& kind) {
  int count = 0;
  EachBlock(board, [&](const std::string& block) {
    const auto found = FindKind(block);
    // Compares addresses, so kind has to be the one in Roles() and not a copy.
    count += found && found->kind == &kind;
  });
  return count;
}

}  // namespace tests
