#pragma once
// The event icons of the home page, in a column at each side. They follow the registry (HomePageIconManager):
// an event that opens or closes changes them at once, but never while they gather what a level has brought.
#include <map>

#include "engine/ui/LayoutGroup.h"
#include "home/HomeIcons.h"
#include "home/icons/HomeIcon.h"

namespace home {

class CollectIcon;

struct UIViewHomePageIconGroup : ui::UIViewBase {
  PARTS(engine::VerticalLayout, Left_rect, Right_rect);
};

struct HomePageIconPlaces {
  engine::Ref<engine::Node> mergeRoot = nullptr;  // of the merge events; without it they stand at the sides
};

class UICtrlHomePageIconGroup
    : public ui::UICtrlBase<UICtrlHomePageIconGroup, UIViewHomePageIconGroup, ui::Shows<HomePageIconPlaces>> {
 public:
  // Between the counters at the top and what begins this high above the lower edge.
  void ScreenAdapter(float topDistance, float bottomDistance);
  static engine::Node* IconAtHome(enIconType type);  // null without home, or such an icon there
  bool IsIconInstantiated(enIconType type) const { return IconOf(type); }

 private:
  void RegisterEvent() override;
  void InitCtrl() override;
  void OnShow() override;
  void Tick() override;

  void OnIconDynamicChange(bool, enIconType) { m_isStale = true; }
  void SayGoodbyes();
  void OnClearAllIcon();
  void OnStartCollect();
  void OnSkipCollect();

  void FollowRegistry();
  engine::Node* ParentOf(const HomepageIconInfo& info) const;
  void DropIconsBut(const std::vector<HomepageIconInfo>& infos);
  void PlaceInOrder();
  std::map<const HomeIcon*, engine::Vec2> Places() const;
  void MoveFrom(const std::map<const HomeIcon*, engine::Vec2>& before);
  void TickIcons();
  void LetOneShine(bool isLeft);
  HomeIcon* IconOf(enIconType type) const;
  engine::Task<> SayThatItIsOver(engine::Ref<HomeIcon> icon, engine::CancelToken alive);
  std::vector<engine::Ref<CollectIcon>> CollectorsInRows() const;
  engine::Task<> Collect(engine::CancelToken alive);

  std::vector<engine::Ref<HomeIcon>> m_icons;  // from the top
  std::vector<engine::Ref<HomeIcon>> m_gone;   // those that have said goodbye: the others close up
  bool m_isStale = true;                       // the registry may say otherwise
  bool m_isCollecting = false;
  float m_untilTick = 0;
};

}  // namespace home
