#pragma once
// What missions ask of what they count in. A timed event overrides LeftToDo(); whatever else there is says it in the
// Register.cpp of its folder:
//
//   const core::Registration<activities::MissionShares> s_missions([](activities::MissionShares& shares) {
//     shares.Add(MissionType::Merge4, {.CountLeft = [] { return Merge4Manager::Instance().LockedItemCount(); }});
//   });
#include <map>
#include <string>

#include "activities/missions/MissionType.h"
#include "core/Registration.h"

namespace activities {

struct MissionShare {
  int (*CountLeft)() = nullptr;      // how much of it the player can still do
  std::string (*Theme)() = nullptr;  // in which the event comes now, and its icon
};

class MissionShares {
 public:
  void Add(int type, MissionShare share) { m_shares[type] = share; }
  const MissionShare* Of(int type) const {
    const auto share = m_shares.find(type);
    return share == m_shares.end() ? nullptr : &share->second;
  }

 private:
  std::map<int, MissionShare> m_shares;
};

}  // namespace activities
