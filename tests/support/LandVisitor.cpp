#include "support/LandVisitor.h"

namespace tests {

using exploration::FogExplorationActivityManager;
using exploration::FogExplorationItemData;

std::vector<const FogExplorationItemData*> LandVisitor::Choices() const {
  const auto& event = FogExplorationActivityManager::Instance();
  std::vector<const FogExplorationItemData*> choices;
  for (const FogExplorationItemData& item : event.Land().Items()) {
    if (event.IsCloudAreaUnlocked(item.BelongCloudAreaId) && MayUnlock(item, event) &&
        event.PriceOf(item) <= event.GetCurEnergyCount()) {
      choices.push_back(&item);
    }
  }
  return choices;
}

bool LandVisitor::Step() {
  const auto choices = Choices();
  return !choices.empty() &&
         FogExplorationActivityManager::Instance().TryUnlockItem(choices[m_choose(choices.size())]->ItemId);
}

int LandVisitor::Visit() {
  int steps = 0;
  while (Step()) ++steps;
  return steps;
}

}  // namespace tests
