#pragma once
// More views of one obstacle, beside its own: a piece of track in each cell, whoever walks on it. The board's
// view lends them; while it isn't shown there are none. A member; the obstacle clears it in its OnDestroyObj.
#include <string_view>
#include <vector>

#include "board/view/BlockerMono.h"

namespace board {

class ExtraViews {
 public:
  BlockerMono* Add(engine::Vec3 at, int order, std::string_view prefabName = {});  // null when there are none
  void RemoveFirst() { Remove(0); }
  void RemoveLast() { Remove(m_views.size() - 1); }
  void Clear();
  size_t Count() const { return m_views.size(); }
  BlockerMono& operator[](size_t index) const { return *m_views[index]; }
  BlockerMono& Last() const { return *m_views.back(); }

 private:
  void Remove(size_t index);  // nothing beyond the last

  std::vector<engine::Ref<BlockerMono>> m_views;
};

}  // namespace board
