#pragma once
// The wall of TNT below a board that has another one under it. It counts the targets that are still to be
// collected: each sends a spark down to it. When all are there and the board rests it is blown up, and the
// pieces fall through.
#include <functional>

#include "board/falling/Delay.h"
#include "board/view/BlockerMono.h"
#include "engine/base/Math.h"

namespace board {

class Blocker;
class TiledMap;

class WallTntBlocker {
 public:
  void Build(TiledMap& map);  // and counts what the board asks for
  void Destroy();
  bool IsBuilt() const { return m_isBuilt; }
  int NeedCollectCount() const { return m_needCollectCount; }

  void Collect(const Blocker& blocker, int count);
  void ChangeCount(int count);               // the board asks for so many more
  void Explode(std::function<void()> then);  // once the last spark has arrived

 private:
  void ShowSpark(engine::Vec3 from, float seconds);
  void OnSparkArrived(int count);
  void Blast();
  bool m_isBuilt = false;
  engine::Vec3 m_tntPos;       // on the board
  int m_needCollectCount = 0;  // that it shows
  int m_sparks = 0;            // on their way
  TiledMap* m_map = nullptr;
  engine::Ref<BlockerMono> m_mono;  // empty while the board isn't shown
  Delay m_timer;
};

}  // namespace board
