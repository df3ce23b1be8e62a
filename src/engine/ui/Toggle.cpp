/*
 * Switches on or off at a click and keeps the rest of its group off. A click only assigns isOn;
 * OnPropertyChanged then shows the mark, switches the others off and tells Changed.
 */
#include "engine/ui/Toggle.h"

#include "engine/scene/Node.h"

namespace engine {

Toggle* ToggleGroup::Active() const {
  for (Toggle* toggle : m_toggles) {
    if (toggle->isOn) return toggle;
  }
  return nullptr;
}

void Toggle::OnEnabled() {
  Selectable::OnEnabled();
  if (group) group->m_toggles.push_back(this);
  if (mark) mark->SetActive(isOn);
}

void Toggle::OnDisabled() {
  if (group) std::erase(group->m_toggles, this);
  Selectable::OnDisabled();
}

void Toggle::OnPointerClick(PointerEvent& event) {
  if (event.button != 0 || !IsInteractable()) return;
  if (isOn && group && !group->allowNone) return;
  isOn = !isOn;
}

void Toggle::OnPropertyChanged(Effect effect) {
  if (effect != Effect::Value) return Selectable::OnPropertyChanged(effect);
  if (mark) mark->SetActive(isOn);
  if (isOn && group) {
    // A copy, since handlers told by the others may enable or disable toggles and so change the
    // group's list during the loop.
    const std::vector<Toggle*> others = group->m_toggles;
    for (Toggle* other : others) {
      if (other != this) other->isOn = false;
    }
  }
  Changed.Notify("Changed", isOn);
}

}  // namespace engine
