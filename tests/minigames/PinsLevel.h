#pragma once
// A level of pins that a test plays.
//
//   PinsLevel level(1021);
//   level.Pull('1');
//   level.Run(1.5f);
//   EXPECT_EQ(level.State(), MiniGameState::Succeed);
#include <algorithm>

#include "engine/content/Template.h"
#include "engine/loop/Loop.h"
#include "minigames/pins/DefaultPin.h"
#include "minigames/pins/PullPinsGame.h"
#include "pack/PullPinsLevelSource.h"
#include "support/Content.h"

namespace tests {

class PinsLevel {
 public:
  static minigames::PullPinsLevel Read(int id) {
    const std::string file = "pins/" + std::to_string(id) + ".txt";
    return minigames::ParsePullPinsLevel(ReadContent(file), file);
  }
  explicit PinsLevel(int id) : PinsLevel(Read(id)) {}
  explicit PinsLevel(const minigames::PullPinsLevel& source) {
    const std::string made = minigames::TemplateOf(source, "Level").Dump();
    m_root = engine::Template::Decode("Level", made)->Instantiate();
    Game().LetSettle();
  }
  ~PinsLevel() { m_root->DestroyNow(); }
  PinsLevel(const PinsLevel&) = delete;

  minigames::PullPinsGame& Game() const { return *m_root->Get<minigames::PullPinsGame>(); }
  minigames::MiniGameState State() const { return Game().GameState(); }
  bool IsOver() const { return State() != minigames::MiniGameState::Ongoing; }
  minigames::DefaultPin& Pin(char id) const {
    for (auto* pin : m_root->AllInChildren<minigames::DefaultPin>(true))
      if (pin->pinId[0] == id) return *pin;
    throw std::out_of_range(std::string("there is no pin ") + id);
  }
  void Pull(char id) const { Pin(id).OnPinClicked(); }
  template <class Thing>
  std::vector<Thing*> All() const {
    return m_root->AllInChildren<Thing>();
  }

  // Until it is over, or so long, at so many pictures a second.
  void Run(float seconds, int pictures = 60) const {
    for (float t = 0; t < seconds && !IsOver(); t += 1 / float(pictures))
      engine::Loop::RunFrame(1.0 / pictures);
  }
  // As a person pulls: looks for a while between two, and waits for the end.
  void Play(const std::string& order, int pictures = 60, float looks = 1.5f) const {
    constexpr float kWaits = 12;
    for (const char pin : order) {
      if (IsOver()) return;
      Pull(pin);
      Run(looks, pictures);
    }
    Run(kWaits, pictures);
  }

 private:
  engine::Node* m_root;
};

}  // namespace tests
