#pragma once
// What it still takes to clear the obstacles of each kind. Most cost their hit points; KindWork.cpp lists the
// others. Made anew for each question, as the board changes:
//
//   BoardWork(map).Left(targets)
#include <map>
#include <vector>

namespace config {
struct TargetData;
}

namespace board {

class Blocker;
class Tiled;
class TiledMap;

class BoardWork {
 public:
  explicit BoardWork(TiledMap& map);
  // Of these, and of what stands in the way.
  float Left(const std::vector<config::TargetData>& targets) const;
  float LeftOf(const config::TargetData& target) const;

  // --- for the rules ---
  using Kind = bool (*)(int id);
  float Hits(Kind kind) const;  // left on all of these; one over several cells counts once
  int Count(Kind kind) const;
  int Count(int id) const;
  float Costs(Kind kind) const;  // by CompletionCosts.h; of a group that breaks together once
  int Drops(int id) const;       // still to come in
  const std::vector<Blocker*>& All() const { return m_all; }
  TiledMap& Map() const { return m_map; }

 private:
  TiledMap& m_map;
  std::vector<Blocker*> m_all;
};

int WorkGroup(int id);  // the kind as which it is counted: a machine as the cream that it makes

}  // namespace board
