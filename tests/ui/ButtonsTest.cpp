// What each page offers: a button that comes or goes is seen in tests/ui/buttons.txt, with the commit that brings or takes
// it. `MATCH3_BUTTONS=new build/debug/tests --gtest_filter='ButtonsTest.*'` writes the list anew.
#include <cstdlib>
#include <map>
#include <set>

#include "app/LevelEntry.h"
#include "config/level/TargetData.h"
#include "engine/content/Content.h"
#include "engine/files/Files.h"
#include "engine/ui/Selectable.h"
#include "level/LevelManager.h"
#include "minigames/MiniGamesManager.h"
#include "minigames/PinsLevel.h"
#include "support/AllPages.h"
#include "support/Pictures.h"
#include "support/Windows.h"
#include "trial/Deeds.h"

namespace {

using level::LevelManager;
using tests::Windows;

struct ButtonsTest : tests::AllPages {
  std::map<std::string, std::set<std::string>> pages;

  template <class Buttons>
  void Note(const std::string& page, const Buttons& buttons) {
    std::set<std::string>& names = pages[page];
    for (const auto* button : buttons)
      if (app::IsInReach(button->GetNode())) names.insert(button->GetNode().Name());
  }
  void NoteAll(const std::string& page) {
    Windows::Wait(1);
    Note(page, engine::Scene::All<engine::Selectable>());
  }
  void NoteLevel() {
    GoHome();
    app::PlayLevel(kLevel);
    ASSERT_TRUE(LevelBegins(kLevel));
    NoteAll("level");
    LevelManager::Instance().SetCurrentLevelLimit(1);
    for (config::TargetData& target : *LevelManager::Instance().TargetDataList) target.needCollect = 999;
    Move();
    ASSERT_TRUE(Comes([] { return Windows::IsShown("PurchaseBtn"); }));
    NoteAll("level, out of moves");
    Windows::PressBack();
    NoteAll("level, given up");
    Windows::PressBack();
    NoteAll("level, lost");
  }
  void NoteSmallGames() {
    const std::string pins = minigames::TemplateOf(tests::PinsLevel::Read(1054), "PullPins1054").Dump();
    engine::Content::AddBuiltIn("templates/PullPins1054", pins);
    for (const auto& [game, name] : {std::pair{1054, "pins"}, {2001, "journey"}, {3001, "house"}}) {
      GoHome();
      minigames::MiniGamesManager& games = minigames::MiniGamesManager::Instance();
      ASSERT_TRUE(games.Play(game));
      EXPECT_TRUE(Comes([&] { return games.IsPlaying(); })) << name;
      NoteAll(name);
    }
  }
};

TEST_F(ButtonsTest, ArePartOfEachPage) {
  VisitTabs([this](const std::string& name, const engine::Node&) { NoteAll(name); });
  NoteLevel();
  NoteSmallGames();
  const auto note = [this](const std::string& name, const engine::Node& page) {
    Note(name, page.AllInChildren<engine::Selectable>());
  };
  VisitWindows(note);
  VisitEvents(note);
  std::string lines;
  for (const auto& [page, buttons] : pages) {
    if (buttons.empty()) continue;
    lines += page + ":";
    for (const std::string& button : buttons) lines += " " + button;
    lines += "\n";
  }
  const std::string file = (tests::SourceFolder() / "tests/ui/buttons.txt").string();
  if (std::getenv("MATCH3_BUTTONS")) engine::Files::Write(file, lines);
  EXPECT_EQ(lines, engine::Files::Read(file).value_or(""));
}

}  // namespace
