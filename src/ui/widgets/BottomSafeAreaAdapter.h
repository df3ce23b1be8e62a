#pragma once
// Keeps what lies at the lower edge clear of the advert there, and off the edge of very long screens.
//
//   "BottomSafeAreaAdapter": { "CustomBottomPosYOffset": 40 }
#include <optional>

#include "app/EventDispatcher.h"
#include "engine/ui/RectTransform.h"

namespace ui {

// By how much it moves up, or gets lower, while there is an advert.
enum class BannerAdaptPosType {
  Smart,       // by the advert's height
  HalfCustom,  // by PosOffset
  Custom,      // to CustomBannerPos
  None
};
enum class BannerAdaptSizeType { Smart, HalfCustom, Custom, None };
constexpr auto EnumNames(BannerAdaptPosType) { return std::array{"Smart", "HalfCustom", "Custom", "None"}; }
constexpr auto EnumNames(BannerAdaptSizeType) { return std::array{"Smart", "HalfCustom", "Custom", "None"}; }

class BottomSafeAreaAdapter : public engine::Component {
 public:
  BannerAdaptPosType PosType = BannerAdaptPosType::Smart;
  BannerAdaptSizeType SizeType = BannerAdaptSizeType::None;
  float PosOffset = 0, SizeOffset = 0;
  engine::Vec2 CustomBannerPos;
  engine::Vec2 CustomLongScreenBannerPos;  // on screens longer than 16:9; 0, 0: the same
  engine::Vec2 BannerSize;
  float CustomBottomPosYOffset = 0;  // up on very long screens without an advert
  bool KeepRelativePos = false;      // what gets lower keeps its upper edge
  FIELDS(PosType, SizeType, PosOffset, SizeOffset, CustomBannerPos, CustomLongScreenBannerPos, BannerSize,
         CustomBottomPosYOffset, KeepRelativePos)

  void OnEnabled() override;
  void OnDisabled() override;
  void OnStarted() override { Apply(); }

 private:
  struct Layout {
    engine::Vec2 position, offsetMin, size;
    bool operator==(const Layout&) const = default;
  };
  void Apply();
  void ApplyBanner(engine::RectTransform& rectangle, float shape) const;
  void Raise(engine::RectTransform& rectangle, float by) const;
  std::optional<Layout> m_origin;  // without an advert
  bool m_hadBanner = false;
};

namespace event {
inline constexpr app::Event<engine::Node*> OnAdaptBannerEnd{"OnAdaptBannerEnd"};
}

}  // namespace ui
