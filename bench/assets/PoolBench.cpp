/*
 * Times a hundred pieces popped from the shared pool onto one board node and then pushed back.
 */
#include <benchmark/benchmark.h>

#include "assets/ResourcePool.h"
#include "engine/content/Content.h"

namespace {

// A board's worth of objects comes and goes.
void PopAndPush100(benchmark::State& state) {
  engine::Content::AddBuiltIn("templates/BenchPiece", "{}");
  auto& pool = assets::ResourcePool::Instance();
  engine::Node* board = engine::Node::Create("Board");
  std::vector<engine::Node*> pieces(100);
  for (auto _ : state) {
    // The whole hundred is out before the first returns, so a single reused object can't serve a
    // round.
    for (auto& piece : pieces) piece = pool.Pop("BenchPiece", board);
    for (auto* piece : pieces) pool.Push("BenchPiece", piece);
  }
  board->Destroy();
}
BENCHMARK(PopAndPush100)->Unit(benchmark::kMicrosecond);

}  // namespace
