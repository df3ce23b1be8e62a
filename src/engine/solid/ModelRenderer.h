#pragma once
// Shows a model at its node. Every SolidCamera sees it.
#include <vector>

#include "engine/base/Fields.h"
#include "engine/content/Content.h"
#include "engine/scene/Animatable.h"
#include "engine/scene/Component.h"
#include "engine/solid/Model.h"

namespace engine {

class ModelRenderer : public Component, public Tintable {
 public:
  Asset<Model> model;
  Color color;         // multiplies the model's own
  bool hides = false;  // can't be seen, and hides what lies behind it: a hill of the page's picture
  FIELDS(model, color, hides)

  Box Bounds() const;  // in the world
  Color GetColor() const override { return color; }
  void SetColor(Color value) override { color = value; }

  static const std::vector<ModelRenderer*>& All();  // that are running, in the order in which they came
  void OnEnabled() override;
  void OnDisabled() override;
};

}  // namespace engine
