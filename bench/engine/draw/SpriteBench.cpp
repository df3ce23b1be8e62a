/*
 * Times the processor's work on moving sprites without opening a window. Nodes are moved while the
 * clock is stopped; then the draw order is settled, drawn into a reused list and finished into
 * batches, whose number is reported.
 */
#include <benchmark/benchmark.h>

#include "engine/draw/Camera.h"
#include "engine/draw/Drawing.h"
#include "engine/draw/DrawList.h"
#include "engine/draw/DrawOrder.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/loop/Loop.h"
#include "engine/scene/Node.h"

namespace {

using namespace engine;

// Ten thousand moving sprites of one page: our own time from their places to triangles ready for the graphics
// chip. At most 1 ms.
void MovingSprites(benchmark::State& state) {
  Loop::Reset();
  auto page = Texture::Create(Picture(1024, 1024, {255, 255, 255, 255}));
  std::vector<Asset<Sprite>> sprites;
  // Sixteen cells of 64 pixels fill the page's width of 1,024, so the sprites differ but share one
  // texture.
  for (int i = 0; i < 16; ++i) sprites.push_back(Sprite::Create(page, {float(i * 64), 0, 64, 64}));
  std::vector<Node*> nodes;
  for (int i = 0; i < 10000; ++i) {
    Node* node = Node::Create("sprite");
    auto* renderer = node->Add<SpriteRenderer>();
    renderer->sprite = sprites[size_t(i) % sprites.size()];
    renderer->sortingOrder = i % 7;
    nodes.push_back(node);
  }
  DrawList list;
  float time = 0;
  size_t batches = 0;
  for (auto _ : state) {
    state.PauseTiming();
    time += 0.016f;
    for (size_t i = 0; i < nodes.size(); ++i) {
      nodes[i]->SetLocalPosition({std::sin(time + float(i)) * 5, std::cos(time * 0.7f + float(i)) * 9});
    }
    state.ResumeTiming();
    DrawOrder::Settle();
    // The view reaches 5.4 to each side and 9.6 up and down, while the sprites swing by 5 and 9,
    // so their centres stay inside it.
    list.Start({-5.4f, -9.6f, 10.8f, 19.2f}, 100);
    DrawOrder::Draw(list, {}, ~0u);
    batches = list.Finish().size();
  }
  state.counters["draw calls"] = double(batches);
  Loop::Reset();
}
BENCHMARK(MovingSprites)->Unit(benchmark::kMillisecond);

}  // namespace
