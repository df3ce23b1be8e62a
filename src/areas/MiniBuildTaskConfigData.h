#pragma once
// A task with its price: the area's price is shared out among its tasks by their weights, in steps of five.
#include <vector>

#include "areas/MiniBuildTables.h"

namespace areas {

struct MiniBuildTaskConfigData {
  static constexpr int PRICEUNIT = 5;

  const MiniBuildData* Cfg = nullptr;
  int BuildPrice = 0;
  bool IsFinished() const;  // while its area is the one that the player builds
};
using TaskList = std::vector<MiniBuildTaskConfigData>;

int GetCurBuildCurrencyConsume(int weight, int totalConsume, int totalWeight);
// Each weight's share of a total, which they meet as nearly as steps of five can.
std::vector<int> SharePrice(int total, const std::vector<int>& weights);
// Those of an area, in the order of the table.
TaskList CreateTaskConfigList(int areasId, int totalConsume);

}  // namespace areas
