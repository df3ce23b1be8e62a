#pragma once
// The game doesn't use this yet.
// Tints an interface graphic and makes it brighter or darker, on top of its own colour.
#include "engine/ui/Graphic.h"

namespace core {

class UIColorEffect : public engine::MeshEffect, public engine::PropertyOwner {
 public:
  engine::Property<bool> EnableEffect{this, true};
  engine::Property<bool> EnableColorAdjust{this, true};
  engine::Property<engine::Color> ColorMultiplier{this};
  engine::Property<bool> EnableBrightness{this, false};
  FIELDS(EnableEffect, EnableColorAdjust, ColorMultiplier, EnableBrightness, m_brightness)

  float Brightness() const { return m_brightness; }
  void SetBrightness(float brightness);  // 0 to 2; a change of 0.01 or less is ignored
  void SetColorMultiplier(engine::Color color) { ColorMultiplier = color; }
  void SetAlpha(float alpha) { ColorMultiplier = ColorMultiplier->WithAlpha(engine::Clamp01(alpha)); }
  void SetEnabled(bool enabled) { EnableEffect = enabled; }
  void ResetToDefault();

  void ModifyMesh(engine::GraphicMesh& mesh) override;
  void OnPropertyChanged(engine::Effect) override { SetDirty(); }

 private:
  float m_brightness = 1;
};

}  // namespace core
