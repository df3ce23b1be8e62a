/*
 * Turns the raw rows of the block table into rows ready for play and finds them by id.
 * GetBlockData is the way in: on first use, and when the table's storage has changed, it has
 * Prepare build the rows anew, and their constructor packs attributes and actions into bits. The
 * type test and the walk up the parent ids both go through it.
 */
#include "board/blockers/core/BlockTable.h"

#include <memory>
#include <stdexcept>

#include "core/DebugView.h"
#include "engine/base/Format.h"
#include "engine/base/Guard.h"

namespace board {
namespace {

// Reads bit numbers parted by bars: "0|3|10" gives 1 + 8 + 1024 = 1033, and an empty text gives 0.
// A bar at the end is accepted, but an empty number between two bars throws.
uint32_t ParseAttributes(const std::string& text) {
  uint32_t bits = 0;
  for (size_t at = 0; at < text.size();) {
    size_t end = std::min(text.find('|', at), text.size());
    std::string number = text.substr(at, end - at);
    if (number.empty() || number.find_first_not_of("0123456789") != std::string::npos) {
      throw std::invalid_argument("the attribute \"" + number + "\" is no number");
    }
    // A shift by 32 or more is undefined for 32 bits, so such numbers are dropped.
    if (int bit = std::stoi(number); bit < 32) bits |= 1u << bit;
    at = end + 1;
  }
  return bits;
}

// The rows made ready, by id. A reload makes new ones; the old stay, as blockers on a board keep theirs.
struct Prepared {
  // Where the table's rows lay when they were prepared; another address means a reload.
  const void* source = nullptr;
  std::vector<std::unique_ptr<BlockScriptableData>> rows;
  std::vector<const BlockScriptableData*> byId;
};

// Only the index is cleared, not the rows. If an id comes twice, the later row is the one found.
void Prepare(Prepared& prepared) {
  const auto& source = config::GameTable::BlockTableAsset.Rows();
  prepared.source = source.data();
  prepared.byId.clear();
  for (const BlockTableData& row : source) {
    engine::Guarded(engine::Format("row {0} of the block table", row.ID), [&] {
      if (row.ID < 0) throw std::invalid_argument("negative id");
      prepared.rows.push_back(std::make_unique<BlockScriptableData>(row));
      // Ids may have gaps; resize fills them with null, which is what GetBlockData then returns.
      if (size_t(row.ID) >= prepared.byId.size()) prepared.byId.resize(size_t(row.ID) + 1);
      prepared.byId[size_t(row.ID)] = prepared.rows.back().get();
    });
  }
}

}  // namespace

// The attributes are parsed from data, not from row, which has been moved from by then. This
// relies on data being declared before m_attributes.
BlockScriptableData::BlockScriptableData(BlockTableData row)
    : data(std::move(row)), m_attributes(ParseAttributes(data.Attributes)) {
  using A = FirstActionType;
  for (auto [action, column] : {std::pair{A::Match, data.Match},
                                {A::Drop, data.Drop},
                                {A::Recycle, data.Recycle},
                                {A::Move, data.Move},
                                {A::Block, data.Block},
                                {A::PassiveMatch, data.PassiveMatch},
                                {A::NearMatch, data.NearMatch},
                                {A::Occupy, data.Occupy},
                                {A::ForbidSwitch, data.ForbidSwitch},
                                {A::ForbidGravity, data.ForbidGravity},
                                {A::Sticky, data.Sticky},
                                {A::BoostTipsCheckSelf, data.BoostTipsCheckSelf},
                                {A::BoostTipsCheckNear, data.BoostTipsCheckNear},
                                {A::BossCombatBlock, data.BossCombatBlock}}) {
    // Only a 1 sets the bit. ForbidMove has no column in this list, so its bit stays 0.
    if (column == 1) m_actions |= 1u << int(action);
  }
}

const BlockScriptableData* GetBlockData(int id) {
  static Prepared prepared;
  if (prepared.source != config::GameTable::BlockTableAsset.Rows().data()) Prepare(prepared);
  return id >= 0 && size_t(id) < prepared.byId.size() ? prepared.byId[size_t(id)] : nullptr;
}

bool IsBlockerType(BlockerClassType type, int id) {
  const BlockScriptableData* row = GetBlockData(id);
  // An id without a row is of no type, so -1 may be asked too.
  return row && row->blockerType() == type;
}

// A chain that leads back to where it began, or never ends, is cut there: its ids then count for themselves.
int RootBlockId(int id) {
  int root = id;
  for (int stages = 0; stages < 64; ++stages) {
    const BlockScriptableData* row = GetBlockData(root);
    if (!row || row->data.ParentId < 1) return root;
    // With parents 12 to 11 to 10, and none for 10, the answer for 12 is 10. This test catches a
    // ring through id itself; a ring further up runs until the 64 steps are used.
    if (row->data.ParentId == id) break;
    root = row->data.ParentId;
  }
  return id;
}

}  // namespace board
