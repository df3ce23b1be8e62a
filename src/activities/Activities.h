#pragma once
// The timed events of the game. A folder adds its own in its Register.cpp, with the icon that leads there
// from home:
//
//   const core::Registration<activities::ActivityList> s_activities([](activities::ActivityList& activities)
//   {
//     activities.Add<PinataManager, UICtrlIconPinata>();
//   });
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
    m_managers.push_back(&TManager::Instance());
  }
  template <class TManager, class TIcon>
  void Add() {
    Add<TManager>();
    m_icons.push_back(home::IconOf<TManager, TIcon>());
  }
  const std::vector<BaseTimeActivityManager*>& Managers() const { return m_managers; }
  const std::vector<home::RegisteredIcon>& Icons() const { return m_icons; }

 private:
  std::vector<BaseTimeActivityManager*> m_managers;  // in the order in which they are looked at
  std::vector<home::RegisteredIcon> m_icons;
};

}  // namespace activities
