/*
 * Runs the star window: a finger strokes over the stars until the player's pointer enters them,
 * then the stars follow the pointer. Tick drives both phases, and every change of the stars goes
 * through Light, which also keeps m_starCount, the number that OnSubmit reports. Five stars lead
 * on to the store rating.
 */
#include "home/rating/UICtrlPraise.h"

#include "analytics/Report.h"
#include "engine/input/Input.h"
#include "engine/loop/Time.h"
#include "engine/ui/Canvas.h"
#include "home/rating/RatingPopupManager.h"
#include "player/User.h"

namespace home {

using engine::Vec2;
using player::User;

namespace {
constexpr Vec2 kFingerFrom{-300, 0}, kFingerTo{310, 0};
constexpr float kLeftOfAll = -10'000;
constexpr int kAllStars = 5;

void ReportPraise(std::string_view event, analytics::Parameters parameters, const PraiseData& data) {
  // OnShow raises the count before it reports, so the first showing is sent as 1.
  parameters.emplace_back("event_loop", std::to_string(User::Instance().FiveStartShowTime));
  parameters.emplace_back("show_timing", data.ShowTiming);
  analytics::Report(event, parameters);
}
}  // namespace

void UICtrlPraise::RegisterEvent() {
  const engine::Ref<engine::Node> area = &uiview->InductionArea->GetNode();
  // A hovering pointer is followed from Tick, a pressed or dragged one by its own events. The
  // start of a drag therefore ends the following, and so does leaving the area, which keeps the
  // stars as they were last lit.
  AddUIEvent(area, On<&UICtrlPraise::OnEnterStars>(this), "onEnter");
  AddUIEvent(area, On<&UICtrlPraise::OnStroke>(this), "onDown");
  AddUIEvent(area, On<&UICtrlPraise::OnStroke>(this), "onDraging");
  AddUIEvent(area, On<&UICtrlPraise::StopFollowing>(this), "onBegin");
  AddUIEvent(area, On<&UICtrlPraise::StopFollowing>(this), "onExit");
  AddUIClickEvent(uiview->SubmitBtn, [this] { OnSubmit(); });
}

void UICtrlPraise::OnShow() {
  ++User::Instance().FiveStartShowTime;
  uiview->SubmitBtn.SetActive(false);
  m_curPos = kFingerFrom;
  Light(kLeftOfAll);
  ReportPraise("FiveStar_Show2", {}, m_data);
}

void UICtrlPraise::Tick() {
  if (m_ifShowMove && !IsOpening()) MoveFinger();
  if (m_onlyMove) LightTo(engine::Input::MousePosition());
}

// ---------------------------------------------------------------- the finger shows how

void UICtrlPraise::MoveFinger() {
  constexpr float kThere = 0.5f;
  // Covers a share of what remains in each frame: at speed 5 and 0.02 seconds that is a tenth, so
  // the finger goes from -300 to -239. The cap at 1 keeps a long frame from overshooting.
  m_curPos += (kFingerTo - m_curPos) * std::min(engine::Time::Delta() * uiview->speed, 1.0f);
  Light(m_curPos.x);
  // Steps that shrink like this hardly ever arrive exactly, so half a unit short counts as there.
  if (kFingerTo.x - m_curPos.x <= kThere) {
    if (float(++m_slideCount) >= uiview->fingerSlideCount) return EndDemonstration();
    m_curPos = kFingerFrom;
  }
  uiview->finger->SetAnchoredPosition(m_curPos);
}

void UICtrlPraise::EndDemonstration() {
  m_ifShowMove = false;
  uiview->finger.SetActive(false);
  Light(kLeftOfAll);
}

// ---------------------------------------------------------------- and the player does

void UICtrlPraise::OnEnterStars(engine::PointerEvent pointer) {
  // Ends the demonstration first, or its next step would light the stars again by the finger's
  // place.
  if (m_ifShowMove) EndDemonstration();
  m_onlyMove = true;
  uiview->SubmitBtn.SetActive(true);
  uiview->DisableSubmitBtnObj.SetActive(false);
  LightTo(pointer.position);
}

void UICtrlPraise::LightTo(Vec2 screen) {
  const auto* canvas = uiview->InductionArea->GetNode().GetInParent<engine::Canvas>();
  if (!canvas) return;
  if (const auto local = uiview->InductionArea->ToLocal(canvas->ScreenToWorld(screen))) Light(local->x);
}

void UICtrlPraise::Light(float x) {
  m_starCount = 0;
  for (const auto& star : uiview->stars) {
    // Stars, finger and the area's local x must share one origin for this to hold. With stars at
    // -200, -100, 0, 100 and 200, an x of 50 lights three.
    const bool isLit = x > engine::RectTransform::Of(*star->Root())->GetAnchoredPosition().x;
    star->Full.SetActive(isLit);
    m_starCount += isLit;
  }
}

void UICtrlPraise::OnSubmit() {
  // Count and data are captured by value, so the answer doesn't depend on the window's members
  // when it runs.
  Answer([stars = m_starCount, data = m_data] {
    if (stars == kAllStars) {
      User::Instance().PraisePopAppearCount = 3;
      RatingPopupManager::Instance().OpenStoreRating();
    }
    ReportPraise("FiveStar_Click2", {{"Star", std::to_string(stars)}}, data);
  });
}

}  // namespace home
