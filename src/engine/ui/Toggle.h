#pragma once
// The game doesn't use this yet.
// On or off, by a click. Of the toggles that share a group, one is on.
#include "engine/ui/Selectable.h"

namespace engine {

class Toggle;

class ToggleGroup final : public Component {
 public:
  bool allowNone = false;  // whether a click on the one that is on switches it off
  FIELDS(allowNone)
  Toggle* Active() const;  // null when none is on

 private:
  friend class Toggle;
  std::vector<Toggle*> m_toggles;  // running ones
};

class Toggle : public Selectable, public PointerClickHandler {
 public:
  Property<bool, Effect::Value> isOn{this};
  Ref<Node> mark;  // shown while it is on
  Ref<ToggleGroup> group;
  FIELDS_AND(Selectable, isOn, mark, group)

  HandlerList<bool> Changed;  // by the player or by code

  void OnPointerClick(PointerEvent& event) override;
  void OnPropertyChanged(Effect effect) override;
  void OnEnabled() override;
  void OnDisabled() override;
};

}  // namespace engine
