#pragma once
// What the card before a level and that of a lost one have in common: a title, targets, boosters to choose
// from, the buttons, and the panels of running events around them.
#include <map>

#include "level/windows/before/PreBoosters.h"
#include "level/windows/BtnGroup.h"
#include "level/windows/EventPanels.h"
#include "ui/core/UIViewBase.h"
#include "ui/widgets/SafeAreaAdapters.h"

namespace level {

struct UIViewLevelCard : ui::UIViewBase {
  NODES(TargetFather);
  PARTS(PreBoostGroup, PreBoostGroup_rect);
  LIST_OF(BtnGroup, Btns);
  PARTS(ui::UICenterHelper, CenterHelper);

  // --- where events show their panels ---
  NODES(TagRect);
  PARTS(engine::RectTransform, BuffBannerRoot);  // below the card
  NODES(LevelActivityRoot_rect, SuperCardRoot_rect, DoubleBoostIconRoot_rect);
};

// The card stands in the middle of what cards above it and banners below it leave free. It isn't made smaller
// for banners: where there is no room, they stay away.
void CenterCard(const ui::Part<ui::UICenterHelper>& helper, bool hasCardsAbove,
                const engine::RectTransform* banners);

class CardPanels {
 public:
  explicit CardPanels(PopPositionType position) : m_position(position) {}
  void Show(const UIViewLevelCard& view);  // attaches what events have to show, and takes away what has ended
  void LayOut(const UIViewLevelCard& view);
  void OnWindowOpened();
  bool IsGuiding() const;
  bool Has(EventPanelKind kind) const { return m_panels.count(kind) > 0; }

 private:
  engine::Node* Refresh(EventPanelKind kind, engine::Node* place);
  void ShowTags(const UIViewLevelCard& view);
  void ShowActivityIcons(const UIViewLevelCard& view);
  PopPositionType m_position;
  std::map<EventPanelKind, EventPanelPtr> m_panels;
};

}  // namespace level
