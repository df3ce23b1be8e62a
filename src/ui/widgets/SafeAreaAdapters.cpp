/*
 * Places bars and panels by the height of the page, the cut-out and the margins. A top bar
 * remembers its first layout and works out each later one from that, when it is enabled on a
 * changed page, when the resolution changes, or when something moved it before it started. A
 * centred panel keeps the distances given to SetCenter, and Refresh turns them into a scale and a
 * height on the page. The panel of several parts notes their places on creation and needs them
 * whenever it is enabled.
 */
#include "ui/widgets/SafeAreaAdapters.h"

#include <algorithm>

#include "core/utils/Objects.h"
#include "engine/ui/Canvas.h"
#include "ui/core/GUIManager.h"
#include "ui/core/UIEvents.h"
#include "ui/widgets/CardHead.h"

namespace ui {
namespace {

using engine::On;
using engine::RectTransform;
using engine::Vec2;

constexpr float kTopMargin = 10, kBottomMargin = 30;
constexpr float kPageHeight = 1920;  // for which windows are drawn

// Of the whole screen, in units of the interface.
Vec2 PageSize(const engine::Component& part) {
  // Without a canvas above it, a part counts on a page of 1080 by 1920.
  const auto* canvas = part.GetNode().GetInParent<engine::Canvas>();
  return canvas ? canvas->Root().Rectangle().Size() : Vec2{1080, kPageHeight};
}

bool IsStretched(const RectTransform& rectangle) {
  return std::abs(rectangle.AnchorMax().y - rectangle.AnchorMin().y) > 0.01f;
}

// Reads the same figure that Shift writes, so the two have to choose by IsStretched alike.
float TopOf(const RectTransform& rectangle) {
  return IsStretched(rectangle) ? rectangle.OffsetMax().y : rectangle.GetAnchoredPosition().y;
}

}  // namespace

// ---------------------------------------------------------------- bars at the top

void TopSafeAreaAdapter::OnEnabled() {
  core::EventDispatcher::AddListener(event::OnScreenResolutionChanged, On<&TopSafeAreaAdapter::Apply>(this));
  // At once: rewards may fly there in the same frame. The phone may have been folded meanwhile.
  const bool isOther = m_page != PageSize(*this) || m_cutOut != GUIManager::Instance().UITopSafeDistance();
  // A disabled bar hears no events, so the page and cut-out of the last Apply are compared with
  // those of now.
  if (!m_origin || isOther) Apply();
}
void TopSafeAreaAdapter::OnDisabled() {
  core::EventDispatcher::RemoveListener(event::OnScreenResolutionChanged,
                                        On<&TopSafeAreaAdapter::Apply>(this));
}

// Its window may have put it elsewhere meanwhile.
void TopSafeAreaAdapter::OnStarted() {
  const RectTransform* rectangle = RectTransform::Of(GetNode());
  if (!rectangle || TopOf(*rectangle) == m_top) return;
  // Without this, Apply would put the bar back to the place it had before the window moved it.
  m_origin.reset();
  Apply();
}

void TopSafeAreaAdapter::Apply() {
  RectTransform* rectangle = RectTransform::Of(GetNode());
  if (!rectangle) return;
  if (!m_origin) {
    m_origin = {rectangle->GetAnchoredPosition(), rectangle->OffsetMax(), rectangle->SizeDelta(),
                rectangle->Pivot()};
  }
  // Each run starts from the remembered layout, or shifts would add up: a distance of 90 applied
  // twice would move the bar by 180.
  rectangle->SetPivot(m_origin->pivot);
  rectangle->SetSizeDelta(m_origin->size);
  rectangle->SetAnchoredPosition(m_origin->position);

  const Vec2 page = m_page = PageSize(*this);
  // A page 1080 wide is a tablet's up to a height of 1728; there only ExtraDistance counts.
  const bool isTablet = page.y <= page.x * TabletRate;
  m_cutOut = GUIManager::Instance().UITopSafeDistance();
  const float distance = ExtraDistance + (isTablet ? 0 : m_cutOut);
  core::Utils::SetObjActive(ExtendArea, distance > 0 && Type == SafeAreaUIType::ExtendedAreaWithExtendedBG);
  if (distance > 0 && Type == SafeAreaUIType::ExtendedAreaWithSlicedBG) {
    rectangle->SetPivot({0.5f, 0});
    rectangle->SetSizeDelta(m_origin->size + Vec2{0, distance});
    Shift(*rectangle, 2 * distance);
  } else if (distance > 0) {
    Shift(*rectangle, distance);
  }
  // OnStarted compares with this to see whether the bar was moved since.
  m_top = TopOf(*rectangle);
}

// One that is as high as its parent lets only its upper edge go down.
void TopSafeAreaAdapter::Shift(RectTransform& rectangle, float by) const {
  if (IsStretched(rectangle)) {
    rectangle.SetOffsetMax(m_origin->offsetMax - Vec2{0, by});
  } else {
    rectangle.SetAnchoredPosition(m_origin->position - Vec2{0, by});
  }
}

// ---------------------------------------------------------------- panels

void UICenterHelper::SetCenter(float topSafeAreaHeight, float extraBottomOffset, float bottomInterval) {
  m_topSafeAreaHeight = topSafeAreaHeight;
  m_extraBottomOffset = extraBottomOffset;
  m_bottomInterval = bottomInterval;
  Refresh();
}

void UICenterHelper::Refresh() {
  constexpr float kOffsetRate = 0.33f, kSmallest = 0.1f, kRounding = 0.5f;
  if (!rect) return;
  const float page = PageSize(*this).y;
  const float bottom = m_extraBottomOffset, top = m_topSafeAreaHeight + kTopMargin;
  // The head is optional. With one, at least kBottomMargin stays free below the panel.
  CardHead* head = rect->GetNode().GetInChildren<CardHead>();
  const float below = std::max(m_bottomInterval, head ? kBottomMargin : 0);
  const float room = page - top - bottom - below;
  // Has to come before the height is read, since the head is given the panel to fit.
  if (head) head->FitInto(room, *rect);
  const float height = rect->Size().y, above = head ? head->Above() : 0;
  // A head that was fitted into the room may stand out by a rounding.
  const bool fits = height + above < room + kRounding;
  // A panel and head of 2000 in a room of 1500 get a scale of 0.75; it never goes below 0.1.
  const float scale = fits ? 1 : std::clamp(room / (height + above), kSmallest, 1.0f);
  rect->GetNode().SetLocalScale(scale);
  // Measured from the middle of the page. Half the head's height is taken off, so that panel and
  // head are centred together.
  float y = kOffsetRate * (bottom - top) - scale * above / 2;
  if (below != 0) {
    // With a page of 1920, bottom 100, below 200, height 1400 and y 0, the gap is 960 - 100 - 700
    // = 160, so the panel rises by 40.
    const float gap = page / 2 + y - bottom - scale * height / 2;
    y += std::max(0.0f, below - gap);
  }
  // Comes last, so the upper limit wins over the space wanted below.
  if (head) y = std::min(y, page / 2 - top - scale * (height / 2 + above));
  rect->SetAnchoredPosition({rect->GetAnchoredPosition().x, y});
}

void UIInstructionAdapter::OnCreated() {
  // Kept in the order of SpliteGroup; OnEnabled finds a part's place by the same index.
  for (const auto& part : SpliteGroup) m_originPosition.push_back(part->GetAnchoredPosition());
}

void UIInstructionAdapter::OnEnabled() {
  constexpr float kSmallest = 0.5f, kWidest = 1.18f;
  if (!rect || SpliteGroup.empty()) return;
  const float page = PageSize(*this).y;
  const float top = GUIManager::Instance().UITopSafeDistance() + kTopMargin;
  rect->SetAnchoredPosition({rect->GetAnchoredPosition().x, (kBottomMargin - top) / 2});
  const float upper = std::abs(m_originPosition.front().y) + SpliteGroup.front()->Size().y / 2;
  const float lower = std::abs(m_originPosition.back().y) + SpliteGroup.back()->Size().y / 2;
  // With a page of 2340 and a top of 100, the room is 2210. Parts that reach over 2600 are scaled
  // by 0.85; over 1700 the rate is 1.3, so the scale stays 1 and they move apart by 1.18 at most.
  const float rate = (page - top - kBottomMargin) / std::max(1.0f, upper + lower);
  rect->GetNode().SetLocalScale(std::clamp(rate, kSmallest, 1.0f));
  if (page <= kPageHeight) return;
  for (size_t i = 0; i < SpliteGroup.size(); ++i) {
    const Vec2 origin = m_originPosition[i];
    SpliteGroup[i]->SetAnchoredPosition({origin.x, origin.y * std::clamp(rate, 1.0f, kWidest)});
  }
}

}  // namespace ui
