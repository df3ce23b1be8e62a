#pragma once
// Who is on the land can speak: BubbleManager::Instance().ShowBubble(roleId, text, 3);
#include <map>

#include "core/SingletonBase.h"
#include "exploration/land/BubblePanel.h"

namespace exploration {

class BubbleManager : public core::SingletonBase<BubbleManager> {
 public:
  // Nothing for somebody who isn't there.
  void ShowBubble(int roleId, const std::string& text, float duration);

  // --- the game doesn't call these yet ---
  void HideBubble(int roleId);
  void HideAllBubbles();

 private:
  BubblePanel* PanelOf(int roleId);
  std::map<int, engine::Ref<BubblePanel>> m_panels;  // they go with the land
};

}  // namespace exploration
