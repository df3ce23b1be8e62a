#include "activities/Activities.h"

#include <algorithm>
#include <set>
#include <stdexcept>
#include <tuple>

namespace activities {
namespace {

constexpr auto kOrder = [](const ActivityManagerBase* manager) {
  return std::tuple(manager->Def.CheckStateOrder, manager->Def.ActivityID);
};

}  // namespace

const ActivityList& ActivityList::All() {
  static const ActivityList all = [] {
    ActivityList list;
    core::Registration<ActivityList>::FillAll(list);
    std::ranges::stable_sort(list.m_ofLevels, {}, &IActivity::LevelOrder);
    std::ranges::stable_sort(list.m_everything, {}, kOrder);
    std::ranges::stable_sort(list.m_managers, {}, kOrder);
    std::set<int> ids;
    for (const BaseTimeActivityManager* manager : list.m_managers) {
      if (ids.insert(manager->Def.ActivityID).second) continue;
      throw std::logic_error(std::string(manager->Def.ActivityName) + " has the id of another event");
    }
    return list;
  }();
  return all;
}

}  // namespace activities
