/*
 * Brings up the window system without the rest of the game and lets tests use it as a player
 * would. The constructor resets the loop and the content, connects the engine, loads templates,
 * texts and the window table, and hooks the window manager into the steps. Names are looked up
 * among visible nodes only, from the top window down. Click turns a name into a point on the
 * screen, makes sure that nothing else would receive the touch there, and feeds pointer events
 * into the input. Time passes only through Step and Wait.
 */
#include "support/Windows.h"

#include <cmath>
#include <filesystem>
#include <map>

#include "config/ContentSource.h"
#include "config/GameTable.h"
#include "config/TableFormat.h"
#include "core/Register.h"
#include "engine/Engine.h"
#include "engine/input/Input.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "engine/ui/EventSystem.h"
#include "support/Content.h"
#include "support/Pictures.h"
#include "ui/core/GUIManager.h"
#include "ui/core/UICtrlConfigTable.h"
#include "ui/core/UIViewBase.h"

namespace tests {

using engine::Node;

void LoadWindowContent() {
  // Read from disk once per process; the registration below is repeated because each Windows
  // object resets the content.
  static const std::map<std::string, std::string> files = [] {
    std::map<std::string, std::string> read;
    const auto content = SourceFolder() / "content";
    // The tests' folder comes second, so a template there replaces one of the same name from the
    // content.
    for (const auto& folder : {content / "templates", SourceFolder() / "tests/ui/templates"}) {
      for (const auto& file : std::filesystem::directory_iterator(folder))
        read["templates/" + file.path().stem().string()] = *engine::Files::Read(file.path().string());
    }
    const auto add = [&read](const char* path, const std::string& source) {
      auto packed = config::EncodeContent(path, source);
      read[packed.name] = packed.bytes;
    };
    for (const char* path : {"texts/en.json", "tables/UICtrlConfig.json"}) add(path, ReadContent(path));
    // A table with English alone stands in for the map of languages.
    add("tables/DictionaryMapTable.json", R"({"en": "DictionaryTable_en"})");
    read["presets/clips"] = ReadClipRules();
    return read;
  }();
  for (const auto& [name, bytes] : files) engine::Content::AddBuiltIn(name, bytes);
  config::GameTable::LoadMultilanguageTable("en");
  // The key has no extension, as EncodeContent gives the packed file its own name; `at` throws if
  // it is missing.
  config::LoadTable(config::GameTable::UICtrlConfigTableAsset, files.at("tables/UICtrlConfig"));
}

Windows::Windows() {
  engine::Loop::Reset();
  engine::Content::Reset();
  engine::Engine::Connect();
  core::RegisterComponents();
  LoadWindowContent();
  auto& manager = ui::GUIManager::Instance();
  manager.Start(nullptr);
  // Without this the manager wouldn't get its update when the tests run steps. The destructor
  // closes the windows before it resets the loop.
  engine::Loop::StepTicks().Add(engine::On<&ui::GUIManager::OnFixedUpdate>(&manager));
  Step();
}

Windows::~Windows() {
  ui::GUIManager::Instance().CloseAllUI();
  engine::Loop::Reset();
  engine::Content::Reset();
  engine::Loop::Parts() = {};
}

void Windows::Step(int count) { engine::Loop::RunSteps(count); }
// The division is cut to a whole number, and the extra step makes up for it: with steps of 0.25,
// Wait(1) runs 5. Even Wait(0) runs one.
void Windows::Wait(float seconds) { Step(int(seconds / engine::Time::StepLength()) + 1); }

void Windows::PressBack() {
  engine::Input::Feed({.kind = engine::WindowEvent::Kind::KeyDown, .key = engine::Key::Back});
  engine::Input::Feed({.kind = engine::WindowEvent::Kind::KeyUp, .key = engine::Key::Back});
  Step(2);
}

// As Node::FindDeep does, but passes over what is hidden.
static Node* FindShown(const Node& parent, std::string_view nodeName) {
  // All direct children are compared before any of them is searched, so a near match wins over a
  // deeper one in an earlier branch. A hidden child is skipped with everything below it.
  for (Node* child : parent.Children()) {
    if (child->IsActive() && child->Name() == nodeName) return child;
  }
  for (Node* child : parent.Children()) {
    if (Node* found = child->IsActive() ? FindShown(*child, nodeName) : nullptr) return found;
  }
  return nullptr;
}

Node* Windows::Find(std::string_view nodeName) {
  const auto& windows = ui::GUIManager::Instance().UIList();
  // Backwards, so that the window opened last is searched first. Comparing before the decrement
  // lets the unsigned index stop at 0, and an empty list is never entered.
  for (size_t i = windows.size(); i-- > 0;) {
    if (!windows[i] || !windows[i]->IsActive()) continue;
    if (Node* found = FindShown(windows[i]->View()->GetNode(), nodeName)) return found;
  }
  return nullptr;
}

bool Windows::IsShown(std::string_view nodeName) { return Find(nodeName); }

std::string Windows::TextOf(std::string_view nodeName) {
  Node* node = Find(nodeName);
  auto* label = node ? node->GetInChildren<engine::TextGraphic>() : nullptr;
  // A missing node or label gives this text, so a comparison fails with a readable message instead
  // of a crash.
  return label ? *label->text : "(no such text)";
}

static std::string PathOf(const Node& node) {
  return (node.Parent() ? PathOf(*node.Parent()) + "/" : "") + node.Name();
}

void Windows::Click(std::string_view nodeName) {
  Node* node = Find(nodeName);
  if (!node) {
    ADD_FAILURE() << "no window shows a " << nodeName << "; on top is "
                  << ui::GUIManager::Instance().GetTopUIName();
    return;
  }
  const auto& rectangle = engine::RectTransform::Ensure(*node);
  const engine::Vec2 middle = rectangle.LocalRect().Center();
  const engine::Vec2 at =
      node->GetInParent<engine::Canvas>()->WorldToScreen(node->ToWorld({middle.x, middle.y, 0}));
  // So soon it would count as the second of a double tap.
  static struct {
    engine::Ref<Node> on;
    engine::Vec2 at;
    double time = -1;
  } s_last;
  // Concerns only a different node close to the last tap: 0.2 seconds and 100 units after it, this
  // waits and starts over. Setting the time to -1 keeps the second try from being held up again.
  // Tapping the same node twice is let through, so a test can still double-tap on purpose.
  if (s_last.on.Get() != node && (at - s_last.at).Length() < 150 &&
      std::abs(engine::Time::Scaled() - s_last.time) < 0.5) {
    s_last.time = -1;
    Wait(0.5f);
    // The node is looked up afresh, since windows may have changed during the wait.
    return Click(nodeName);
  }
  auto hits = engine::EventSystem::HitsAt(at);
  // The mask gets one short chance to go away; if it is still there, the check below reports it.
  if (!hits.empty() && hits.front().node->Name() == "EventMask") {
    Wait(0.3f);
    hits = engine::EventSystem::HitsAt(at);
  }
  // The topmost hit has to belong to the node. Otherwise the test fails with the path of what
  // covers it, and no tap is sent, though the test itself goes on.
  if (hits.empty() || !hits.front().node->IsChildOf(*node)) {
    ADD_FAILURE() << nodeName << " can't be touched: "
                  << (hits.empty() ? "nothing is there" : PathOf(*hits.front().node) + " lies over it");
    return;
  }
  s_last = {node, at, engine::Time::Scaled()};
  TapAt(at);
}

void Windows::TapAt(engine::Vec2 screen) {
  using Kind = engine::WindowEvent::Kind;
  // Press and release are fed with a step between them, so that the game handles them as separate
  // moments; two more steps let the effect of the release appear.
  engine::Input::Feed({.kind = Kind::PointerDown, .position = screen, .pointer = 0});
  Step();
  engine::Input::Feed({.kind = Kind::PointerUp, .position = screen, .pointer = 0});
  Step(2);
}

}  // namespace tests
