#pragma once
// What lies behind a dark sheet over the whole window, as home does behind a card, is painted small and stretched, and only
// some times a second: through the dark nobody sees it. DrawList notices such sheets, Drawing paints what lies behind them;
// nobody else has to think of it.
#include <span>
#include <vector>

#include "engine/draw/DrawList.h"

namespace engine {

class RenderTexture;

// Those in the picture of one camera.
class Veils {
 public:
  struct Behind {
    DrawList list;  // the sheet itself comes last
    RenderTexture* picture = nullptr;
  };
  static void StartFrame(Vec2 pageSize);  // in pixels

  void Start() { m_count = 0; }
  void Lay(DrawList& list);  // over all that it holds: it begins anew with a picture of that
  // The furthest first. Each shows the picture of the one before it.
  std::span<Behind> All() { return std::span(m_behind).first(m_count); }
  bool IsEmpty() const { return m_count == 0; }
  bool ShowSameAs(const Veils& other) const;
  // Adds what lies behind them, wherever it moves, and how dark they are.
  uint64_t Things(uint64_t before) const;

 private:
  std::vector<Behind> m_behind;  // at least as many as the count, for their memory
  size_t m_count = 0;
};

}  // namespace engine
