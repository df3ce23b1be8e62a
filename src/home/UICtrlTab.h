#pragma once
// Home's shell: five pages side by side, the bar of tabs below them, and the counters at the top of the
// middle page. It is there while the player is at home.
#include <optional>

#include "engine/motion/Tween.h"
#include "home/GUITabScrollRect.h"
#include "home/TabBar.h"
#include "ui/core/UICtrlBase.h"
#include "ui/guides/EnGuideType.h"

namespace home {

class UICtrlHomepage;

struct TabPanelStruct : ui::PartGroup {
  PARTS(engine::RectTransform, AttachPoint);  // where the page lies
};

struct UIViewTab : ui::UIViewBase {
  PARTS(engine::RectTransform, ExtendRoot_rect);
  PARTS(GUITabScrollRect, GUITabScroll);
  LIST_OF(TabPanelStruct, Panels);
  PARTS(TabBar, Tabs);
  PARTS(engine::RectTransform, TabMainBg_rect);           // the bar's ground
  NODES(MapMask_obj);                                     // takes all touches while home is busy
  NODES(LeaderBoardRankUp_obj, LeaderBoardRankDown_obj);  // the player's rank has changed
};

class UICtrlTab : public ui::UICtrlBase<UICtrlTab, UIViewTab>, private PagerListener {
 public:
  static bool IsTabPage(EnTabTag tag);  // it is there, or on its way
  void Jump2PageIndirectly(EnTabTag tag);
  void Jump2PageDirectly(EnTabTag tag);
  void SetTabScrollEffective(bool on);  // swipes and tabs
  void OpenSuperMask() { uiview->MapMask_obj.SetActive(true); }
  void CloseSuperMask() { uiview->MapMask_obj.SetActive(false); }
  // All but the place behind them leaves the picture, while the player builds there; and comes back. What follows
  // does so at once where there is no home.
  static void PlayTabIconHideAnimation(std::function<void()> then);
  static void PlayTabIconShowAnimation(std::function<void()> then);
  bool UIPopSafeSymbol() const { return uiview->GUITabScroll->UIPopSafeSymbol(); }
  GUITabScrollRect* GetGUIScrollRect() const { return uiview->GUITabScroll.Get(); }
  // Of a part that is opened later than its page: swipes turn pages there, too.
  static void TakeListsOf(const engine::Node& part);
  engine::RectTransform* TabRect(EnTabTag tag) const;
  engine::Vec3 TabPosition(EnTabTag tag) const;  // of its tab, for what flies there
  engine::Node* TabClock(EnTabTag tag) const;    // also while it doesn't run
  static UICtrlHomepage* HomePageCtrl();         // null while home isn't there
  bool HasPage(EnTabTag tag) const override;

 private:
  void RegisterEvent() override;
  void OnEnd() override { uiview->GUITabScroll->StandStill(); }
  void InitCtrl() override;
  void OnShow() override;
  void Close() override;
  bool AndroidBackPressed() override;
  bool TakesTaps() const override { return true; }

  void OnLeavePage(EnTabTag tag) override;
  void OnArrivePage(EnTabTag tag) override;
  void OnPagesMoved(float position, EnTabTag from, EnTabTag to) override;

  void OpenPageNow(EnTabTag tag);
  engine::Task<> OpenOtherPages(engine::CancelToken owner);
  void OnClickTab(EnTabTag tag);
  void AdaptToScreen();
  void SlideIcons(float away, std::function<void()> then);
  void PureDealPanel(EnTabTag first, EnTabTag second);  // the pages in view
  void OnBlockRaycast(bool isBlocked) { m_isBlocked = isBlocked, UpdateMask(); }
  void OnGuideOpen(ui::EnGuideType) { m_isGuided = true, UpdateMask(); }
  void OnGuideClose(ui::EnGuideType) { m_isGuided = false, UpdateMask(); }
  void UpdateMask();
  void OnFullPopWindow(bool isShown);
  void ShowOpenLevels();
  void OnTabNews();
  void ShowSigns();
  void Tick() override;
  void ShowRankTip(int change);  // for a few seconds; 0: no longer

  engine::Ref<TabPage> m_pages[kPageCount];
  bool m_wasOpened[kPageCount] = {};
  std::optional<TabSign> m_signs[kPageCount];  // that are shown
  double m_clockEnds[kPageCount] = {};         // of theirs, by Time::Scaled
  float m_untilSigns = 0;
  EnTabTag m_tappedTab = EnTabTag::MaxCount;  // until its page comes into view
  bool m_isTabScrollOn = true, m_isBlocked = false, m_isGuided = false;
  float m_iconsAway = 0;  // 1: none is in the picture
  engine::Tween m_slide;
};

}  // namespace home
