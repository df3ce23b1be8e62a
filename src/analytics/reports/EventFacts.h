#pragma once
// What goes with every report: facts of the phone, the game and the player, read when it is sent. Who knows one
// that nobody knew before hands it in, in the Register.cpp of its folder; its name stands in EventFacts.cpp.
//
//   const core::Registration<analytics::EventFacts> s_facts([](analytics::EventFacts& facts) {
//     facts.Add("like_play", [] { return engine::Json(UserDailyActiveEsManager::GetLikePlay()); });
//   });
#include <string_view>
#include <unordered_map>

#include "core/Registration.h"
#include "engine/base/Json.h"

namespace analytics {

class EventFacts {
 public:
  using Tell = engine::Json (*)();
  void Add(std::string_view name, Tell tell) { m_told[name] = tell; }

  static engine::Json Now();                 // main thread
  static constexpr int UnlimitedLives = 10;  // stands for them: nobody has as many

 private:
  std::unordered_map<std::string_view, Tell> m_told;
};

}  // namespace analytics
