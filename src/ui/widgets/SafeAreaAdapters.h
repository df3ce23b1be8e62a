#pragma once
// Keep bars and panels clear of the phone's cut-out at the top and of the advert at the bottom.
#include <optional>
#include <vector>

#include "engine/ui/RectTransform.h"

namespace ui {

enum class SafeAreaUIType { WholeArea, ExtendedAreaWithSlicedBG, ExtendedAreaWithExtendedBG };

// Moves a bar at the top down, or lets its ground grow up to the edge.
class TopSafeAreaAdapter : public engine::Component {
 public:
  static constexpr float TabletRate = 1.6f;  // screens this much higher than wide, or less, have no cut-out

  SafeAreaUIType Type = SafeAreaUIType::WholeArea;
  engine::Ref<engine::Node> ExtendArea;  // more ground, while there is something to cover
  float ExtraDistance = 0;
  FIELDS(Type, ExtendArea, ExtraDistance)

  void OnEnabled() override;
  void OnDisabled() override;
  void OnStarted() override;

 private:
  struct Layout {
    engine::Vec2 position, offsetMax, size, pivot;
  };
  void Apply();
  void Shift(engine::RectTransform& rectangle, float by) const;
  std::optional<Layout> m_origin;
  float m_top = 0;  // where it was put,
  engine::Vec2 m_page;
  float m_cutOut = 0;  // and for which page
};

// Puts a panel in the middle of the room that is left, and shrinks one that doesn't fit.
class UICenterHelper : public engine::Component {
 public:
  engine::Ref<engine::RectTransform> rect;
  FIELDS(rect)

  // The interval is what has to stay free below the panel.
  void SetCenter(float topSafeAreaHeight, float extraBottomOffset = 0, float bottomInterval = 0);
  void Refresh();

 private:
  float m_topSafeAreaHeight = 0, m_extraBottomOffset = 0, m_bottomInterval = 0;
};

// The game doesn't use this yet.
// Fits a panel of several parts, one below the other; on high screens they move apart.
class UIInstructionAdapter : public engine::Component {
 public:
  engine::Ref<engine::RectTransform> rect;
  std::vector<engine::Ref<engine::RectTransform>> SpliteGroup;  // from the top
  FIELDS(rect, SpliteGroup)

  void OnCreated() override;
  void OnEnabled() override;

 private:
  std::vector<engine::Vec2> m_originPosition;
};

}  // namespace ui
