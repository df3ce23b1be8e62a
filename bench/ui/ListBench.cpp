/*
 * Times single frames of an endless list while its content moves to and fro. Canvas, list and
 * content are built by hand and the list gets a function that makes its rows; then each pass
 * shifts the content and runs one step of the loop. The loop is reset before and after, since it
 * is shared with other benchmarks in the process.
 */
#include <benchmark/benchmark.h>

#include "core/Register.h"
#include "engine/Engine.h"
#include "engine/loop/Loop.h"
#include "engine/ui/Canvas.h"
#include "ui/widgets/lists/GUIInfiniteScrollView.h"

namespace {

using namespace ui;

struct Row : engine::Component, IInfiniteScrollViewItem {
  engine::RectTransform* Rect() const override { return engine::RectTransform::Of(GetNode()); }
};

// The far end of a list of ten thousand rows, which are measured anew for every place: at most 0.5 ms a
// frame.
void EndlessList(benchmark::State& state) {
  engine::Loop::Reset();
  engine::Engine::Connect();
  core::RegisterComponents();
  engine::Node* node =
      engine::Node::Create("List", &engine::Node::Create("Canvas")->Add<engine::Canvas>()->GetNode());
  auto& content = engine::RectTransform::Ensure(*engine::Node::Create("Content", node));
  engine::RectTransform::Ensure(*node).SetSize({700, 1000});
  node->Add<engine::ScrollRect>()->content = &content;
  auto* list = node->Add<GUIInfiniteScrollView>();
  list->InitWithIndex(10000, 9000, [](engine::Node* root) {
    engine::Node* row = engine::Node::Create("Row", root);
    engine::RectTransform::Ensure(*row).SetSize({700, 120});
    return row->Add<Row>();
  });
  // A quarter of a row of 120, with the sign turned each time: the content is at y + 30, then at y
  // again, and never drifts away from its place however many passes there are.
  float by = 30;
  for (auto _ : state) {
    content.SetAnchoredPosition({0, content.GetAnchoredPosition().y + by});
    by = -by;
    engine::Loop::RunSteps(1);
  }
  engine::Loop::Reset();
}
BENCHMARK(EndlessList)->Unit(benchmark::kMicrosecond);

}  // namespace
