#pragma once
// A golden pin. Most slide out when they are pulled and are gone; some slide back and forth. One that another holds fast only
// shakes until that one is out of the way.
//
//   pin->OnPinClicked();
#include <array>
#include <string>

#include "engine/base/Fields.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/motion/Tween.h"
#include "engine/physics/Body.h"

namespace minigames {

enum class PinType { RemovablePin, OpenClosePin };
constexpr auto EnumNames(PinType) { return std::array{"RemovablePin", "OpenClosePin"}; }
enum class PinState { Open, Close, Animating };
constexpr auto EnumNames(PinState) { return std::array{"Open", "Close", "Animating"}; }

class DefaultPin : public engine::Component {
 public:
  std::string pinId;  // as orders of pulling name it
  PinType type = PinType::RemovablePin;
  engine::Ref<DefaultPin> dependencyPin;  // has to be in this state first
  PinState dependencyPinState = PinState::Open;
  float moveLength = 2;  // of one that opens and closes
  bool defaultOpen = false;
  engine::Ref<engine::SpriteRenderer> shaft, glow;  // as long as the body, and some more
  engine::Ref<engine::SpriteRenderer> shade;        // the same, on the wall behind
  engine::Ref<engine::Node> ring;                   // at its outer end
  engine::Ref<engine::Node> lock;                   // while another pin holds it
  FIELDS(pinId, type, dependencyPin, dependencyPinState, moveLength, defaultOpen, shaft, glow, shade, ring,
         lock)

  void OnPinClicked();
  PinState State() const { return m_state; }
  bool HasOperated() const { return m_hasOperated; }  // it was touched
  bool IsThere() const { return type == PinType::OpenClosePin || m_state == PinState::Close; }
  bool DependencyStateFulfill() const {
    return !dependencyPin || dependencyPin->State() == dependencyPinState;
  }
  float DistanceTo(engine::Vec2 point) const;  // in the world; 0 on it
  void ShowGuide();
  void HideGuide();

  void OnCreated() override;
  void OnFixed() override;

 private:
  engine::Vec3 GetMoveDelta(float length) const;  // along itself
  engine::Vec3 RestingPlace() const;              // closed or open
  void Remove();
  void Toggle();
  void Shake();
  void FitParts();

  engine::Vec3 m_closed;  // where it holds
  PinState m_state = PinState::Close;
  bool m_hasOperated = false;
};

}  // namespace minigames
