/*
 * Hangs the event panels into the game screen, owns them, and tells them when other windows cover
 * the play. Show attaches them afresh and may lend the screen's figure to the ultimate panel;
 * Clear undoes both. OnUIShowHide keeps the set of open windows and passes on only the change
 * between none and some.
 */
#include "level/windows/screen/ScreenPanels.h"

#include <algorithm>

#include "level/windows/screen/UICtrlGame.h"

namespace level {
namespace {

// Windows that make the screen count as busy. They are compared by exact name, so a window missing
// here, or renamed, leaves the panels untold.
constexpr std::string_view gameInnerList[] = {"UICtrlStore",
                                              "UICtrlPurchaseLoading",
                                              "UICtrlPurchaseSuccess",
                                              "UICtrlSettings",
                                              "UICtrlExtraMove",
                                              "UICtrlUseBoostInGame",
                                              "UICtrlBoostItemPurchase",
                                              "UICtrlObstacleInfo",
                                              "UICtrlSkipComplete",
                                              "UICtrlAddFiveNormal",
                                              "UICtrlAddFiveHardLevel",
                                              "UICtrlAddFiveSuperHardLevel",
                                              "UICtrlAddFiveOneHitWinLevel",
                                              "UICtrlHalfWayQuitNormal",
                                              "UICtrlHalfWayQuitHardLevel",
                                              "UICtrlHalfWayQuitSuperHardLevel",
                                              "UICtrlHalfWayQuitOneHitWinLevel",
                                              "UICtrlGameCompleteNormal",
                                              "UICtrlGameCompleteHardLevel",
                                              "UICtrlGameCompleteSuperHardLevel",
                                              "UICtrlGameCompleteOneHitWinLevel"};

}  // namespace

void ScreenPanels::Show(const UIViewGame& view) {
  Clear();
  Attach(EventPanelKind::CurrencyBar, view.UserProperty_rect.Get());
  EventPanel* ultimate = Attach(EventPanelKind::UltimateProgress, view.UltimateContent_rect.Get());
  // The figure moves only if the ultimate panel came up and offers a mount; otherwise it stays
  // where it is.
  engine::Node* mount = ultimate ? ultimate->RoleMount() : nullptr;
  if (mount && view.ActiveTopMonsterRig()) LendFigure(view.ActiveTopMonsterRig()->GetNode(), mount);
  // The background shows only when there is no ultimate panel.
  view.VelmiraRigBackground_obj.SetActive(!ultimate);
  Attach(EventPanelKind::StreakReward, view.ActivityEffect_rect.Get());
  Attach(EventPanelKind::ChampionsClash, view.ChampionsClashGameBanner_rect.Get());
}

void ScreenPanels::Clear() {
  // Has to come before the panels go: the figure may hang under one of them and could be lost with
  // it.
  TakeFigureBack();
  m_panels.clear();
  m_uiShowSet.clear();
}

EventPanel* ScreenPanels::Attach(EventPanelKind kind, engine::Node* place) {
  EventPanelPtr panel = place ? EventPanelList::All().Attach(kind, PopPositionType::None, *place) : nullptr;
  // The list owns the panel; the pointer returned is only lent and must not be used after Clear.
  return panel ? m_panels.emplace_back(std::move(panel)).get() : nullptr;
}

void ScreenPanels::Tell(void (EventPanel::*news)()) const {
  for (const EventPanelPtr& panel : m_panels) engine::Guarded("panel", [&] { ((*panel).*news)(); });
}

// Told when the first of them comes and the last one has gone.
void ScreenPanels::OnUIShowHide(const std::string& uiName, bool isShow) {
  if (std::find(std::begin(gameInnerList), std::end(gameInnerList), uiName) == std::end(gameInnerList))
    return;
  // Store opens: busy is told. Settings opens and Store closes: nothing is told. Settings closes:
  // free is told. As names form a set, a window shown twice counts once, and hiding one that isn't
  // listed as open changes nothing.
  const bool wasBusy = !m_uiShowSet.empty();
  if (isShow) {
    m_uiShowSet.insert(uiName);
  } else {
    m_uiShowSet.erase(uiName);
  }
  const bool isBusy = !m_uiShowSet.empty();
  if (isBusy != wasBusy) Tell(isBusy ? &EventPanel::OnGameUIStateBusy : &EventPanel::OnGameUIStateFree);
}

// ---------------------------------------------------------------- the figure

void ScreenPanels::LendFigure(engine::Node& figure, engine::Node* mount) {
  // Parent, position and scale are noted before the move, since afterwards the parent would be the
  // mount.
  m_lent = {&figure, figure.Parent(), figure.LocalPosition(), figure.LocalScale()};
  figure.SetParent(mount, false);
  figure.SetLocalPosition({});
}

void ScreenPanels::TakeFigureBack() {
  // Emptying m_lent makes a second call do nothing, so Clear can run when no figure was lent.
  const auto lent = std::exchange(m_lent, {});
  // If the figure or its old parent is gone, there is nothing to put back.
  if (!lent.figure || !lent.home) return;
  lent.figure->SetParent(lent.home.Get(), false);
  lent.figure->SetLocalPosition(lent.position);
  lent.figure->SetLocalScale(lent.scale);
}

}  // namespace level
