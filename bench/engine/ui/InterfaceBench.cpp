/*
 * Times the interface on the processor alone, from pointer events to triangles, for a long
 * scrolling list and for a window made anew. Both start from an empty page, add templates as
 * built-in JSON, and run whole frames through the same helper with a reused draw list. The row
 * template is common to both.
 */
#include <benchmark/benchmark.h>

#include "engine/content/Template.h"
#include "engine/draw/DrawList.h"
#include "engine/input/GameInput.h"
#include "engine/input/Input.h"
#include "engine/loop/Loop.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Layout.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Register.h"
#include "engine/ui/ScrollRect.h"

namespace {

using namespace engine;

// One row is four nodes: the row itself, an icon and two texts. The counts of parts below build on
// this.
constexpr const char* kRow = R"({"name": "Row",
  "components": {"Image": {}, "RectTransform": {"size": [1000, 140]}, "Button": {}},
  "children": [
    {"name": "Icon", "components": {"Image": {},
      "RectTransform": {"anchor": "left", "position": [80, 0], "size": [100, 100]}}},
    {"name": "Title", "components": {"Text": {"text": "Somebody"}, "RectTransform": {"anchor": "fill"}}},
    {"name": "Count", "components": {"Text": {"text": "12,345", "fontSize": 40},
      "RectTransform": {"anchor": "right", "position": [-100, 0], "size": [200, 60]}}}]})";

Canvas* MakePage() {
  // The loop and the input are global, so nodes and a finger still held down from an earlier
  // benchmark have to go first.
  Loop::Reset();
  GameInput::Reset();
  RegisterInterface();
  Node* node = Node::Create("Canvas");
  node->Add<GraphicRaycaster>();
  auto* canvas = node->Add<Canvas>();
  Layout::Settle();
  return canvas;
}

// All that a frame costs apart from the graphics chip: pointers, callbacks, layout, triangles.
void RunFrame(Canvas& canvas, DrawList& list) {
  // The order matters: events and callbacks may move or change parts, layout then settles their
  // places, and only settled places give the right triangles.
  EventSystem::Deliver();
  Loop::RunFrame(0.016);
  Layout::Settle();
  list.Start({0, 0, 1080, 1920}, 1);
  canvas.Draw(list);
  list.Finish();
}

// A thousand rows that scroll under a finger: at most 0.5 ms.
void ScrolledList(benchmark::State& state) {
  Canvas* canvas = MakePage();
  Content::AddBuiltIn("templates/List", R"({"name": "List",
    "components": {"RectTransform": {"anchor": "fill", "margin": 40}, "RectMask": {}, "InvisibleGraphic": {},
      "ScrollRect": {"content": "Content", "movement": "Free"}},
    "children": [{"name": "Content", "components": {"RectTransform": {"anchor": "top", "pivot": [0.5, 1],
      "size": [1000, 100]}, "VerticalLayout": {"spacing": 10}, "FitContent": {"height": "Preferred"}}}]})");
  Content::AddBuiltIn("templates/Row", kRow);
  Node* content = Instantiate("List", &canvas->GetNode())->Find("Content");
  for (int i = 0; i < 1000; ++i) Instantiate("Row", content);
  DrawList list;
  // The first layout of all thousand rows happens here, outside the measured loop.
  RunFrame(*canvas, list);
  float y = 500;
  // The finger goes down once and is never lifted, so each later move continues the same drag.
  Input::Feed({.kind = WindowEvent::Kind::PointerDown, .position = {500, y}, .pointer = 0});
  for (auto _ : state) {
    // Seven pixels a frame from 500 up to 1501, the first value past the bound, then back to 500
    // in one jump.
    y = y < 1500 ? y + 7 : 500;
    Input::Feed({.kind = WindowEvent::Kind::PointerMove, .position = {500, y}, .pointer = 0});
    RunFrame(*canvas, list);
  }
  state.counters["triangles"] = double(list.Indices().size() / 3);
  Loop::Reset();
}
BENCHMARK(ScrolledList)->Unit(benchmark::kMicrosecond);

// A window of a hundred parts, from its template to its first triangles: at most 3 ms.
void MadeWindow(benchmark::State& state) {
  Canvas* canvas = MakePage();
  std::string children;
  // 25 rows of four nodes make the hundred parts. The comma goes before each row but the first, as
  // JSON allows none at the end.
  for (int i = 0; i < 25; ++i) children += (i ? "," : "") + std::string(kRow);
  Content::AddBuiltIn("templates/Window",
                      R"({"name": "Window", "components": {"VerticalLayout": {"spacing": 10}},
    "children": [)" + children +
                          "]}");
  // Loaded once, ahead of the loop, so reading the JSON isn't part of the measured time.
  auto made = Load<Template>("Window");
  DrawList list;
  for (auto _ : state) {
    Node* window = made->Instantiate(&canvas->GetNode());
    RunFrame(*canvas, list);
    // Destroyed at once, so the next pass lays out and draws one window and not the leftovers of
    // the last. This is part of the measured time.
    window->DestroyNow();
  }
  Loop::Reset();
}
BENCHMARK(MadeWindow)->Unit(benchmark::kMicrosecond);

}  // namespace
