#pragma once
// What an event shows over a level that was just built, before the player begins: whom he plays against, for
// example.
//
//   const core::Registration<level::BeforePlayList> s_beforePlay([](level::BeforePlayList& shown) {
//     shown.push_back(&UITennisDuelGameFight::ShowBeforePlay);
//   });
#include <functional>
#include <vector>

namespace level {

// True: it is shown, and calls back once it has gone. False: there is nothing to show.
using BeforePlayList = std::vector<bool (*)(const std::function<void()>& then)>;

void ShowBeforePlay(const std::function<void()>& then);

}  // namespace level
