#include "home/UICtrlTab.h"

#include <algorithm>
#include <cmath>

#include "app/device/Platform.h"
#include "areas/AreaScene.h"
#include "cards/CollectCardsMgr.h"
#include "config/GameTable.h"
#include "config/tables/GlobalConfigTable.h"
#include "engine/base/Format.h"
#include "engine/base/Guard.h"
#include "engine/loop/Time.h"
#include "home/HomeIcons.h"
#include "home/HomepageManager.h"
#include "home/Pages.h"
#include "home/SlidesAway.h"
#include "home/tabs/TabGuides.h"
#include "home/tabs/TabNews.h"
#include "home/UICtrlHomepage.h"
#include "player/User.h"
#include "rewards/ui/RewardTarget.h"
#include "social/boards/EventBoard.h"
#include "social/boards/LeaderBoardManager.h"
#include "ui/core/ComingWindows.h"
#include "ui/core/UIEvents.h"
#include "ui/guides/CommonGuideHelper.h"
#include "ui/popups/AutoPopUIManager.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace home {
namespace {

using core::EventDispatcher;
using engine::On;
using rewards::RewardTarget;

constexpr float kBarHeight = 193, kPlayEnds = 490;
constexpr float kLineBelowEdge = 30;  // the pages end this much below the bar's upper edge

// From which level there is something on a page.
int OpenLevelOf(EnTabTag tag) {
  using enum config::GlobalTableID;
  constexpr int kRanks = 10, kTeam = 21;
  const auto& settings = config::GameTable::GlobalConfigAsset;
  if (tag == EnTabTag::enLeaderBoard) return settings.Param(LeaderboardUnlockLevel, kRanks);
  if (tag == EnTabTag::enTeam) return settings.Param(TeamOpenLevel, kTeam);
  return cards::CollectCardsMgr::Instance().OpenLevel();
}

// Places up, or below 0 down; each change is told once.
int TakeRankChange() {
  const int climbed = social::LeaderBoardManager::Instance().TakeRankChange();
  return climbed != 0 ? climbed : social::EventBoards::All().TakeRankChange();
}

std::string WhyClosed(EnTabTag tag) {
  constexpr int kOpensAtLevelText = 910806, kOpensSoonText = 910800;
  const int level = OpenLevelOf(tag);
  const bool isEarly = player::User::Instance().MaxLevel < level;
  return isEarly ? engine::FormatText(config::GameTable::GetStr(kOpensAtLevelText), level)
                 : config::GameTable::GetStr(kOpensSoonText);
}

void MakeRoomForBar(float screenHeight, float seen) {
  if (screenHeight > kPlayEnds)
    areas::AreaScene::Instance().StandAbove(kBarHeight / screenHeight, kPlayEnds / screenHeight, seen);
}

}  // namespace

void UICtrlTab::RegisterEvent() {
  for (int i = 0; i < kPageCount; ++i) {
    const EnTabTag tag = EnTabTag(i);
    AddUIClickEvent(uiview->Tabs->BottomItems[size_t(i)]->MainBtn, [this, tag] { OnClickTab(tag); });
  }
  AddEvent(event::OnTabPageChange, On<&UICtrlTab::Jump2PageDirectly>(this));
  AddEvent(ui::event::OnScreenResolutionChanged, On<&UICtrlTab::AdaptToScreen>(this));
  AddEvent(ui::event::OnAutoPopBlockRaycast, On<&UICtrlTab::OnBlockRaycast>(this));
  AddEvent(ui::event::OnCommonGuideOpen, On<&UICtrlTab::OnGuideOpen>(this));
  AddEvent(ui::event::OnCommonGuideClose, On<&UICtrlTab::OnGuideClose>(this));
  AddEvent(ui::event::FullPopWindowShowHide, On<&UICtrlTab::OnFullPopWindow>(this));
  AddEvent(event::OnRebuildHomepageLayout, On<&UICtrlTab::AdaptToScreen>(this));
  AddEvent(event::OnTabNews, On<&UICtrlTab::OnTabNews>(this));
}

void UICtrlTab::InitCtrl() {
  SetIdentityID(ui::UIIdentityEnum::TAB);
  OpenPageNow(EnTabTag::enHome);
  OpenOtherPages(Alive()).Start();
}

// A page that fails is as one that isn't there.
void UICtrlTab::OpenPageNow(EnTabTag tag) {
  if (std::exchange(m_wasOpened[int(tag)], true)) return;
  engine::Node& place = uiview->Panels[size_t(tag)]->AttachPoint->GetNode();
  engine::Guarded("home page", [&] { m_pages[int(tag)] = OpenPage(tag, &place); });
  uiview->GUITabScroll->TakeListsOf(place);
  uiview->Tabs->ShowAvailable(tag, HasPage(tag));
}

void UICtrlTab::TakeListsOf(const engine::Node& part) {
  if (const UICtrlTab* shell = UICtrl()) shell->uiview->GUITabScroll->TakeListsOf(part);
}

// One in each frame: all at once would hold up the one in which home comes back.
engine::Task<> UICtrlTab::OpenOtherPages([[maybe_unused]] engine::CancelToken owner) {
  for (int i = 0; i < kPageCount; ++i) {
    if (m_wasOpened[i]) continue;
    co_await engine::NextFrame();
    OpenPageNow(EnTabTag(i));
    if (IsActive()) uiview->GUITabScroll->RefreshLayout();  // which hides it
  }
  if (!IsActive()) co_return;
  AdaptToScreen();
  OnTabNews();
}

void UICtrlTab::OnShow() {
  engine::Layout::Settle();
  AdaptToScreen();
  uiview->GUITabScroll->InitScroll(this, EnTabTag::enHome);
  HomepageManager::Instance().SetCurTabTag(EnTabTag::enHome);
  SetTabScrollEffective(true);
  if (m_iconsAway > 0) SlideIcons(0, {});
  CloseSuperMask();
  OnTabNews();
}

void UICtrlTab::Close() {
  uiview->GUITabScroll->Leave();
  SetTabScrollEffective(false);
  PureDealPanel(EnTabTag::MaxCount, EnTabTag::MaxCount);
  UICtrlBase::Close();
}

// From home it leads out of the game, unless something is still to come.
bool UICtrlTab::AndroidBackPressed() {
  const bool isAtHome = uiview->GUITabScroll->CurrentPage() == EnTabTag::enHome;
  if (!isAtHome) Jump2PageIndirectly(EnTabTag::enHome);
  if (isAtHome && m_isTabScrollOn && !m_isBlocked && !m_isGuided) app::Platform::Instance().OnBackToHome();
  return true;
}

// ---------------------------------------------------------------- the screen

void UICtrlTab::AdaptToScreen() {
  if (!IsActive()) return;  // a page that is shown unseen wouldn't bring its place with it later
  const engine::Vec2 size = uiview->ExtendRoot_rect->Size(), designed = uiview->canvas->Root().referenceSize;
  uiview->TabMainBg_rect->SetHeight(kBarHeight);
  engine::RectTransform::Of(*uiview->Tabs->Root())->SetAnchoredPosition({});
  uiview->Tabs->SetWidth(std::min(size.x, designed.x));
  const PageRoom room{.topDistance = ui::GUIManager::Instance().UITopSafeDistance()};
  for (int i = 0; i < kPageCount; ++i) {
    // Home is its ground, too.
    const float below = EnTabTag(i) == EnTabTag::enHome ? 0 : kBarHeight - kLineBelowEdge;
    uiview->Panels[size_t(i)]->AttachPoint->SetOffsetMin({0, below});
    if (m_pages[i]) m_pages[i]->ScreenAdapter(room);
  }
  uiview->GUITabScroll->RefreshLayout();
  MakeRoomForBar(size.y, 1 - m_iconsAway);
}

// What a guide points at stays free: the pop-ups behind it wait for that tap. It covers the rest itself.
void UICtrlTab::UpdateMask() { uiview->MapMask_obj.SetActive(m_isBlocked && !m_isGuided); }

// A window that covers all hides home by its looks alone.
void UICtrlTab::OnFullPopWindow(bool isShown) {
  if (uiview->canvasGroup) uiview->canvasGroup->alpha = isShown ? 0 : 1;
}

// ---------------------------------------------------------------- while the player builds

void UICtrlTab::PlayTabIconHideAnimation(std::function<void()> then) {
  UICtrlTab* shell = UICtrl();
  if (!shell) return then();
  shell->SetTabScrollEffective(false);
  shell->SlideIcons(1, std::move(then));
}

void UICtrlTab::PlayTabIconShowAnimation(std::function<void()> then) {
  UICtrlTab* shell = UICtrl();
  if (!shell) return then();
  shell->SlideIcons(0, [shell, then = std::move(then)] {
    shell->SetTabScrollEffective(true);
    then();
  });
}

void UICtrlTab::SlideIcons(float away, std::function<void()> then) {
  constexpr float kSlideTime = 0.35f;
  const std::vector<SlidesAway*> parts = uiview->GetNode().AllInChildren<SlidesAway>(true);
  const std::vector<engine::Ref<SlidesAway>> sliding(parts.begin(), parts.end());
  m_slide.Kill();
  m_slide = engine::TweenFloat(m_iconsAway, away, kSlideTime, [this, sliding](float now) {
    m_iconsAway = now;
    MakeRoomForBar(uiview->ExtendRoot_rect->Size().y, 1 - now);
    for (const auto& part : sliding) {
      if (part) part->Show(now);
    }
  });
  m_slide.SetTarget(&uiview->GetNode()).SetEase(away > 0 ? engine::Ease::InCubic : engine::Ease::OutCubic);
  if (then) m_slide.OnComplete(std::move(then));
}

// ---------------------------------------------------------------- what waits on the pages

void UICtrlTab::ShowOpenLevels() {
  for (int i = 0; i < kPageCount; ++i) {
    const EnTabTag tag = EnTabTag(i);
    const bool saysSo = tag == EnTabTag::enTeam || tag == EnTabTag::enCollection;  // these pages do, too
    const bool isOpen = HasPage(tag) && !saysSo;
    const int level = isOpen ? 0 : OpenLevelOf(tag);
    uiview->Tabs->ShowOpenLevel(tag, player::User::Instance().MaxLevel < level ? level : 0);
  }
}

// Its clock runs by itself, until the server says that it is another time.
void UICtrlTab::ShowSigns() {
  constexpr double kFew = 3;  // seconds
  for (int i = 0; i < kPageCount; ++i) {
    TabSign sign = SignOf(EnTabTag(i));
    const double clock = std::exchange(sign.clock, double(sign.clock > 0));
    const double end = engine::Time::Scaled() + clock;
    const bool isRight = clock <= 0 || std::abs(end - m_clockEnds[i]) <= kFew;
    if (m_signs[i] == sign && isRight) continue;
    m_signs[i] = sign;
    m_clockEnds[i] = end;
    sign.clock = clock;
    uiview->Tabs->ShowSign(EnTabTag(i), sign);
  }
}

void UICtrlTab::Tick() {
  constexpr float kEvery = 1;
  if ((m_untilSigns -= engine::Time::StepLength()) > 0) return;
  m_untilSigns = kEvery;
  ShowSigns();
}

void UICtrlTab::OnTabNews() {
  if (!IsActive()) return;
  ShowOpenLevels();
  ShowSigns();
  if (const int change = TakeRankChange()) ShowRankTip(change);
  StartTabGuide(*this);
}

void UICtrlTab::ShowRankTip(int change) {
  constexpr float kTipTime = 3;
  RecycleTimer();
  uiview->LeaderBoardRankUp_obj.SetActive(change > 0);
  uiview->LeaderBoardRankDown_obj.SetActive(change < 0);
  if (change) RegisterTimer(kTipTime, [this] { ShowRankTip(0); });
}

// ---------------------------------------------------------------- the pages

bool UICtrlTab::IsTabPage(EnTabTag tag) {
  const UICtrlTab* shell = UICtrl();
  const GUITabScrollRect* pager = shell ? shell->GetGUIScrollRect() : nullptr;
  return pager && (pager->CurrentPage() == tag || pager->TargetPage() == tag);
}

UICtrlHomepage* UICtrlTab::HomePageCtrl() {
  const UICtrlTab* shell = UICtrl();
  return shell ? dynamic_cast<UICtrlHomepage*>(shell->m_pages[int(EnTabTag::enHome)].Get()) : nullptr;
}

engine::RectTransform* UICtrlTab::TabRect(EnTabTag tag) const {
  return uiview->Tabs->BottomItems[size_t(tag)]->RootRect.Get();
}
engine::Vec3 UICtrlTab::TabPosition(EnTabTag tag) const { return TabRect(tag)->GetNode().Position(); }
engine::Node* UICtrlTab::TabClock(EnTabTag tag) const {
  return &uiview->Tabs->BottomItems[size_t(tag)]->Clock->GetNode();
}

// One that is still to be opened counts as there.
bool UICtrlTab::HasPage(EnTabTag tag) const { return m_pages[int(tag)] || !m_wasOpened[int(tag)]; }

void UICtrlTab::OnClickTab(EnTabTag tag) {
  if (!m_isTabScrollOn) return;
  if (!HasPage(tag)) {
    ui::UICtrlCommonToast::OpenUI(WhyClosed(tag));
  } else if (tag != uiview->GUITabScroll->TargetPage()) {
    m_tappedTab = tag;
    Jump2PageIndirectly(tag);
  }
}

void UICtrlTab::Jump2PageIndirectly(EnTabTag tag) {
  if (HasPage(tag)) uiview->GUITabScroll->Jump2Page(tag);
}

void UICtrlTab::Jump2PageDirectly(EnTabTag tag) {
  if (HasPage(tag)) uiview->GUITabScroll->Jump2PageRightNow(tag);
}

void UICtrlTab::SetTabScrollEffective(bool on) {
  m_isTabScrollOn = on;
  uiview->GUITabScroll->SetTabScrollEffective(on);
}

void UICtrlTab::OnLeavePage(EnTabTag tag) {
  if (TabPage* page = m_pages[int(tag)].Get()) page->OnLeavePage();
  if (tag == EnTabTag::enHome) EventDispatcher::Notify(ui::event::AutoUIPopCheckPause);
}

void UICtrlTab::OnArrivePage(EnTabTag tag) {
  m_tappedTab = EnTabTag::MaxCount;
  HomepageManager::Instance().SetCurTabTag(tag);
  if (tag == EnTabTag::enLeaderBoard) ShowRankTip(0);
  if (TabPage* page = m_pages[int(tag)].Get()) page->OnJump2Page();
  const bool isFree = m_isTabScrollOn;  // nobody builds, or watches a film of it
  if (tag == EnTabTag::enHome && isFree) EventDispatcher::Notify(ui::event::AutoUIPopCheckRestart);
}

void UICtrlTab::OnPagesMoved(float position, EnTabTag from, EnTabTag to) {
  constexpr float kRests = 0.001f;
  uiview->Tabs->Follow(position, from, to);
  areas::AreaScene::Instance().MoveScene(float(EnTabTag::enHome) - position);
  const auto pageAt = [](float place) { return EnTabTag(std::clamp(int(place), 0, kPageCount - 1)); };
  PureDealPanel(pageAt(std::floor(position + kRests)), pageAt(std::ceil(position - kRests)));
}

void UICtrlTab::PureDealPanel(EnTabTag first, EnTabTag second) {
  for (int i = 0; i < kPageCount; ++i) {
    const bool isInView = i == int(first) || i == int(second);
    if (isInView) OpenPageNow(EnTabTag(i));
    TabPage* page = m_pages[i].Get();
    if (!page || page->IsActive() == isInView) continue;
    if (isInView) {
      page->PureShow();
      ui::ShowWhole(page, {}, Alive()).Start();
      if (m_tappedTab == EnTabTag(i)) page->OnComesIntoView();
    } else {
      page->PureHide();
    }
  }
  // Its counters are out of sight: what is won elsewhere flies to its tab.
  const bool isHomeInView = first == EnTabTag::enHome || second == EnTabTag::enHome;
  auto* prizes = uiview->Tabs->BottomItems[size_t(EnTabTag::enHome)]->Picture->GetNode().Get<RewardTarget>();
  if (prizes) prizes->SetEnabled(!isHomeInView);
}

}  // namespace home
