#pragma once
// What events show between a level and what follows it: on the way home, or before the page of a lost one. One
// answers true and goes on by `then`; the Register.cpp of its folder hands it in:
//
//   const core::Registration<level::AfterLevelList> s_afterLevel([](level::AfterLevelList& shown) {
//     shown.push_back([](bool isWon, const std::function<void()>& then) { return ShowLeap(isWon, then); });
//   });
#include <algorithm>
#include <functional>
#include <vector>

#include "core/Registration.h"

namespace level {

using AfterLevelList = std::vector<bool (*)(bool isWon, const std::function<void()>& then)>;

inline void ShowAfterLevel(bool isWon, const std::function<void()>& then) {
  AfterLevelList list;
  core::Registration<AfterLevelList>::FillAll(list);
  if (std::ranges::none_of(list, [&](auto show) { return show(isWon, then); })) then();
}

}  // namespace level
