#pragma once
// Banners side by side that turn by themselves, there and back, and follow the finger; dots tell which one is seen.
// A window with the parts below holds one:
//
//   void InitCtrl() override { ...; m_pages.Show(*uiview, count); }
//   void Tick() override { m_pages.Tick(); }
#include "ui/core/UIViewBase.h"
#include "ui/widgets/lists/PageView.h"

namespace home {

struct UIViewBuffBanner : ui::UIViewBase {
  PARTS(ui::PageView, Scroller);
  PARTS(engine::RectTransform, AdapterRoot, BuffBannerRoot);
  NODES(DotContainer);
  LIST_OF(engine::Node, DotList);
  PARTS(engine::RectTransform, ChoosedDot);
};

class BannerPages {
 public:
  void Show(UIViewBuffBanner& view, int count);
  void Tick();
  void SetAutoScrollEnable(bool enable) { m_autoScrollSwitch = enable; }
  std::function<void(int page)> OnTurnedByPlayer;

 private:
  void OnPageChanged(int page);
  void ToCycle();
  void HideOthers();
  engine::Ref<UIViewBuffBanner> m_view;
  int m_count = 0;
  float m_autoTimer = 0;
  bool m_autoScrollSwitch = true, m_isClockwise = true, m_isDragged = false;
  bool m_areOthersHidden = false;
};

}  // namespace home
