#include "areas/AreaDataUpgrade.h"

#include <algorithm>

#include "areas/MiniBuildTaskConfigData.h"
#include "config/ConvertorTool.h"
#include "player/User.h"

namespace areas {

using namespace config::GameTable;
using player::User;

bool AreaDataUpgrade::ShouldUpgrade() { return User::Instance().MiniBuildUpgradeVersion < 0; }

static int FinishedBefore() {
  const auto areas =
      config::ConvertorTool::StringToList_String(User::Instance().MiniBuildFinishAreas.Get(), ':');
  int count = 0;
  while (count < int(areas.size()) && MiniBuildAreaConsumeCompatibleTableAsset.Lookup(count + 1)) ++count;
  return count;
}

int AreaDataUpgrade::OldPriceOfFinishedAreas() const {
  int price = 0;
  for (int i = 1; i <= FinishedBefore(); ++i)
    price += MiniBuildAreaConsumeCompatibleTableAsset.Lookup(i)->Consume;
  return price;
}

int AreaDataUpgrade::OldPriceOfCurrentArea() const {
  const User& user = User::Instance();
  const auto* total = MiniBuildAreaConsumeCompatibleTableAsset.Lookup(FinishedBefore() + 1);
  if (!total) return 0;
  const auto builds = MiniBuildCompatibleTableAsset.GetBuildMapByAreasId(user.MiniBuildCurAreasId);
  std::vector<int> weights;
  for (const auto* build : builds) weights.push_back(build->PriceWeight);
  const std::vector<int> prices = SharePrice(total->Consume, weights);
  int spent = 0;
  for (size_t i = 0; i < builds.size(); ++i) {
    if (user.MiniBuildFinishBuild.get(builds[i]->BuildId - 1)) spent += prices[i];
  }
  return spent;
}

int AreaDataUpgrade::NewPriceOfFinishedAreas() const {
  int price = 0;
  for (int i = 0; i < m_finished; ++i) {
    const auto* row = MiniBuildAreasConsumeTableAsset.Lookup(m_areas[size_t(i)]->Order());
    if (row && !row->TotalConsumeList.empty()) price += row->TotalConsumeList.front();
  }
  return price;
}

bool AreaDataUpgrade::PrepareUpgradeData() {
  if (MiniBuildAreaConsumeCompatibleTableAsset.IsEmpty() || MiniBuildCompatibleTableAsset.IsEmpty())
    return false;
  for (const MiniBuildAreasData& area : MiniBuildAreasTableAsset.Rows()) m_areas.push_back(&area);
  std::stable_sort(m_areas.begin(), m_areas.end(),
                   [](const auto* a, const auto* b) { return a->Order() < b->Order(); });
  m_finished = std::min(FinishedBefore(), int(m_areas.size()));
  m_refund = std::max(0, OldPriceOfFinishedAreas() - NewPriceOfFinishedAreas()) + OldPriceOfCurrentArea();
  return !m_areas.empty();
}

// Who had finished more areas than there are now stands in the last one, where all is built.
void AreaDataUpgrade::ApplyUpgradeResult() {
  if (m_areas.empty()) return;
  User& user = User::Instance();
  const size_t current = std::min(size_t(m_finished), m_areas.size() - 1);
  std::vector<int> finished;
  for (size_t i = 0; i < current; ++i) finished.push_back(m_areas[i]->AreasId);
  user.MiniBuildCurAreasId = m_areas[current]->AreasId;
  user.MiniBuildFinishAreas = config::ConvertorTool::ListToString(finished, ':');
  user.MiniBuildFinishBuild.Reset();
  user.MiniBuildCurFinishBuildTask = 0;
  if (size_t(m_finished) == m_areas.size()) {
    for (const MiniBuildData* build : MiniBuildTableAsset.GetBuildMapByAreasId(user.MiniBuildCurAreasId))
      user.MiniBuildFinishBuild.Set(true, build->BuildId - 1);
  }
  user.AddMiniBuildCurrency(m_refund);
  m_refund = 0;
}

}  // namespace areas
