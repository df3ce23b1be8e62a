/*
 * Measures what a window costs on the processor: once from its opening to the first drawn frame,
 * once while a long list in it scrolls. Start sets up engine, content and window manager, with the
 * window's layout generated as text by DrawWindow. Both benchmarks then open the same window
 * through the manager and pass through RunFrame, which steps the loop and collects the triangles
 * of all canvases. Each begins with Start and ends with a reset of the loop, so neither builds on
 * the other.
 */
#include <benchmark/benchmark.h>

#include <filesystem>

#include "core/Register.h"
#include "engine/draw/DrawList.h"
#include "engine/Engine.h"
#include "engine/files/Files.h"
#include "engine/loop/Loop.h"
#include "engine/ui/ScrollRect.h"
#include "ui/core/UICtrlBase.h"
#include "ui/core/UIList.h"
#include "ui/core/WindowList.h"

namespace {

using namespace ui;

// The names of the parts are those of the nodes in DrawWindow; change them in both places
// together.
struct Row : PartGroup {
  IMAGES(Icon);
  TEXTS(Name, Count);
  BUTTONS(ClaimBtn);
};
struct UIViewBench : UIViewBase {
  BUTTONS(CloseBtn);
  LIST_OF(Row, Rows);
  PARTS(UIList, Players);
};
class UICtrlBench : public UICtrlBase<UICtrlBench, UIViewBench> {
 public:
  void RegisterEvent() override {
    // Every row's button gets its handler, so that the cost of connecting 25 of them is part of
    // the opening.
    for (const auto& row : uiview->Rows) AddUIClickEvent(row->ClaimBtn, [this] { Destroy(); });
  }
  UIList& Players() { return *uiview->Players; }
};

// Its rows have a hundred parts.
std::string DrawWindow() {
  std::string rows;
  for (int i = 0; i < 25; ++i) {
    // 25 rows with 4 named children each make the 100 parts. The comma stands before each row but
    // the first, which keeps the array valid JSON.
    rows += std::string(i ? "," : "") + R"({ "use": "ListRow", "name": "Row", "children": [
      { "use": "Picture", "name": "Icon" },
      { "use": "Caption", "name": "Name", "components": { "FitContent": { "height": "None" } } },
      { "use": "Caption", "name": "Count", "components": { "FitContent": { "height": "None" } } },
      { "use": "ButtonGreen", "name": "ClaimBtn" } ] })";
  }
  const char* window =
      R"({ "components": { "RectTransform": { "anchor": "fill", "margin": 0 } }, "children": [
    { "use": "ButtonRed", "name": "CloseBtn" }, { "use": "ScrollList", "name": "Players" },
    { "name": "Rows", "components": { "RectTransform": { "size": [740, 1500] }, "VerticalLayout": {} },
      "children": [)";
  return window + rows + "] } ] }";
}

// With the game's content, as the target "content" packs it, and the plain lists of the tests.
GUIManager& Start() {
  engine::Loop::Reset();
  engine::Content::Reset();
  engine::Engine::Connect();
  core::RegisterComponents();
  WindowList::All().Add<UICtrlBench>();
  const auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
  engine::Content::Mount((folder / "content" / "game.pack").string());
  // ListRow and ScrollList are used by name in the text of DrawWindow, so they are added before
  // any window is opened. Their folder is found from the executable, too, two levels above its
  // own.
  for (const std::string list : {"ListRow", "ScrollList"})
    engine::Content::AddBuiltIn(
        "templates/" + list,
        *engine::Files::Read((folder / "../../tests/ui/templates" / (list + ".json")).string()));
  engine::Content::AddBuiltIn("templates/UICtrlBench", DrawWindow());
  engine::Node* canvas = engine::Node::Create("Canvas");
  canvas->Add<engine::Canvas>();
  canvas->SetTag("middlecanvas");
  GUIManager::Instance().Start(canvas);
  return GUIManager::Instance();
}

// All that a frame costs apart from the graphics chip.
void RunFrame(engine::DrawList& list) {
  engine::Loop::RunSteps(1);
  list.Start({0, 0, 1080, 1920}, 1);
  for (engine::Canvas* canvas : engine::Canvas::All()) canvas->Draw(list);
  list.Finish();
}

// A window with a hundred parts, from nothing to its first frame: at most 3 ms.
void OpenedWindow(benchmark::State& state) {
  GUIManager& manager = Start();
  engine::DrawList list;
  for (auto _ : state) {
    auto* window = manager.OpenUI<UICtrlBench>();
    RunFrame(list);
    // Closing isn't part of the measure. The extra frame lets the loop take a step after it,
    // before the clock runs again.
    state.PauseTiming();
    window->DestroyImmediately();
    RunFrame(list);
    state.ResumeTiming();
  }
  engine::Loop::Reset();
}
BENCHMARK(OpenedWindow)->Unit(benchmark::kMicrosecond);

// A list of a thousand rows that glides in a window: at most 0.5 ms a frame.
void ScrolledWindow(benchmark::State& state) {
  UIList& players = Start().OpenUI<UICtrlBench>()->Players();
  players.CreateItems(1000);
  engine::DrawList list;
  // The opening and the making of a thousand rows fall into this frame, outside the measured loop.
  RunFrame(list);
  auto* scroll = players.GetNode().Get<engine::ScrollRect>();
  float place = 1;
  for (auto _ : state) {
    // Goes from 1 down to 0.1 in steps of 0.0005, about 1800 frames, then jumps back to 1. With a
    // thousand rows a step is about half a row, so new rows keep coming into view.
    place = place > 0.1f ? place - 0.0005f : 1;
    scroll->SetNormalizedPosition({0, place});
    RunFrame(list);
  }
  // Of the last frame only; three indices make one triangle.
  state.counters["triangles"] = double(list.Indices().size() / 3);
  engine::Loop::Reset();
}
BENCHMARK(ScrolledWindow)->Unit(benchmark::kMicrosecond);

}  // namespace
