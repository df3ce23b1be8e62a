/*
 * Keeps one panel for each role id, makes it when that role first speaks and uses it again
 * afterwards. Showing goes through PanelOf, which may make a panel; hiding only looks up what is
 * there already.
 */
#include "exploration/land/BubbleManager.h"

#include "app/device/AudiosManager.h"
#include "engine/content/Template.h"
#include "exploration/land/LandPin.h"
#include "exploration/land/RoleManager.h"

namespace exploration {

BubblePanel* BubbleManager::PanelOf(int roleId) {
  // This adds an empty entry even when no panel can be made below. The next call then simply tries
  // again, and HideBubble has to test the entry as well as find it.
  engine::Ref<BubblePanel>& panel = m_panels[roleId];
  if (panel) return panel.Get();
  const RoleManager* roles = RoleManager::Instance();
  const IRoleBase* role = roles ? roles->GetRole(roleId) : nullptr;
  engine::Node* mouth = role ? role->BubbleAttachPoint() : nullptr;
  engine::Node* layer = LandPin::Layer();
  engine::Node* node = mouth && layer ? engine::Instantiate("BubblePanel", layer) : nullptr;
  if (!node) return nullptr;
  node->Get<LandPin>()->SetTarget(*mouth);
  panel = node->Get<BubblePanel>();
  return panel.Get();
}

void BubbleManager::ShowBubble(int roleId, const std::string& text, float duration) {
  BubblePanel* panel = PanelOf(roleId);
  if (!panel) return;
  app::AudiosManager::Instance().PlayAudioByName("Audio_UI_Fogexploration_ChatBub", 1);
  panel->Show(text, duration);
}

void BubbleManager::HideBubble(int roleId) {
  const auto panel = m_panels.find(roleId);
  if (panel != m_panels.end() && panel->second) panel->second->Hide();
}

void BubbleManager::HideAllBubbles() {
  for (const auto& [roleId, panel] : m_panels) HideBubble(roleId);
}

}  // namespace exploration
