#pragma once
// Obstacles that play the same role, so that one can take another's place: floors, covers, boxes, machines...
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "support/vary/LevelDrawing.h"

namespace tests {

struct Kind {
  std::string_view name;                 // for the first line of a level
  std::vector<std::string_view> stages;  // as drawings write them, the weakest first
  std::string_view target;               // what a target calls it; empty: it is never one
  int each = 1;                          // pieces that one of them gives to that target
  bool isCounted = true;                 // its target says how many; else it is all that lie there
  std::string_view makers = {};          // blocks that bring more of it, and nothing else
};
using Role = std::vector<Kind>;

const std::vector<Role>& Roles();

struct KindAt {
  const Role* role;
  const Kind* kind;
  size_t stage;
};
std::optional<KindAt> FindKind(std::string_view block);
// Its kind's, the same for all stages; its own when it has none.
std::string NameOf(const std::string& block);

// Large ones too.
int CountKind(const BoardDrawing& board, const Kind& kind);

}  // namespace tests
