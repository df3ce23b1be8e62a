#include "activities/Activities.h"

#include <algorithm>
#include <stdexcept>
#include <tuple>

namespace activities {

const ActivityList& ActivityList::All() {
  static const ActivityList all = [] {
    ActivityList list;
    core::Registration<ActivityList>::FillAll(list);
    std::ranges::sort(list.m_managers, {}, [](const BaseTimeActivityManager* manager) {
      return std::tuple(manager->Def.CheckStateOrder, manager->Def.ActivityID);
    });
    for (size_t i = 1; i < list.m_managers.size(); ++i) {
      const ActivityDef &a = list.m_managers[i - 1]->Def, &b = list.m_managers[i]->Def;
      if (a.ActivityID == b.ActivityID) {
        throw std::logic_error(std::string(a.ActivityName) + " and " + b.ActivityName + " have the same id");
      }
    }
    return list;
  }();
  return all;
}

}  // namespace activities
