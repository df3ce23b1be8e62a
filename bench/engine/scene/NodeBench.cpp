#include <benchmark/benchmark.h>

#include "engine/loop/Loop.h"
#include "engine/scene/Node.h"

namespace {

using namespace engine;

struct Piece : Component {
  void OnFixed() override {}
};
struct Look : Component {
  void OnFrame() override {}
};
struct Tag : Component {};

// 10,000 objects with three components, made and destroyed: at most 10 ms, with their parent or one by one,
// the last first. From the first on it takes longer, as each leaves a gap in a long list of siblings.
void MadeAndDestroyed(benchmark::State& state) {
  const bool withParent = state.range(0);
  Loop::Reset();
  std::vector<Node*> nodes(10000);
  for (auto _ : state) {
    Node* parent = Node::Create("parent");
    for (Node*& node : nodes) {
      node = Node::Create("piece", parent);
      node->Add<Piece>();
      node->Add<Look>();
      node->Add<Tag>();
    }
    for (size_t i = nodes.size(); i-- > 0 && !withParent;) nodes[i]->Destroy();
    parent->Destroy();
    Loop::RunFrame(0);
  }
  Loop::Reset();
}
BENCHMARK(MadeAndDestroyed)->ArgName("with parent")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

}  // namespace
