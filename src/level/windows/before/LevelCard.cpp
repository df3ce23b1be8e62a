#include "level/windows/before/LevelCard.h"

#include <algorithm>

namespace level {
namespace {

using enum EventPanelKind;

// Heights that stay free: above the card, with super cards there, and below it over the banners.
constexpr float kTop = 55, kTopWithCards = 295, kOverBanners = 55;

}  // namespace

void CenterCard(const ui::Part<ui::UICenterHelper>& helper, bool hasCardsAbove,
                const engine::RectTransform* banners) {
  if (!helper) return;
  engine::Layout::Settle();  // the card is as high as its content
  const float top = hasCardsAbove ? kTopWithCards : kTop;
  if (banners) {
    helper->SetCenter(top, banners->Size().y, kOverBanners);
    const bool hasRoom = helper->rect->GetNode().LocalScale().y >= 1;
    banners->GetNode().SetActive(hasRoom);
    if (hasRoom) return;
  }
  helper->SetCenter(top);
}

void CardPanels::Show(const UIViewLevelCard& view) {
  ShowTags(view);
  ShowActivityIcons(view);
  Refresh(SuperCards, view.SuperCardRoot_rect.Get());
  Refresh(DoubleBoostIcon, view.DoubleBoostIconRoot_rect.Get());
  Refresh(Banners, view.BuffBannerRoot ? &view.BuffBannerRoot->GetNode() : nullptr);
}

// The panel's node; null when the event has nothing to show.
engine::Node* CardPanels::Refresh(EventPanelKind kind, engine::Node* place) {
  if (!place) return nullptr;
  const auto found = m_panels.find(kind);
  if (found != m_panels.end()) {
    if (found->second->Refresh()) return found->second->Root();
    m_panels.erase(found);  // another one may take its place
  }
  EventPanelPtr panel = EventPanelList::All().Attach(kind, m_position, *place);
  engine::Node* root = panel ? panel->Root() : nullptr;
  if (panel) m_panels[kind] = std::move(panel);
  return root;
}

// One tag at a time.
void CardPanels::ShowTags(const UIViewLevelCard& view) {
  engine::Node* activity = Refresh(ActivityBuffTag, view.TagRect.Get());
  if (engine::Node* repay = Refresh(LevelRepayTag, view.TagRect.Get())) repay->SetActive(!activity);
}

// A row below the boosters.
void CardPanels::ShowActivityIcons(const UIViewLevelCard& view) {
  const bool hasBomb = Refresh(SuperColorBombIcon, view.LevelActivityRoot_rect.Get());
  const bool hasPropeller = Refresh(SuperPropellerIcon, view.LevelActivityRoot_rect.Get());
  view.LevelActivityRoot_rect.SetActive(hasBomb || hasPropeller);
}

void CardPanels::LayOut(const UIViewLevelCard& view) {
  CenterCard(view.CenterHelper, Has(SuperCards), Has(Banners) ? view.BuffBannerRoot.Get() : nullptr);
}

void CardPanels::OnWindowOpened() {
  for (const auto& [kind, panel] : m_panels) panel->OnWindowOpened();
}

bool CardPanels::IsGuiding() const {
  return std::any_of(m_panels.begin(), m_panels.end(),
                     [](const auto& panel) { return panel.second->IsGuiding(); });
}

}  // namespace level
