#include "home/icons/UICtrlHomePageIconGroup.h"

#include <algorithm>
#include <limits>

#include "engine/base/Guard.h"
#include "engine/draw/Sheets.h"
#include "engine/loop/Time.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Layout.h"
#include "home/icons/CollectIcon.h"
#include "home/icons/HomePageIconManager.h"
#include "home/icons/UICtrlCollectAnimMask.h"
#include "home/UICtrlHomepage.h"
#include "home/UICtrlTab.h"
#include "ui/guides/CommonGuideHelper.h"
#include "ui/popups/PlaceIn.h"

namespace home {

using core::EventDispatcher;
using engine::On;
using engine::Ref;

static engine::RectTransform& RectangleOf(const HomeIcon& icon) {
  return *engine::RectTransform::Of(icon.IconView().GetNode());
}

void UICtrlHomePageIconGroup::RegisterEvent() {
  using Group = UICtrlHomePageIconGroup;
  AddEvent(event::OnHomePageIconDynamicChange, On<&Group::OnIconDynamicChange>(this));
  AddEvent(event::TabPageToHomeShow, On<&Group::OnShow>(this));
  AddEvent(event::OnHomePageIconOver, On<&Group::SayGoodbyes>(this));
  AddEvent(event::OnRefreshAllIconState, On<&Group::OnClearAllIcon>(this));
  AddEvent(event::OnCollectIconAnimStart, On<&Group::OnStartCollect>(this));
  AddEvent(event::OnClickCollectAniMaskBtn, On<&Group::OnSkipCollect>(this));
}

void UICtrlHomePageIconGroup::InitCtrl() { FollowRegistry(); }

void UICtrlHomePageIconGroup::OnShow() {
  m_isStale = true;
  m_untilTick = 0;
}

void UICtrlHomePageIconGroup::Tick() {
  if (m_isCollecting) return;
  if (std::exchange(m_isStale, false)) FollowRegistry();
  m_untilTick -= engine::Time::StepLength();
  if (m_untilTick <= 0) TickIcons();
}

// ---------------------------------------------------------------- which icons there are

void UICtrlHomePageIconGroup::SayGoodbyes() {
  for (const Ref<HomeIcon>& icon : m_icons) {
    const bool isOver = icon && HomePageIconManager::Instance().IsOver(icon->IconInfo().Type);
    if (isOver && icon->IsAvailable) SayThatItIsOver(icon, Alive()).Start();
  }
}

// Where the next run of its event follows at once, the icon stays. Else it does so until it was seen for long enough. Then
// its place is free.
engine::Task<> UICtrlHomePageIconGroup::SayThatItIsOver(Ref<HomeIcon> icon, engine::CancelToken) {
  constexpr double kFollowsAtOnce = 3, kIsRead = 3;
  constexpr float kGoes = 0.25f;
  const enIconType type = icon->IconInfo().Type;
  const UIViewIcon& view = icon->IconView();
  icon->IsAvailable = false;
  const auto runsAgain = [icon] { return icon && HomePageIconManager::IconShouldShow(icon->IconInfo()); };
  const double last = engine::Time::Scaled() + kFollowsAtOnce;
  const auto isKnown = [=] { return runsAgain() || engine::Time::Scaled() >= last; };
  co_await engine::Until(isKnown);
  if (!icon) co_return;
  if (runsAgain()) {
    HomePageIconManager::Instance().OnGoodbyeSeen(type);
    icon->IsAvailable = true;
    co_return;
  }
  icon->PauseAndResetAni();
  view.RedPointFather_obj.SetActive(false);
  view.StartBoard_obj.SetActive(false);  // "Join!"
  view.TimePill.SetActive(true);
  icon->IconView().ShowTime(0);
  const auto isSeen = [icon] {
    if (!icon) return true;
    const engine::Node& node = icon->IconView().GetNode();
    return ui::IsSeen(engine::RectTransform::Of(node)) && !ui::IsCovered(node) &&
           !ui::CommonGuideHelper::IsGuiding();
  };
  do {
    co_await engine::Until(isSeen);
    if (icon && view.Root_animation) view.Root_animation->Play("ui_anim_icon_idle");
    const double end = engine::Time::Scaled() + kIsRead;
    const auto isReadOrHidden = [=] { return engine::Time::Scaled() >= end || !isSeen(); };
    co_await engine::Until(isReadOrHidden);
  } while (!isSeen());
  if (!icon) co_return;
  co_await engine::TweenScale(&icon->IconView().GetNode(), 0, kGoes).SetEase(engine::Ease::InBack);
  if (icon) m_gone.push_back(icon);
  HomePageIconManager::Instance().OnGoodbyeSeen(type);
  m_isStale = true;
}

void UICtrlHomePageIconGroup::OnClearAllIcon() {
  DropIconsBut({});
  m_isStale = true;
}

void UICtrlHomePageIconGroup::FollowRegistry() {
  HomePageIconManager& registry = HomePageIconManager::Instance();
  const std::vector<HomepageIconInfo> infos = registry.GetCurStateIconInfos();
  const std::map<const HomeIcon*, engine::Vec2> before = Places();
  for (const Ref<HomeIcon>& icon : std::exchange(m_gone, {})) {
    if (icon) icon->DestroyImmediately();  // also where the next run has begun: it has an icon of its own
  }
  DropIconsBut(infos);
  bool hasChanged = m_icons.size() != before.size();
  for (const HomepageIconInfo& info : infos) {
    if (IconOf(info.Type)) continue;
    if (HomePageIconManager::IconShouldShow(info)) registry.OnGoodbyeSeen(info.Type);  // it runs again
    engine::Guarded("home icon", [&] {
      if (HomeIcon* icon = registry.CreateIcon(info, ParentOf(info))) m_icons.push_back(icon);
    });
    hasChanged = true;
  }
  SayGoodbyes();
  if (!hasChanged) return;
  PlaceInOrder();
  EventDispatcher::Notify(event::OnRebuildHomepageLayout);  // the more there are, the closer they stand
  if (!before.empty()) MoveFrom(before);
  m_untilTick = 0;
}

engine::Node* UICtrlHomePageIconGroup::ParentOf(const HomepageIconInfo& info) const {
  if (m_data.mergeRoot && HomePageIconManager::IsMergeHomePageIcon(info.Type)) return m_data.mergeRoot.Get();
  return &(info.IsLeft() ? uiview->Left_rect : uiview->Right_rect)->GetNode();
}

void UICtrlHomePageIconGroup::DropIconsBut(const std::vector<HomepageIconInfo>& infos) {
  std::erase_if(m_icons, [&](const Ref<HomeIcon>& icon) {
    const auto isOf = [&](const HomepageIconInfo& info) { return info.Type == icon->IconInfo().Type; };
    const bool stays = icon && std::ranges::any_of(infos, isOf);
    if (icon && !stays) icon->DestroyImmediately();
    return !stays;
  });
}

// As after a start, whenever each event has opened.
void UICtrlHomePageIconGroup::PlaceInOrder() {
  std::ranges::stable_sort(m_icons, {}, [](const Ref<HomeIcon>& icon) {
    return std::pair(icon->IconInfo().Order, -icon->IconInfo().Priority);
  });
  for (const Ref<HomeIcon>& icon : m_icons) icon->IconView().GetNode().SetAsLastSibling();
}

std::map<const HomeIcon*, engine::Vec2> UICtrlHomePageIconGroup::Places() const {
  std::map<const HomeIcon*, engine::Vec2> places;
  for (const Ref<HomeIcon>& icon : m_icons) {
    if (icon) places[icon.Get()] = RectangleOf(*icon).GetAnchoredPosition();
  }
  return places;
}

// It isn't seen before its picture is here.
static engine::Task<> PopUp(Ref<HomeIcon> icon) {
  constexpr float kPop = 0.3f, kSmall = 0.4f, kUnseen = 0.001f, kLongestWait = 1;
  const auto isHere = [icon] { return !icon || engine::AreSheetsHere(icon->IconView().GetNode()); };
  if (!isHere()) {
    icon->IconView().GetNode().SetLocalScale(kUnseen);
    co_await engine::Until(isHere, kLongestWait);
    if (!icon) co_return;
  }
  engine::Node* node = &icon->IconView().GetNode();
  node->SetLocalScale(kSmall);
  engine::TweenScale(node, 1, kPop).SetEase(engine::Ease::OutBack);
}

// Icons that stood there glide to their places, new ones pop up.
void UICtrlHomePageIconGroup::MoveFrom(const std::map<const HomeIcon*, engine::Vec2>& before) {
  constexpr float kGlide = 0.2f;
  engine::Layout::Settle();
  for (const Ref<HomeIcon>& icon : m_icons) {
    engine::RectTransform& rectangle = RectangleOf(*icon);
    engine::Node* node = &rectangle.GetNode();
    const auto from = before.find(icon.Get());
    if (from == before.end()) {
      PopUp(icon).Start();
    } else if (const engine::Vec2 to = rectangle.GetAnchoredPosition(); to != from->second) {
      rectangle.SetAnchoredPosition(from->second);
      const Ref<engine::RectTransform> column = engine::RectTransform::Of(*node->Parent());
      engine::TweenAnchored(node, to, kGlide).OnComplete([column] {
        if (column) engine::Layout::Changed(*column);  // its place may be another by now
      });
    }
  }
}

void UICtrlHomePageIconGroup::TickIcons() {
  m_untilTick = HomePageIconManager::TimeSpan;
  for (const Ref<HomeIcon>& icon : std::vector(m_icons)) {
    if (icon && icon->IsAvailable) engine::Guarded("home icon", [&] { icon->SpanTick(); });
  }
  for (bool isLeft : {true, false}) LetOneShine(isLeft);
}

// A prize that is ready, or else what ends next. In a full column all stay as they are.
void UICtrlHomePageIconGroup::LetOneShine(bool isLeft) {
  constexpr size_t kFull = 6;
  std::vector<HomeIcon*> column;
  for (const Ref<HomeIcon>& icon : m_icons) {
    const bool isAtSide = icon && !HomePageIconManager::IsMergeHomePageIcon(icon->IconInfo().Type);
    if (isAtSide && icon->IconInfo().IsLeft() == isLeft) column.push_back(icon.Get());
  }
  const auto rank = [](const HomeIcon* icon) {
    return icon->HasPrize()    ? 0
           : icon->EndsToday() ? icon->IconView().TimeLeft
                               : std::numeric_limits<double>::max();
  };
  const auto first = std::ranges::min_element(column, {}, rank);
  const bool isOne =
      column.size() < kFull && first != column.end() && ((*first)->HasPrize() || (*first)->EndsToday());
  HomeIcon* chosen = isOne ? *first : nullptr;
  const auto changes = [chosen](const HomeIcon* icon) { return icon->IsShining() != (icon == chosen); };
  const bool hasChanged = std::ranges::any_of(column, changes);
  if (hasChanged) engine::Layout::Settle();  // those that have just come have their places
  const std::map<const HomeIcon*, engine::Vec2> before = Places();
  for (HomeIcon* icon : column) icon->Shine(icon == chosen);
  if (!hasChanged) return;
  EventDispatcher::Notify(event::OnRebuildHomepageLayout);
  MoveFrom(before);
}

HomeIcon* UICtrlHomePageIconGroup::IconOf(enIconType type) const {
  for (const Ref<HomeIcon>& icon : m_icons) {
    if (icon && icon->IconInfo().Type == type) return icon.Get();
  }
  return nullptr;
}

engine::Node* UICtrlHomePageIconGroup::IconAtHome(enIconType type) {
  const UICtrlHomepage* page = UICtrlTab::HomePageCtrl();
  const UICtrlHomePageIconGroup* icons = page ? page->IconCtrl() : nullptr;
  const HomeIcon* icon = icons ? icons->IconOf(type) : nullptr;
  return icon ? &icon->IconView().GetNode() : nullptr;
}

// ---------------------------------------------------------------- their room

static float HeightOfIcons(const engine::VerticalLayout& column) {
  float height = 0;
  for (const engine::RectTransform* icon : column.Children()) height += icon->Size().y;
  return height;
}

// Down to the buttons: on a long page they are larger, and stand further apart.
void UICtrlHomePageIconGroup::ScreenAdapter(float topDistance, float bottomDistance) {
  constexpr float kFromTop = 176, kFromSide = 24, kAsDrawn = 2160, kLargest = 1.15f, kClosest = -6,
                  kApart = 32;
  const float top = kFromTop + topDistance, page = engine::RectTransform::Of(uiview->GetNode())->Size().y;
  const float icons = std::max({HeightOfIcons(*uiview->Left_rect), HeightOfIcons(*uiview->Right_rect), 1.0f});
  const size_t count =
      std::max({uiview->Left_rect->Children().size(), uiview->Right_rect->Children().size(), size_t(1)});
  const float room = std::max(page - top - bottomDistance, 1.0f);
  const float scale = std::min({room / (icons + kClosest * float(count)), page / kAsDrawn, kLargest});
  const float spacing = std::clamp((room / scale - icons) / float(count), kClosest, kApart);
  for (const auto* column : {&uiview->Left_rect, &uiview->Right_rect}) {
    const float side = column == &uiview->Left_rect ? kFromSide : -kFromSide;
    (*column)->spacing = spacing;
    (*column)->GetNode().SetLocalScale(scale);
    (*column)->Rectangle().SetAnchoredPosition({side, -top});
  }
}

// ---------------------------------------------------------------- what a level has brought

void UICtrlHomePageIconGroup::OnStartCollect() {
  if (!m_isCollecting) Collect(Alive()).Start();
}

void UICtrlHomePageIconGroup::OnSkipCollect() {
  for (const Ref<CollectIcon>& icon : CollectorsInRows()) icon->JumpToCollectEnd();
}

// Row by row, the right side first.
std::vector<Ref<CollectIcon>> UICtrlHomePageIconGroup::CollectorsInRows() const {
  std::vector<std::pair<int, Ref<CollectIcon>>> places;
  int rows[2] = {};
  for (const Ref<HomeIcon>& icon : m_icons) {
    if (!icon) continue;
    const bool isLeft = icon->IconInfo().IsLeft();
    const int place = rows[isLeft]++ * 2 + int(isLeft);
    auto* collector = dynamic_cast<CollectIcon*>(icon.Get());
    if (collector && (collector->IsCollecting() || collector->IsCollectDue())) {
      places.push_back({place, collector});
    }
  }
  std::ranges::sort(places, {}, &std::pair<int, Ref<CollectIcon>>::first);
  std::vector<Ref<CollectIcon>> collectors;
  for (auto& [place, icon] : places) collectors.push_back(icon);
  return collectors;
}

// An icon that never ends its run doesn't keep the player from home.
engine::Task<> UICtrlHomePageIconGroup::Collect(engine::CancelToken) {
  constexpr float kInterval = 0.2f, kLongest = 8;
  m_isCollecting = true;
  const std::vector<Ref<CollectIcon>> collectors = CollectorsInRows();
  for (size_t i = 0; i < collectors.size(); ++i) collectors[i]->ShowCollect(kInterval * float(i));
  const double end = engine::Time::Scaled() + double(kLongest);
  const std::function<bool()> isOver = [collectors, end] {
    const auto isBusy = [](const Ref<CollectIcon>& icon) { return icon && icon->IsCollecting(); };
    return engine::Time::Scaled() >= end || std::ranges::none_of(collectors, isBusy);
  };
  co_await engine::Until(isOver);
  m_isCollecting = false;
  EventDispatcher::Notify(event::OnHomePageIconStartAnim);
  EventDispatcher::Notify(event::OnCollectIconOver);
}

}  // namespace home
