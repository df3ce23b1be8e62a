/*
 * Turns a drawing with one word per cell into path and group records on the level's cells.
 * SetPaths links each arrow to the cell it points at, numbers the connected runs, and only then
 * writes the steps, into the member that the kind picks. SetGroups needs no links and takes the
 * number straight from the word. In both, "." leaves a cell as it is.
 */
#include "config/level/CellPaths.h"

#include <charconv>
#include <stdexcept>

#include "config/level/Belts.h"
#include "config/level/BlockerID.h"
#include "config/level/TiledGuids.h"
#include "engine/base/Format.h"

namespace config {
namespace {

constexpr std::string_view kMachine = "+";  // with arms

// A neighbour of -1 means none; group 0 means not numbered yet, as numbers begin at 1.
struct Step {
  int before = -1, next = -1, group = 0;
  bool isOnPath = false;
};

void Set(std::optional<LevelIceCreamPathData>& cell, const Step& step) { cell = {step.group, step.next}; }
void Set(std::optional<LevelMintData>& cell, const Step& step) { cell = {step.before, step.next}; }
void Set(std::optional<LevelBlockerPathData>& cell, const Step& step) {
  cell = {step.group, step.before, step.next};
}

void SetStep(LevelTiledData& cell, std::string_view kind, const Step& step) {
  if (kind == "icecream") return Set(cell.iceCreamPathData, step);
  if (kind == "ivy") return Set(cell.ivyPathData, step);
  if (kind == "mint") return Set(cell.mintData, step);
  if (kind == "candies") return Set(cell.candiesPathData, step);
  if (kind == "cows") return Set(cell.cowMachinePathData, step);
  if (kind == "ufo") return Set(cell.ufoPathData, step);
  throw std::runtime_error(engine::Format("there are no paths of \"{}\"", kind));
}

void SetGroup(LevelTiledData& cell, std::string_view kind, int group) {
  if (kind == "ribbons") {
    cell.ribbonsData.emplace().id = group;
  } else if (kind == "mirrors") {
    cell.waterMirrorData.emplace().id = group;
  } else if (kind == "lamps") {
    cell.lampPathData.emplace().groupId = group;
  } else if (kind == "cream") {
    // Groups count from 1 but places in CreamMachineTileds from 0: group 1 is the first machine in
    // cell order.
    cell.CreamIdx = group - 1;
  } else {
    throw std::runtime_error(engine::Format("there are no groups of \"{}\"", kind));
  }
}

int NextOnPath(const LevelScriptableData& level, int guid, std::string_view word) {
  // Below 1 is an unknown word or "-", which stands for a cell without a belt and leads nowhere.
  const int way = FindBeltWay(word);
  if (way < 1)
    throw std::runtime_error(engine::Format("a path has arrows and ends with o, not \"{}\"", word));
  return CellBeside(level, guid, way);
}

// Their cells know them by their place in this list.
void ListCreamMachines(LevelScriptableData& level) {
  for (int guid = 0; guid < int(level.tiledData.size()); ++guid) {
    for (const LevelBlockData& block : level.GetTiled(guid).blockDataList) {
      if (block.id >= BlockerID::cream_machine_a_id && block.id <= BlockerID::cream_machine_c_id)
        level.CreamMachineTileds.push_back(guid);
    }
  }
}

}  // namespace

void SetPaths(LevelScriptableData& level, std::string_view kind, const CellWords& words) {
  std::vector<Step> steps(words.size());
  for (size_t guid = 0; guid < words.size(); ++guid) {
    steps[guid].isOnPath = words[guid] != ".";
    if (!steps[guid].isOnPath || words[guid] == "o" || words[guid] == kMachine) continue;
    const int next = NextOnPath(level, int(guid), words[guid]);
    if (next < 0 || size_t(next) >= words.size() || words[size_t(next)] == ".")
      throw std::runtime_error("an arrow points away from its path; the last cell is an o");
    steps[guid].next = next;
    // Where two arrows meet, the one from the higher guid stays as the cell before.
    steps[size_t(next)].before = int(guid);
  }
  int groups = 0;
  const auto join = [&](size_t first) {
    // Stopping at a cell that has a group ends the walk round a ring, and leaves a shared tail to
    // the path numbered first.
    for (int guid = int(first); guid >= 0 && steps[size_t(guid)].group == 0; guid = steps[size_t(guid)].next)
      steps[size_t(guid)].group = groups;
  };
  const auto number = [&](size_t first) {
    ++groups;
    join(first);
  };
  // Machines go first, so that their arms get the machine's group and not one of their own. With +
  // > > o in cells 0 to 3, cell 1 gets before = 0 and all four get group 1, while the machine's
  // own next stays -1.
  for (size_t guid = 0; guid < words.size(); ++guid) {
    if (words[guid] != kMachine) continue;
    number(guid);
    for (int way = 1; way <= 4; ++way) {
      const int arm = CellBeside(level, int(guid), way);
      // A cell that another one feeds is not the start of an arm.
      if (arm < 0 || !steps[size_t(arm)].isOnPath || steps[size_t(arm)].before >= 0) continue;
      steps[size_t(arm)].before = int(guid);
      join(size_t(arm));
    }
  }
  for (size_t guid = 0; guid < steps.size(); ++guid) {
    if (steps[guid].isOnPath && steps[guid].group == 0 && steps[guid].before < 0) number(guid);
  }
  for (size_t guid = 0; guid < steps.size(); ++guid) {
    if (!steps[guid].isOnPath) continue;
    // Each cell of a ring has one before it, so the loop above finds no start there. Numbering
    // fills only cells of group 0, so steps already written stay right.
    if (steps[guid].group == 0) number(guid);  // a ring
    SetStep(level.GetTiled(int(guid)), kind, steps[guid]);
  }
}

void SetGroups(LevelScriptableData& level, std::string_view kind, const CellWords& words) {
  for (size_t guid = 0; guid < words.size(); ++guid) {
    const std::string_view word = words[guid];
    if (word == ".") continue;
    int group = 0;
    // The number must take up the whole word: 12a stops at the a and is refused.
    if (std::from_chars(word.data(), word.data() + word.size(), group).ptr != word.data() + word.size())
      throw std::runtime_error(engine::Format("a group has a number, not \"{}\"", word));
    SetGroup(level.GetTiled(int(guid)), kind, group);
  }
  if (kind == "cream") ListCreamMachines(level);
}

}  // namespace config
