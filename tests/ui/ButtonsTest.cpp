// What each page offers, and that it answers: a button that comes or goes is seen in tests/ui/buttons.txt, with the commit
// that brings or takes it. `MATCH3_BUTTONS=new build/debug/tests --gtest_filter='ButtonsTest.*'` writes the list anew. One
// that does nothing when it is tapped stands there once more below its page, with the reason.
#include <cstdlib>
#include <map>
#include <set>
#include <sstream>

#include "app/LevelEntry.h"
#include "config/level/TargetData.h"
#include "engine/base/Log.h"
#include "engine/content/Content.h"
#include "engine/files/Files.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/TextGraphic.h"
#include "engine/ui/Toggle.h"
#include "engine/window/Window.h"
#include "level/LevelManager.h"
#include "minigames/MiniGamesManager.h"
#include "minigames/PinsLevel.h"
#include "support/AllPages.h"
#include "support/OverHome.h"
#include "support/Pictures.h"
#include "support/Windows.h"
#include "trial/Deeds.h"
#include "ui/core/GUIManager.h"

namespace {

using engine::Node;
using level::LevelManager;
using tests::LeaveAllWindows;
using tests::Windows;

// ---------------------------------------------------------------- the list

struct ButtonList {
  std::string text;                                     // as it stands there
  std::map<std::string, std::set<std::string>> silent;  // by page: those that do nothing, and may

  static std::string File() { return (tests::SourceFolder() / "tests/ui/buttons.txt").string(); }
  ButtonList() : text(engine::Files::Read(File()).value_or("")) {
    std::istringstream lines(text);
    std::string page;
    for (std::string line; std::getline(lines, line);) {
      const size_t colon = line.find(':');
      if (!line.starts_with("  ")) {
        page = line.substr(0, colon);
      } else {
        m_reasons[page] += line + "\n";
        silent[page].insert(line.substr(2, colon - 2));
      }
    }
  }
  std::string Describe(const std::map<std::string, std::set<std::string>>& pages) const {
    std::string lines;
    for (const auto& [page, buttons] : pages) {
      if (buttons.empty()) continue;
      lines += page + ":";
      for (const std::string& button : buttons) lines += " " + button;
      const auto reasons = m_reasons.find(page);
      lines += "\n" + (reasons == m_reasons.end() ? "" : reasons->second);
    }
    return lines;
  }

 private:
  std::map<std::string, std::string> m_reasons;
};

// ---------------------------------------------------------------- what a tap changes

// What there is to see, but for motion: of all nodes of the same path, what they show.
using Sight = std::map<std::string, std::string>;

void LookAt(const Node& node, std::string path, Sight& sight) {
  if (!node.IsActive()) return;
  path += "/" + node.Name();
  std::ostringstream shown;
  shown << "+";
  if (const auto* text = node.Get<engine::TextGraphic>()) shown << *text->text;
  if (const auto* image = node.Get<engine::Image>())
    shown << static_cast<const void*>((*image->sprite).get());
  if (const auto* toggle = node.Get<engine::Toggle>()) shown << *toggle->isOn;
  if (const auto* list = node.Get<engine::ScrollRect>())
    shown << int(100 * list->NormalizedPosition().Length());
  sight[path] += shown.str();
  for (const Node* child : node.Children()) LookAt(*child, path, sight);
}

Sight LookAround() {
  Sight sight;
  for (const Node* root : engine::Scene::Roots()) LookAt(*root, "", sight);
  for (const auto& window : ui::GUIManager::Instance().UIList())  // those that have left may keep their nodes
    if (window && window->IsActive()) sight["window " + window->ClassName()] += "+";
  return sight;
}

std::set<std::string> Differences(const Sight& one, const Sight& other) {
  std::set<std::string> paths;
  const auto add = [&paths](const Sight& from, const Sight& to) {
    for (const auto& [path, shown] : from)
      if (const auto there = to.find(path); there == to.end() || there->second != shown) paths.insert(path);
  };
  add(one, other);
  add(other, one);
  return paths;
}

// What changes by itself doesn't count.
bool ChangesSomething(engine::Vec2 at) {
  constexpr float kCalm = 0.5f, kGlance = 0.25f;
  constexpr int kGlances = 8;
  const Sight before = LookAround();
  Windows::Wait(kCalm);
  const std::set<std::string> idle = Differences(before, LookAround());
  Windows::TapAt(at);
  for (int i = 0; i < kGlances; ++i) {
    Windows::Wait(kGlance);
    for (const std::string& path : Differences(before, LookAround()))
      if (!idle.contains(path)) return true;
  }
  return false;
}

// It lies behind a page, and only keeps taps from what is below.
bool IsGround(const engine::Selectable& part) {
  const auto* button = dynamic_cast<const engine::Button*>(&part);
  const engine::Vec2 size = engine::RectTransform::Of(part.GetNode())->Size(), page = engine::Window::Size();
  return button && button->Clicked.IsEmpty() && size.x > page.x / 2 && size.y > page.y / 2;
}

// ---------------------------------------------------------------- all pages

struct ButtonsTest : tests::AllPages {
  // Those of a window; of all that is in sight for the others.
  static std::vector<const engine::Selectable*> ButtonsOf(const std::string& name, const Node& page) {
    std::vector<const engine::Selectable*> buttons;
    for (const auto* button : name.starts_with("UICtrl") ? page.AllInChildren<engine::Selectable>()
                                                         : engine::Scene::All<engine::Selectable>())
      if (app::IsInReach(button->GetNode())) buttons.push_back(button);
    return buttons;
  }

  Page EnterLevel() {
    GoHome();
    app::PlayLevel(kLevel);
    EXPECT_TRUE(LevelBegins(kLevel));
    Windows::Wait(1);
    return {"level", engine::Scene::Roots().front()};
  }
  Page RunOutOfMoves(const char* name, int backwards) {
    EnterLevel();
    LevelManager::Instance().SetCurrentLevelLimit(1);
    for (config::TargetData& target : *LevelManager::Instance().TargetDataList) target.needCollect = 999;
    Move();
    EXPECT_TRUE(Comes([] { return Windows::IsShown("PurchaseBtn"); }));
    Windows::Wait(1);
    for (int i = 0; i < backwards; ++i) {
      Windows::PressBack();
      Windows::Wait(1);
    }
    return {name, engine::Scene::Roots().front()};
  }
  Page PlaySmallGame(int game, const char* name) {
    GoHome();
    const std::string pins = minigames::TemplateOf(tests::PinsLevel::Read(1054), "PullPins1054").Dump();
    engine::Content::AddBuiltIn("templates/PullPins1054", pins);
    minigames::MiniGamesManager& games = minigames::MiniGamesManager::Instance();
    EXPECT_TRUE(games.Play(game));
    EXPECT_TRUE(Comes([&] { return games.IsPlaying(); })) << name;
    Windows::Wait(1);
    return {name, engine::Scene::Roots().front()};
  }
  void VisitAll(const Look& look) {
    VisitTabs(look);
    Visit([this] { return EnterLevel(); }, look);
    Visit([this] { return RunOutOfMoves("level, out of moves", 0); }, look);
    Visit([this] { return RunOutOfMoves("level, given up", 1); }, look);
    Visit([this] { return RunOutOfMoves("level, lost", 2); }, look);
    for (const auto& [game, name] : {std::pair{1054, "pins"}, {2001, "journey"}, {3001, "house"}})
      Visit([this, game, name] { return PlaySmallGame(game, name); }, look);
    VisitWindows(look);
    VisitEvents(look);
  }

  // It is opened for that. Nothing: there is no such button this time.
  static std::optional<bool> Answers(const Page& page, const std::string& name) {
    if (!page.node) return {};
    for (const engine::Selectable* button : ButtonsOf(page.name, *page.node)) {
      if (button->GetNode().Name() != name) continue;
      return !button->IsInteractable() || IsGround(*button) ||
             ChangesSomething(engine::Canvas::MiddleOnScreen(button->GetNode()));
    }
    return {};
  }
};

TEST_F(ButtonsTest, ArePartOfEachPage) {
  std::map<std::string, std::set<std::string>> pages;
  VisitAll([&pages](const std::string& name, const Node& page) {
    for (const auto* button : ButtonsOf(name, page)) pages[name].insert(button->GetNode().Name());
  });
  const std::string lines = ButtonList().Describe(pages);
  if (std::getenv("MATCH3_BUTTONS")) engine::Files::Write(ButtonList::File(), lines);
  EXPECT_EQ(lines, ButtonList().text);
}

// What was tapped before may keep one from it: it is tried once more in a new game.
TEST_F(ButtonsTest, AnswerATap) {
  const engine::LogCapture log;
  const ButtonList list;
  struct Silent {
    std::string page, button;
    Way open;
  };
  std::vector<Silent> silent;
  std::set<std::pair<std::string, std::string>> answering;
  VisitAll([&](const std::string& name, const Node& page) {
    const auto known = list.silent.find(name);
    std::set<std::string> names;
    for (const auto* button : ButtonsOf(name, page)) names.insert(button->GetNode().Name());
    for (const std::string& each : names) {
      if (known != list.silent.end() && known->second.contains(each)) continue;
      if (Answers(OpenAgain(), each).value_or(true))
        answering.emplace(name, each);
      else
        silent.push_back({name, each, WayThere()});
    }
  });
  // Some pages come twice: alone, and with their event.
  std::erase_if(silent, [&](const Silent& each) { return answering.contains({each.page, each.button}); });
  for (const Silent& each : silent) {
    BeginAnew();
    each.open();  // what comes on a first visit has come then
    LeaveAllWindows();
    EXPECT_TRUE(Answers(each.open(), each.button).value_or(true))
        << each.page << ": " << each.button << " does nothing";
  }
  for (const auto& line : log.Lines())
    EXPECT_EQ(line.text.find("had another answer"), std::string::npos) << line.text;
}

}  // namespace
