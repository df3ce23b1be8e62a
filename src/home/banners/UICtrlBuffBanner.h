#pragma once
// The carousel of event banners below a level's card. It turns by itself, there and back, and follows the
// finger. A banner is a window of a few lines:
//
//   class UICtrlBuffBannerStreak
//       : public ui::UICtrlBase<UICtrlBuffBannerStreak, UIViewBuffBannerStreak,
//                               home::UICtrlBuffBannerActivityBase> {
//     void OnShow() override { uiview->Count->SetString(...); }
//   };
//
// with a template that uses "EventBanner", and a line for ActBannerList (ActBannerManager.h).
#include "home/banners/ActBannerManager.h"
#include "home/banners/BannerPages.h"
#include "ui/core/UICtrlBaseClock.h"

namespace home {

class UICtrlBuffBannerActivityBase : public ui::UICtrlBaseClock {
 public:
  virtual void OnParentOpenAnimationEnd() {}  // the carousel has come in: what moves may begin
};

struct BuffBannerData {
  std::vector<const ActBanner*> banners;
};

class UICtrlBuffBanner
    : public ui::UICtrlBase<UICtrlBuffBanner, UIViewBuffBanner, ui::Shows<BuffBannerData>> {
 public:
  // Null while no event has a banner there.
  static level::EventPanelPtr Open(engine::Node& place, level::PopPositionType position);

  void HideBanner(ActBannerType type);  // the others stay
  // Off while one hands out a reward.
  void SetAutoScrollEnable(bool enable) { m_turns.SetAutoScrollEnable(enable); }
  void OnWindowOpened();  // the card has come in
  bool Shows(const std::vector<const ActBanner*>& banners) const { return m_data.banners == banners; }

 private:
  struct Page {
    ActBannerType type;
    engine::Ref<UICtrlBuffBannerActivityBase> banner;
  };
  void InitCtrl() override;
  void Tick() override { m_turns.Tick(); }
  bool TakesTaps() const override { return true; }

  std::vector<Page> m_pages;
  BannerPages m_turns;
};

}  // namespace home
