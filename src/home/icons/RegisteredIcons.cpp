#include "home/icons/RegisteredIcons.h"

#include "activities/Activities.h"

namespace home {

// Timed events bring their own (activities/Activities.h). Another icon adds its line:
//
//   icons.push_back(IconOf<milestone::MilestoneManager, milestone::UICtrlIconMilestone>());
std::vector<RegisteredIcon> RegisteredIcons() {
  std::vector<RegisteredIcon> icons = activities::ActivityList::All().Icons();
  return icons;
}

}  // namespace home
