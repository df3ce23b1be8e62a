#include <benchmark/benchmark.h>

#include "engine/draw/Camera.h"
#include "engine/draw/Drawing.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/Engine.h"
#include "engine/loop/Loop.h"
#include "engine/motion/Animation.h"
#include "engine/scene/Node.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/TextGraphic.h"
#include "engine/window/Window.h"

namespace {

using namespace engine;

// A level that waits for the player: 300 sprites, half of them with an animation that has ended, and 60 parts
// of the interface over them. The whole frame, at most 0.1 ms: nothing changes, so nothing is drawn.
void StillFrame(benchmark::State& state) {
  Engine::Start({.window = {.width = 540, .height = 960, .offscreen = true}, .sound = false});
  auto* camera = Node::Create("Camera")->Add<Camera>();
  auto page = Texture::Create(Picture(64, 64, {255, 255, 255, 255}));
  const Asset<Sprite> sprite = Sprite::Create(page);
  for (int i = 0; i < 300; ++i) {
    Node* node = Node::Create("Piece");
    node->SetLocalPosition({float(i % 9) - 4, float(i / 9 % 9) - 4});
    auto* renderer = node->Add<SpriteRenderer>();
    renderer->sprite = sprite;
    renderer->sortingOrder = i / 81;
    if (i % 2) node->Add<Animation>();
  }
  auto* canvas = Node::Create("Canvas")->Add<Canvas>();
  canvas->camera = camera;
  canvas->GetNode().Add<GraphicRaycaster>();
  for (int i = 0; i < 20; ++i) {
    Node* button = Node::Create("Button", &canvas->GetNode());
    button->Add<Image>()->Rectangle().SetAnchoredPosition({0, float(i) * 90 - 900});
    button->Add<Button>();
    Node::Create("Icon", button)->Add<Image>();
    Node::Create("Label", button)->Add<TextGraphic>()->text = "Play";
  }
  for (int i = 0; i < 10; ++i) Loop::RunFrame(0.016);
  for (auto _ : state) Loop::RunFrame(0.016);
  if (Drawing::HasChanged()) state.SkipWithError("it was drawn again");
  Engine::Stop();
}
BENCHMARK(StillFrame)->Unit(benchmark::kMicrosecond);

// Ten thousand moving sprites on a phone's screen, from their places to the finished picture. The graphics
// chip draws a frame while the processor works on the next one.
void MovingFrame(benchmark::State& state) {
  Engine::Start({.window = {.width = 1080, .height = 1920, .offscreen = true}, .sound = false});
  Node::Create("Camera")->Add<Camera>();
  const auto page = Texture::Create(Picture(64, 64, {255, 255, 255, 255}));
  const Asset<Sprite> sprite = Sprite::Create(page);
  std::vector<Node*> nodes;
  for (int i = 0; i < 10000; ++i) {
    nodes.push_back(Node::Create("Piece"));
    nodes.back()->SetLocalScale(0.1f);
    nodes.back()->Add<SpriteRenderer>()->sprite = sprite;
  }
  float time = 0;
  for (auto _ : state) {
    time += 0.016f;
    for (size_t i = 0; i < nodes.size(); ++i) {
      nodes[i]->SetLocalPosition({std::sin(time + float(i)) * 5, std::cos(time * 0.7f + float(i)) * 9});
    }
    Loop::RunFrame(0.016);
    Window::Present(Drawing::HasChanged());
  }
  Engine::Stop();
}
BENCHMARK(MovingFrame)->Unit(benchmark::kMillisecond)->UseRealTime()->MeasureProcessCPUTime();

}  // namespace
