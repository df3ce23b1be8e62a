// How many packs of cards a day of play brings: ten levels, each won at the first try, and a player who taps whatever
// there is at home, but for what costs money.
//
// MATCH3_PACKS=28 plays the four weeks of the calendar, which takes some minutes, and prints who gave how many.
#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <map>
#include <random>
#include <set>

#include "app/LevelEntry.h"
#include "board/moves/FSM.h"
#include "cards/CollectCardsData.h"
#include "config/level/TargetData.h"
#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Selectable.h"
#include "level/LevelManager.h"
#include "level/MachinePlayer.h"
#include "player/User.h"
#include "support/WholeGame.h"
#include "ui/core/GUIManager.h"

namespace {

using engine::Loop;
using level::LevelManager;
using player::User;
using tests::WholeGame;

// Those that are waiting to be opened are looked at in each step.
struct CountedPacks {
  std::map<std::string, int> packs;  // by who gave them
  CountedPacks() { Loop::StepTicks().Add(engine::On<&CountedPacks::Look>(this)); }
  ~CountedPacks() { Loop::StepTicks().Remove(engine::On<&CountedPacks::Look>(this)); }
  void Look() {
    for (const auto& pack : cards::CollectCardsData::Instance().packList.List()) {
      if (m_seen.insert(pack).second) ++packs[pack->formWay];
    }
  }

 private:
  std::set<std::shared_ptr<cards::PackDataModel>> m_seen;
};

template <class Condition>
bool ComesSoon(Condition condition) {
  constexpr int kSteps = 5000;  // something may stand in the way
  return Loop::RunUntil(condition, kSteps);
}

void Win(int number) {
  LevelManager& level = LevelManager::Instance();
  app::PlayLevel(number);
  if (ComesSoon([&] { return level.OpenLevel == number && level.IsReady(); })) {
    for (auto& target : *level.TargetDataList) target.needCollect = 1;
    ComesSoon([&] {
      if (User::Instance().MaxLevel != number) return true;
      if (!level.IsReady() || !board::FSM::Instance().IsFinished()) return false;
      const board::MatchTipsData move = level::MachinePlayer().Choose(level);
      if (move.Orign) level::MachinePlayer::Play(level, move);
      return false;
    });
    ComesSoon([&] { return level.GameState() == board::LevelPlayState::enQuit; });
  }
  if (User::Instance().MaxLevel == number) User::Instance().MaxLevel = number + 1;  // not that one
  app::LeaveToHome();
  ComesSoon(&WholeGame::IsAtHome);
}

// One that can be reached, and leads neither into a level nor into the shop.
void TapSomething(std::mt19937& random) {
  constexpr const char* kNotThose[] = {"Play", "Buy", "Shop", "Add", "Setting"};
  const auto buttons = engine::Scene::All<engine::Selectable>();
  for (int tries = 0; tries < 10 && !buttons.empty(); ++tries) {
    const engine::Node& button = buttons[random() % buttons.size()]->GetNode();
    const bool isMeant = std::ranges::none_of(
        kNotThose, [&](const char* word) { return button.Name().find(word) != std::string::npos; });
    const engine::Vec2 place = engine::Canvas::MiddleOnScreen(button);
    const auto hits = engine::EventSystem::HitsAt(place);
    if (!isMeant || hits.empty() || !hits.front().node->IsChildOf(button)) continue;
    using Kind = engine::WindowEvent::Kind;
    engine::Input::Feed({.kind = Kind::PointerDown, .position = place, .pointer = 0});
    Loop::RunSteps(4);
    engine::Input::Feed({.kind = Kind::PointerUp, .position = place, .pointer = 0});
    return;
  }
}

TEST(PacksADayTest, OverTheCalendar) {
  const char* wanted = std::getenv("MATCH3_PACKS");
  if (!wanted) GTEST_SKIP() << "it takes minutes";
  constexpr int kLevels = 10, kTaps = 80, kSteps = 25, kFirstLevel = 60, kLastLevel = 140;
  const int days = std::atoi(wanted);
  const tests::TemporaryFolder phone;
  WholeGame::SetMaxLevel(kFirstLevel);
  User::Instance().MiniBuildGuideStep = -2;
  User::Instance().MiniBuildReplenishDiamondVersion = 1000;
  User::Reset();
  WholeGame::Start(true);
  CountedPacks album;
  std::mt19937 random{1};
  User& user = User::Instance();
  for (int day = 0; day < days; ++day) {
    for (int i = 0; i < kLevels; ++i) {
      Win(user.MaxLevel);
      for (int tap = 0; tap < kTaps; ++tap) {
        TapSomething(random);
        Loop::RunSteps(kSteps);
        if (!WholeGame::IsAtHome()) app::LeaveToHome(), ComesSoon(&WholeGame::IsAtHome);
      }
      user.Lives = 5;
      user.FixAppTime(user.AppTime.Get().AddSeconds(i + 1 < kLevels ? 5400 : 86400 - 5400 * (kLevels - 1)));
    }
    if (user.MaxLevel > kLastLevel) user.MaxLevel = kFirstLevel;
    int packs = 0;
    for (const auto& [way, count] : album.packs) packs += count;
    std::printf("day %d, level %d: %d packs, %.2f a day\n", day + 1, user.MaxLevel.Get(), packs,
                double(packs) / (day + 1));
    std::fflush(stdout);
  }
  for (const auto& [way, count] : album.packs) std::printf("%4d %s\n", count, way.c_str());
  WholeGame::End();
}

}  // namespace
