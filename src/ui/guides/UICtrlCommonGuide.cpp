/*
 * Runs the window of one guide step: lights its target, arranges bubble, arrow, hand and skip
 * button around it, and ends the step through CommonGuideHelper when the target is pressed, the
 * player leaves, or the target is gone or covered. OnShow fills the view from m_data and calls
 * Place; Tick calls it again whenever the target's rectangle has changed. Place moves the holes
 * each time, but calls Arrange only at first and after a longer way. Arrange keeps the hand's side
 * in m_tip and m_handAngle, which the steps after it read.
 */
#include "ui/guides/UICtrlCommonGuide.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/loop/Time.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Layout.h"
#include "ui/core/SecondTap.h"
#include "ui/guides/CommonGuideHelper.h"
#include "ui/guides/GuideRoom.h"
#include "ui/popups/PlaceIn.h"

namespace ui {
namespace {

using engine::Rect;
using engine::Vec2;
using engine::Vec3;

constexpr float kAround = 18;                      // that stays light around the target
constexpr float kFromTarget = 60, kFromEdge = 60;  // of the bubble
constexpr float kLeastFromEdge = 24;               // where a guide wants it there
constexpr float kArrowOffset = 24, kArrowHop = 26, kHopSeconds = 0.45f;
constexpr Vec2 kFriend{214, 250};  // who stands beside the bubble
constexpr float kBubble = 860, kBubbleBesideFriend = 770;
constexpr float kHand = 190;  // as much of it lies beside the target

Vec3 At(Vec2 place) { return {place.x, place.y, 0}; }

// The button that a tap on the target presses: it takes most of its place.
GUIButton* ButtonOf(const engine::RectTransform& target) {
  const auto areaOf = [](const engine::RectTransform& what) { return what.Size().x * what.Size().y; };
  for (GUIButton* button : target.GetNode().AllInChildren<GUIButton>()) {
    const auto* place = engine::RectTransform::Of(button->GetNode());
    // Half of the area is enough: in a target of 200 by 100 a button needs 10000. A smaller one,
    // such as a help button on a panel, isn't taken for the target's own.
    if (place && 2 * areaOf(*place) >= areaOf(target)) return button;
  }
  return nullptr;
}

}  // namespace

// Compares the step itself, not its type, so another step of the same type doesn't count. An empty
// step is not showing.
bool UICtrlCommonGuide::IsShowing(const Data& step) { return step && UICtrl() && UICtrl()->Step() == step; }

bool UICtrlCommonGuide::IsShowing(EnGuideType type) {
  return CommonGuideHelper::IsType(type) && UICtrl() && UICtrl()->Step() && UICtrl()->Step()->Type == type;
}

void UICtrlCommonGuide::RegisterEvent() {
  AddUIClickEvent(uiview->AlternativeBtn, [this] {
    if (m_data->AlternativeBtnClickAct) m_data->AlternativeBtnClickAct();
    CommonGuideHelper::TryCloseGuideAndGroupNext();
  });
  AddUIClickEvent(uiview->SkipBtn, [this] {
    KeepSecondTap();
    OnSkip();
  });
  // OnTapBeside gets no position, so the press before it leaves one in m_besideAt.
  for (engine::Node* beside : {&uiview->BlackBg->GetNode(), &uiview->FullScreenSkipBtn->GetNode()}) {
    AddUIEvent(beside, On<&UICtrlCommonGuide::OnDownBeside>(this), "onDown");
    AddUIEvent(beside, On<&UICtrlCommonGuide::OnTapBeside>(this));
  }
}

void UICtrlCommonGuide::OnSkip() {
  if (m_data->SkipBtnClickAct) m_data->SkipBtnClickAct();
  CommonGuideHelper::TryCloseGuideAndGroupNext();
}

// Unless the button's own answer has done so.
void UICtrlCommonGuide::OnTargetPressed() { CommonGuideHelper::TryCloseGuideAndGroupNext(); }

// Whoever wants something else is let go: at once where the guide may be skipped, and to what he has tapped. Its own text
// hides what lies there, and looks like something to be tapped.
void UICtrlCommonGuide::OnTapBeside() {
  // Counts the taps that neither skip the guide nor fall on its text or friend. The first two do
  // nothing; the third ends the step as if its target were gone.
  constexpr int kPatience = 3;
  const bool isOnText = IsOnText(m_besideAt);
  if (isOnText && !m_data->FullScreenSkip) return;
  const bool mayLeave = (m_data->IsShowSkip || m_data->FullScreenSkip) && !m_data->ShowContinue && !isOnText;
  // Found before OnSkip and clicked after it, so that the guide is asked to close before the
  // button's own answer opens anything.
  const engine::Ref<GUIButton> wanted = mayLeave ? ButtonBelow(m_besideAt) : nullptr;
  if (wanted || m_data->FullScreenSkip) {
    OnSkip();
    if (wanted) wanted->Click();
  } else if (++m_tapsBeside >= kPatience) {
    CommonGuideHelper::OnTargetIsGone();
  }
}

bool UICtrlCommonGuide::IsOnText(engine::Vec2 screen) const {
  return IsAt(uiview->DialogGroupRect.Get(), screen) ||
         IsAt(engine::RectTransform::Of(*uiview->Corner_obj), screen);
}

GUIButton* UICtrlCommonGuide::ButtonBelow(engine::Vec2 screen) const {
  for (const engine::PointerHit& hit : engine::EventSystem::HitsAt(screen)) {
    // The first hit outside the guide decides. If it belongs to no button the answer is null, and
    // nothing that comes after it is tried.
    if (!hit.node->IsChildOf(uiview->GetNode())) return hit.node->GetInParent<GUIButton>();
  }
  return nullptr;
}

void UICtrlCommonGuide::ListenToTarget() {
  // With UseGuideBtn the window's own AlternativeBtn lies over the target and takes the tap, so
  // there is nothing to listen to.
  m_button = m_data->UseGuideBtn ? nullptr : ButtonOf(*m_data->ResponseArea);
  if (!m_button) return;
  m_button->Clicked.Add(On<&UICtrlCommonGuide::OnTargetPressed>(this));
  // Keeps its own reference to the button and tests it, since the button may be gone by the time
  // the listener is taken off.
  StoreEvent([this, button = m_button] {
    if (button) button->Clicked.Remove(On<&UICtrlCommonGuide::OnTargetPressed>(this));
  });
}

// Whoever wants to leave may, as by taps beside it.
bool UICtrlCommonGuide::AndroidBackPressed() {
  // Without a step the press is reported as not handled. With one it is used up, whether the step
  // may be skipped or is given up.
  if (!m_data) return false;
  const bool canSkip = m_data->IsShowSkip || m_data->FullScreenSkip;
  canSkip ? OnSkip() : CommonGuideHelper::OnTargetIsGone();
  return true;
}

void UICtrlCommonGuide::OnShow() {
  if (!m_data) return;  // it is only looked at
  // Comes before the event and StartAct: a step whose target can't be seen ends without either of
  // them.
  if (!IsSeen(m_data->ResponseArea)) return CommonGuideHelper::OnTargetIsGone();
  const OneStepCommonGuideData& step = *m_data;
  core::EventDispatcher::Notify(event::OnCommonGuideOpen, step.Type);

  uiview->BlackBg->color = (*uiview->BlackBg->color).WithAlpha(step.HideBlackBg ? 0 : step.blackBgAlpha);
  uiview->BlackBg->areHolesOpen = !step.UseGuideBtn;
  uiview->DialogGroupRect.SetActive(!step.ContentTxt.empty());
  uiview->ContentText->SetString(step.ContentTxt);
  uiview->Corner_obj.SetActive(step.HasCorner);
  uiview->DialogGroupRect->SetWidth(step.HasCorner ? kBubbleBesideFriend : kBubble);
  uiview->AlternativeBtn.SetActive(step.UseGuideBtn);
  uiview->SkipBtn.SetActive(step.IsShowSkip);
  uiview->FullScreenSkipBtn.SetActive(step.FullScreenSkip);
  uiview->Arrow.SetActive(step.GuideStyle == EnGuideStyle::Arrow &&
                          step.ArrowState != CommonGuideArrowState::NONE);
  uiview->MonsterClickHand_Obj.SetActive(step.GuideStyle == EnGuideStyle::Hand &&
                                         step.HandData.HandType != CommonGuideHandType::None);
  uiview->Continue_obj.SetActive(step.ShowContinue);
  uiview->Continue_obj->alpha = 0;  // the bubble has room for it from the start
  // Must come before Place, which opens the holes of SkipGround only if m_button was found.
  ListenToTarget();
  if (step.ShowContinue) {
    RegisterTimer(step.ShowContinueDelayTime, [this] { uiview->Continue_obj->alpha = 1; });
  }
  // The bubble's height follows from the text and width set above, and Place reads it.
  engine::Layout::Settle();
  Place(PlaceIn(*uiview, *step.ResponseArea));
  // The patience of EndWhenCovered starts here. Left at 0, the first Tick with a covered target
  // would end the step at once.
  m_freeAt = engine::Time::Scaled();
  uiview->BlackBg->CloseIn();
  // Taken out of the shared data before it runs, so showing the same step again doesn't run it
  // twice. It comes last, when all is in place.
  if (const auto start = std::exchange(m_data->StartAct, nullptr)) start();
}

// The target may move, and its window may go.
void UICtrlCommonGuide::Tick() {
  if (!m_data || IsClosing) return;
  if (!IsSeen(m_data->ResponseArea)) return CommonGuideHelper::OnTargetIsGone();
  const Rect target = PlaceIn(*uiview, *m_data->ResponseArea);
  // A target at rest costs no new arrangement.
  if (target != m_target) Place(target);
  EndWhenCovered();
}

void UICtrlCommonGuide::OnNewScreen() {
  if (!m_data || !IsSeen(m_data->ResponseArea)) return;
  // Forces a full Arrange: the page's size may have changed though the target's middle has hardly
  // moved.
  m_arrangedFor = {};
  Place(PlaceIn(*uiview, *m_data->ResponseArea));
}

// The player could tap neither the target nor what would take away the window over it.
void UICtrlCommonGuide::EndWhenCovered() {
  constexpr double kPatience = 0.25;  // seconds, in which one page makes way for the next
  const double now = engine::Time::Scaled();
  // Each Tick with a free target sets the time anew, so only an unbroken cover counts. Last free
  // at 10.0, the step still stands at 10.2 and ends at 10.3.
  if (!IsCovered(m_data->ResponseArea->GetNode())) m_freeAt = now;
  if (now - m_freeAt > kPatience) CommonGuideHelper::OnTargetIsGone();
}

void UICtrlCommonGuide::OnEnd() { CommonGuideHelper::OnWindowIsGone(m_data); }

// A target may bob: only its light and the hand follow it then.
void UICtrlCommonGuide::Place(const Rect& target) {
  // Measured from where things were last arranged, not from the last Tick, so that slow moves add
  // up: after nine steps of 7 in one direction the way is 63, and all is arranged anew.
  constexpr float kBobs = 60;
  m_target = target;
  std::vector<Rect> holes{target};
  for (const auto& area : m_data->AppendStencilArea) {
    if (area) holes.push_back(PlaceIn(*uiview, *area));
  }
  for (Rect& hole : holes) {
    // Adds the margin on all sides: a target 100 wide gets a hole of 136. The alternative button
    // below keeps the target's own size.
    hole = {hole.x - kAround, hole.y - kAround, hole.width + 2 * kAround, hole.height + 2 * kAround};
  }
  uiview->SkipGround->areHolesOpen = bool(m_button);
  uiview->SkipGround->SetHoles(holes);
  uiview->BlackBg->SetHoles(holes);
  auto& button = engine::RectTransform::Ensure(uiview->AlternativeBtn->GetNode());
  button.SetSize(target.Size());
  button.GetNode().SetLocalPosition(At(target.Center()));
  if (!m_arrangedFor || (target.Center() - *m_arrangedFor).Length() > kBobs) return Arrange(target, holes);
  const bool taps = m_data->HandData.HandType == CommonGuideHandType::Click;
  // The tip stays as Arrange chose it, and the whole way since then is added, so nothing
  // accumulates. Arranged for a middle at x 100 with the tip at 90, a target now at 130 has the
  // hand at 120. A dragging hand keeps its path.
  if (taps) uiview->MonsterClickHand_Obj->MoveTo(m_tip + target.Center() - *m_arrangedFor);
}

void UICtrlCommonGuide::Arrange(const Rect& target, const std::vector<Rect>& holes) {
  m_arrangedFor = target.Center();
  // The box around all holes, for the bubble to keep clear of. The target's hole is there even
  // without further areas, so holes[0] exists.
  Vec2 low = holes[0].Min(), high = holes[0].Max();
  for (const Rect& hole : holes) {
    low = {std::min(low.x, hole.x), std::min(low.y, hole.y)};
    high = {std::max(high.x, hole.Right()), std::max(high.y, hole.Top())};
  }
  // The order matters: the bubble leaves room for the hand on the side chosen here, and the skip
  // button comes last because it avoids the places the others have got.
  ChooseHandSide(target);
  PlaceDialog({low.x, low.y, high.x - low.x, high.y - low.y});
  PlaceArrow(target);
  MoveHand(target);
  PlaceSkip(target);
}

// It taps the target's edge, from the side on which it covers the least that can be tapped or read.
void UICtrlCommonGuide::ChooseHandSide(const Rect& target) {
  constexpr float kInside = 14;
  struct Side {
    Vec2 way;
    float angle;
  };
  if (!uiview->MonsterClickHand_Obj->GetNode().IsActive()) return;
  const GuideRoom room(*uiview);
  float least = std::numeric_limits<float>::max();
  constexpr float kSlant = 0.7f;  // to a corner
  // Equal cover keeps the earlier side, so on an empty page the hand comes from below. The slanted
  // ways are tried last and must be truly better.
  for (const Side side : {Side{{0, -1}, 0}, Side{{1, 0}, 90}, Side{{-1, 0}, -90}, Side{{0, 1}, 180},
                          Side{{kSlant, -kSlant}, 45}, Side{{-kSlant, -kSlant}, -45}}) {
    // For a target of 200 by 100 around (0, 0) and no offset, the tip from below is at (0, -36):
    // half the height less 14. From the lower right it is at (60.2, -25.2).
    const Vec2 tip = target.Center() + side.way * (target.Size() / 2 - Vec2{kInside, kInside}) +
                     m_data->HandData.HandClickOffset;
    const float covered = room.Covered(uiview->MonsterClickHand_Obj->Body(tip, side.angle));
    if (covered >= least) continue;
    least = covered;
    m_tip = tip;
    m_handAngle = side.angle;
  }
}

void UICtrlCommonGuide::PlaceSkip(const Rect& target) {
  if (!uiview->SkipBtn->GetNode().IsActive()) return;
  // The room leaves out whatever belongs to the guide, so the parts of it that are in use are
  // taken one by one.
  GuideRoom room(*uiview);
  room.Take(target);
  if (IsSeen(m_data->KeepFree)) room.Take(PlaceIn(*uiview, *m_data->KeepFree));
  if (uiview->DialogGroupRect->GetNode().IsActive()) room.Take(PlaceIn(*uiview, *uiview->DialogGroupRect));
  if (uiview->MonsterClickHand_Obj->GetNode().IsActive())
    room.Take(uiview->MonsterClickHand_Obj->Body(m_tip, m_handAngle));
  if (uiview->Arrow->GetNode().IsActive()) room.Take(PlaceIn(*uiview, *uiview->Arrow));
  auto& skip = engine::RectTransform::Ensure(uiview->SkipBtn->GetNode());
  skip.GetNode().SetLocalPosition(At(room.PlaceAtRight(skip.Size())));
}

// Above or below all that is lit, where there is more room.
void UICtrlCommonGuide::PlaceDialog(const Rect& lit) {
  const Rect page = engine::RectTransform::Of(uiview->GetNode())->LocalRect();
  const bool hasFriend = m_data->HasCorner;
  // The friend stands beside the bubble, so the taller of the two sets the height to keep free.
  const float half = std::max(uiview->DialogGroupRect->Size().y, hasFriend ? kFriend.y : 0) / 2;
  const bool isAbove = page.Top() - lit.Top() > lit.y - page.y;
  const bool hasArrow = m_data->GuideStyle == EnGuideStyle::Arrow;
  // Angles 0, 45 and -45 bring the hand from below and 180 from above. At 90 or -90 it comes from
  // the side and needs no room here.
  const bool isHandBelow = std::abs(m_handAngle) < 90, isHandAbove = m_handAngle == 180;
  const bool isBesideHand =
      uiview->MonsterClickHand_Obj->GetNode().IsActive() && (isAbove ? isHandAbove : isHandBelow);
  // From the edge of the lit box to the bubble's middle. A bubble 200 high needs 100 + 60 = 160,
  // and with the hand between them 350. An arrow adds its height and its hop.
  const float away = half + kFromTarget + (hasArrow ? uiview->Arrow->Size().y + kArrowHop : 0.0f) +
                     (isBesideHand ? kHand : 0.0f);
  const float beside = isAbove ? lit.Top() + away : lit.y - away;
  const float inside = half + (m_data->DialogYPos ? kLeastFromEdge : kFromEdge);
  // A height that the step asks for replaces the reckoned one but is still held within the page,
  // with the smaller margin. The page must be at least twice `inside` high, as std::clamp needs
  // its bounds in order.
  const float y = std::clamp(m_data->DialogYPos.value_or(beside), page.y + inside, page.Top() - inside);
  // Bubble and friend are centred together, which moves the bubble right by half the friend's
  // width, 107.
  const float x = hasFriend ? kFriend.x / 2 : 0;
  uiview->DialogGroupRect->GetNode().SetLocalPosition({x, y, 0});
}

void UICtrlCommonGuide::PlaceArrow(const Rect& target) {
  engine::Node& arrow = uiview->Arrow->GetNode();
  // The hop loops without end, so an older one would pull the arrow back to its former place. Done
  // before the test below, so a hidden arrow has none left either.
  engine::KillTweens(&arrow);
  if (!arrow.IsActive()) return;
  // From which side it points, and how it is turned for that.
  struct Side {
    Vec2 way;
    float angle;
  };
  // Indexed by the number of ArrowState, so the order must follow that enum, and a new state there
  // needs an entry here.
  const Side sides[] = {{{0, 1}, 0}, {{0, 1}, 0}, {{0, -1}, 180}, {{-1, 0}, 90}, {{1, 0}, -90}};
  const Side side = sides[size_t(m_data->ArrowState)];
  // With a target of 200 by 100, an arrow 80 high and no extra offset this is (164, 114): an arrow
  // from above has its middle 114 over the target's.
  const Vec2 half = target.Size() / 2 +
                    Vec2{1, 1} * (uiview->Arrow->Size().y / 2 + kArrowOffset + m_data->ArrowExtraOffset);
  const Vec2 place = target.Center() + side.way * half;
  arrow.SetLocalAngle(side.angle);
  arrow.SetLocalPosition(At(place));
  engine::TweenMove(&arrow, At(place + side.way * kArrowHop), kHopSeconds)
      .SetEase(engine::Ease::InOutSine)
      .SetLoops(-1, engine::LoopType::Yoyo);
}

void UICtrlCommonGuide::MoveHand(const Rect& target) {
  GuideHand& hand = *uiview->MonsterClickHand_Obj;
  if (!hand.GetNode().IsActive()) return;
  const CommonGuideHandData& data = m_data->HandData;
  const auto middleOf = [&](const engine::Ref<engine::RectTransform>& area) {
    // A drag without a start or an end area uses the target's middle for it.
    return area ? PlaceIn(*uiview, *area).Center() : target.Center();
  };
  if (data.HandType == CommonGuideHandType::Drag) {
    hand.Drag(middleOf(data.DragStartArea), middleOf(data.DragEndArea), data.DragTime, data.FadeTime);
  } else {
    hand.Tap(m_tip, m_handAngle);
  }
}

}  // namespace ui
