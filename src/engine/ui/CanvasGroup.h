#pragma once
// Fades its node with all below it, and decides whether the pointer reaches them. Groups add up: what lies in
// two half-faded groups is at a quarter. At alpha 0 nothing is drawn or hit, but everything stays alive.
#include "engine/base/Fields.h"
#include "engine/scene/Animatable.h"
#include "engine/scene/Component.h"
#include "engine/ui/Property.h"

namespace engine {

class CanvasGroup final : public Component, public Fadable, public PropertyOwner {
 public:
  float alpha = 1;
  Property<bool> interactable{this, true};  // false: buttons and the like below it are switched off
  bool blocksRaycasts = true;               // false: the pointer reaches what lies behind
  bool ignoreParentGroups = false;          // starts anew, whatever the groups above say
  FIELDS(alpha, interactable, blocksRaycasts, ignoreParentGroups)

  float GetAlpha() const override { return alpha; }
  void SetAlpha(float value) override { alpha = value; }
  void OnPropertyChanged(Effect) override;
  void OnAttached() override;
  void OnEnabled() override;
  void OnDisabled() override;

  // What all groups at and above a node come to.
  struct State {
    float alpha = 1;
    bool interactable = true, blocksRaycasts = true;
    void Add(const CanvasGroup& group);
    State Below(const CanvasGroup& group) const;
  };
  static State At(const Node& node);
};

}  // namespace engine
