#pragma once
// The events of the game. A folder adds its own in its Register.cpp, with the icon that leads there from home:
//
//   const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
//     activities.Add<PinataManager, UICtrlIconPinata>();
//   });
#include <type_traits>
#include <vector>

#include "activities/BaseTimeActivityManager.h"
#include "core/Registration.h"
#include "home/icons/RegisteredIcons.h"

namespace activities {

class ActivityList {
 public:
  static const ActivityList& All();

  template <class TManager>
  void Add() {
    if constexpr (std::is_base_of_v<IActivity, TManager>) m_ofLevels.push_back(&TManager::Instance());
    if constexpr (std::is_base_of_v<ActivityManagerBase, TManager>)
      m_everything.push_back(&TManager::Instance());
    if constexpr (std::is_base_of_v<BaseTimeActivityManager, TManager>)
      m_managers.push_back(&TManager::Instance());
  }
  template <class TManager, class TIcon>
  void Add() {
    Add<TManager>();
    m_icons.push_back(home::IconOf<TManager, TIcon>());
  }
  const std::vector<IActivity*>& OfLevels() const { return m_ofLevels; }  // in the order in which they hear
  const std::vector<ActivityManagerBase*>& Everything() const { return m_everything; }  // in that of checking
  const std::vector<BaseTimeActivityManager*>& Managers() const { return m_managers; }  // by control rows
  const std::vector<home::RegisteredIcon>& Icons() const { return m_icons; }

 private:
  std::vector<IActivity*> m_ofLevels;
  std::vector<ActivityManagerBase*> m_everything;
  std::vector<BaseTimeActivityManager*> m_managers;
  std::vector<home::RegisteredIcon> m_icons;
};

}  // namespace activities
