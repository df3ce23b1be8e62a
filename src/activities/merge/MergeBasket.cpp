/*
 * Cuts the table texts of a basket event into item lists by level and into a map without clouds,
 * and reports merges of the main chain that give back too much at level 1.
 */
#include "activities/merge/MergeBasket.h"

#include <numeric>

namespace activities {

// "3;3|3" at level 2 loses "3;3|" and gives {3}. Level 3 finds no further '|' and gives an empty
// list, as does a level below 1.
std::vector<int> MergeBasketItem::ListOf(std::string_view lists, int level) {
  for (int before = 1; before < level; ++before) {
    const size_t end = lists.find('|');
    if (end == lists.npos) return {};
    lists.remove_prefix(end + 1);
  }
  return level < 1 ? std::vector<int>() : MergeIds(lists.substr(0, lists.find('|')), ';');
}

void MergeIceMap::Build() {
  // Region 0 lies below the default CurRegion() of 1, so with that no tile is clouded.
  map = {.columns = Width,
         .rows = Height,
         .items = MergeGrid(BlocksString, Width, Height, false, false, ';'),
         .masks = MergeGrid(ItemsString, Width, Height, false, false, ';'),
         .regions = std::vector(size_t(Width * Height), 0),
         .locks = {}};
}

std::vector<std::string> FindGenerousMerges(const std::vector<const MergeBasketItem*>& mainChain) {
  const auto worthOf = [&](int id) {
    const auto item = std::ranges::find(mainChain, id, &MergeBasketItem::ID);
    return item == mainChain.end() ? 0 : 1 << (*item)->Level;
  };
  std::vector<std::string> mistakes;
  for (const MergeBasketItem* made : mainChain) {
    std::vector<int> outputs = made->OutputsOf(1);
    std::ranges::copy(made->OutputsWithMaskOf(1), std::back_inserter(outputs));
    // Ids outside the chain add 0. A thing of level 3 counts 8, so two outputs of level 1, 2 + 2,
    // are enough to be reported.
    const int worth = std::accumulate(outputs.begin(), outputs.end(), 0,
                                      [&](int sum, int id) { return sum + worthOf(id); });
    if (2 * worth >= worthOf(made->ID))
      mistakes.push_back(engine::Format("item {} shakes out as much as half of what it has cost", made->ID));
  }
  return mistakes;
}

}  // namespace activities
