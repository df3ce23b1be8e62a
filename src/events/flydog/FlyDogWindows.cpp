/*
 * Draws the ladder that the dog climbs, and plays what has changed since the player last looked,
 * on the page and on the small icon at home. The page is first laid out as it was seen last; once
 * it has opened, a task flies the dog to where it is now. Each move of the dog goes through
 * PlaceDog, which lights steps, scrolls the ladder and lays all of it out in depth again.
 * Scrolling by hand leads to the same layout. The icon compares its values with those last shown,
 * which the manager keeps.
 */
#include "events/flydog/FlyDogWindows.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "app/device/AudiosManager.h"
#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "engine/motion/Tween.h"
#include "player/User.h"
#include "ui/guides/CommonGuideHelper.h"

namespace events {

using app::PlaySound;
using config::GameTable::GetStr;
using engine::Ease;
using engine::Node;
using engine::Vec3;
using player::User;
using rewards::PrizeBoxState;

namespace {

enum Audio { Flies = 217, Falls = 218 };
constexpr int kHeightText = 914607, kWayText = 914604, kLastText = 914609;
// A flight up takes 0.75 s for one level and 0.35 s for each further one: 3 levels take 1.45 s, 7
// take 2.85 s, and from 8 on the limit of 3 s holds. A fall takes 1.6 s from any height.
constexpr float kFlyTime = 0.75f, kTimePerLevel = 0.35f, kLongest = 3, kFallTime = 1.6f, kTourTime = 3;
constexpr float kEyeHeight = 0.47f;  // on the screen, of the place where the dog is
constexpr float kBelowGift = 95;     // there it hangs so far below
constexpr float kBow = 60;           // of its way, between two landings
// What lies ahead is smaller, closer together, and to the left and right in turn. From afar, the last stands
// over the balloons.
constexpr float kHalfAsLarge = 1000, kWinding = 230, kLastAside = 900, kBetweenLandings = 560;
constexpr float kLandingSize = 1.4f, kStepSize = 1.2f;
constexpr float kGoalSize = 0.66f;                  // the last landing is never smaller
constexpr float kSignSize = 0.85f;                  // near and far
constexpr float kAhead = 0.65f;                     // how much is seen of a step that it hasn't reached
constexpr float kTitleEnd = 260, kFadeHeight = 50;  // below the top; there landings fade
constexpr float kUntilHomeIsSeen = 1.5f;

FlyDogActivityManager& Manager() { return FlyDogActivityManager::Instance(); }

}  // namespace

void UICtrlFlyDog::RegisterEvent() {
  EventPage::RegisterEvent();
  AddUIClickEvent(uiview->InfoBtn, [] {
    ui::CommonGuideHelper::TryCloseGuideAndGroupNext();
    UICtrlFlyDogInstruction::OpenUI();
  });
  AddUIClickEvent(uiview->ClaimBtn, [this] { LeaveFor([] { Manager().CollectHaul(); }); });
  for (const auto& landing : uiview->Landings) {
    // The flat places are kept before LayInDepth moves the nodes for the first time. All later
    // layouts start from these, so that shifts don't add up.
    m_landings.push_back(landing->Root()->LocalPosition());
    landing->Root()->SetAsFirstSibling();  // near ones before those behind
  }
  uiview->Ladder->Scrolled.Add(engine::On<&UICtrlFlyDog::OnScrolled>(this));
}

void UICtrlFlyDog::OnEnd() {
  if (uiview && uiview->Ladder) uiview->Ladder->Scrolled.Remove(engine::On<&UICtrlFlyDog::OnScrolled>(this));
  EventPage::OnEnd();
}

// As it was seen last.
void UICtrlFlyDog::OnShow() {
  const bool isLast = Manager().IsSettling();
  EventPage::OnShow();
  Manager().ReportPage(!User::Instance().FlyDogIsGuide ? "guide" : isLast ? "activity_settle" : "icon");
  m_from = Manager().Seen();
  if (isLast) uiview->DescText->SetString(GetStr(kLastText));
  const bool isHaul = isLast || Manager().IsHaulReady();
  uiview->ClaimBtn.SetActive(isHaul);
  uiview->ContinueBtn.SetActive(!isHaul);
  uiview->Mask.SetActive(true);
  uiview->Dog->ShowBalloons(m_from.lives);
  ShowLandings();
  // ShowSteps has to come before PlaceDog: it sets m_litSteps to the old height, so that
  // LightSteps finds nothing to change and no step jumps while the page opens.
  ShowSteps();
  PlaceDog(float(m_from.height));
  // Before the guide was seen the page opens at the top, where the tour of ShowTheWay begins.
  if (!User::Instance().FlyDogIsGuide && !isLast) uiview->Ladder->SetNormalizedPosition({0, 1});
}

void UICtrlFlyDog::OnOpenAnimationEnd() {
  EventPage::OnOpenAnimationEnd();
  if (User::Instance().FlyDogIsGuide || Manager().IsSettling()) return Replay(m_from, Alive()).Start();
  ShowTheWay(Alive()).Start();
}

// ---------------------------------------------------------------- its way

engine::Task<> UICtrlFlyDog::Replay(FlyDogSeen from, engine::CancelToken shown) {
  const int now = User::Instance().FlyDogCurPassLevel, lives = User::Instance().FlyDogCurRankLives;
  UIItemFlyDog& dog = *uiview->Dog;
  // After a fall all balloons burst first, then the dog comes down, and BlowUp at the end fills
  // them up to the new lives. Without a fall, the Burst below takes away just what was lost on the
  // way, and BlowUp adds what was won.
  if (from.hasFallen) {
    co_await dog.Burst(0, shown);
    dog.Act("demote", "demote");
    PlaySound(Falls);
    co_await FlyTo(float(now), shown);
    dog.Act("animation");
  } else if (now > from.height) {
    dog.Act("fly", "fly");
    PlaySound(Flies);
    co_await FlyTo(float(now), shown);
    dog.Act(Manager().CheckIsInRankBeginPos() ? "reward" : "animation");
  }
  co_await dog.Burst(lives, shown);
  co_await dog.BlowUp(lives, shown);
  uiview->Mask.SetActive(false);
}

engine::Task<> UICtrlFlyDog::FlyTo(float height, engine::CancelToken) {
  const bool isDown = height < m_height;
  // PlaceDog changes m_height with each step of the tween, so direction and duration are worked
  // out from the old height before it starts.
  const float seconds =
      isDown ? kFallTime : std::min(kLongest, kFlyTime + kTimePerLevel * (height - m_height - 1));
  co_await engine::TweenFloat(m_height, height, seconds, [this](float at) { PlaceDog(at); })
      .SetTarget(this)
      .SetEase(isDown ? Ease::InOutQuad : Ease::InOutSine);
}

// The first time: down from the stars to where it begins, how far it has come meanwhile, and what it is all about.
engine::Task<> UICtrlFlyDog::ShowTheWay(engine::CancelToken shown) {
  co_await engine::TweenFloat(1, 0, kTourTime,
                              [this](float at) {
                                uiview->Ladder->SetNormalizedPosition({0, at});
                              })
      .SetTarget(this)
      .SetEase(Ease::InOutSine);
  co_await Replay(m_from, shown);
  // The flag is set when the guide starts, not when the page opens. If the page is left during the
  // tour, the tour comes again next time.
  ui::CommonGuideHelper::StartGuide(
      {.Type = ui::EnGuideType::enFlyDog,
       .ResponseArea = &engine::RectTransform::Ensure(uiview->InfoBtn->GetNode()),
       .ContentTxt = GetStr(kWayText),
       .StartAct = [] { User::Instance().FlyDogIsGuide = true; }});
}

void UICtrlFlyDog::PlaceDog(float height) {
  // First of all, since LightSteps and ShowDepth read it.
  m_height = height;
  LightSteps();
  LookAt(PlaceOf(height).y);
}

void UICtrlFlyDog::LookAt(float y) {
  engine::ScrollRect& ladder = *uiview->Ladder;
  // Scrolls so that y comes to 0.47 of the view's height. With a view of 2000 and a content of
  // 6000, 4000 are hidden, and y = 2940 gives (2940 - 940) / 4000 = 0.5. Near both ends the clamp
  // holds the ladder, and the dog leaves that line. A content that fits into the view isn't
  // scrolled, which also avoids a division by zero.
  const float seen = ladder.ViewRect().Size().y, hidden = ladder.content->Size().y - seen;
  if (hidden > 0) ladder.SetNormalizedPosition({0, std::clamp((y - kEyeHeight * seen) / hidden, 0.0f, 1.0f)});
  ShowDepth();
}

void UICtrlFlyDog::OnScrolled(engine::Vec2 position) {
  // The sky moves by its own overhang while the ladder moves by its larger one. The clamp keeps
  // its edges out of view when the ladder is pulled past its ends.
  const float hidden = uiview->Sky->Size().y - uiview->Ladder->ViewRect().Size().y;
  uiview->Sky->SetAnchoredPosition({0, -hidden * std::clamp(position.y, 0.0f, 1.0f)});
  ShowDepth();
}

void UICtrlFlyDog::ShowDepth() {
  const engine::ScrollRect& ladder = *uiview->Ladder;
  // The upper edge of the view, measured in the content, which moves down as one scrolls up.
  const float top = ladder.ViewRect().Size().y - ladder.content->GetAnchoredPosition().y;
  for (size_t i = 0; i < m_landings.size(); ++i) {
    Node& landing = *uiview->Landings[i]->Root();
    float size = LayInDepth(landing, m_landings[i], kLandingSize);
    // The larger size has to be known before the sign is scaled, as the sign divides by it to look
    // equally large on every landing.
    if (i + 1 == m_landings.size()) landing.SetLocalScale(size = std::max(size, kGoalSize));
    uiview->Landings[i]->Sign->SetLocalScale(kSignSize / size);
    // Measured after the landing was moved in depth. Up to 260 below the edge it can't be seen, at
    // 285 it is half there, from 310 on fully.
    const float below = top - landing.LocalPosition().y;
    engine::TweenFade(&landing, std::clamp((below - kTitleEnd) / kFadeHeight, 0.0f, 1.0f), 0);
  }
  // Cell i is level i + 1. The loop ends at the first cell that isn't there.
  for (int i = 0; Node* step = uiview->Steps->GetItem(i); ++i)
    LayInDepth(*step, PlaceOf(float(i + 1)), kStepSize);
  // The dog stays in the middle and keeps its size; the winding way goes past it. At the height of
  // the eye, flat and deep places are the same, so it needs no LayInDepth.
  const Vec3 dog{uiview->Meadow->LocalPosition().x, PlaceOf(m_height).y - kBelowGift, 0};
  uiview->Dog->GetNode().SetLocalPosition(dog);
}

// Returns how large it is seen.
float UICtrlFlyDog::LayInDepth(Node& node, Vec3 place, float size) const {
  const engine::ScrollRect& ladder = *uiview->Ladder;
  // The height at which things are seen in full size, in the content's own measure. It moves with
  // the scrolling, so places must be laid out anew after each scroll.
  const float eye = kEyeHeight * ladder.ViewRect().Size().y - ladder.content->GetAnchoredPosition().y;
  // At the eye or below, part is 1 and nothing is shifted. 1000 ahead it is 0.5, drawn 500 above
  // the eye; 2000 ahead a third, at about 667. However far, nothing comes to stand 1000 above the
  // eye.
  const float ahead = place.y - eye, part = kHalfAsLarge / (kHalfAsLarge + std::max(ahead, 0.0f));
  const float far = 1 - part, landings = (place.y - m_landings.front().y) / kBetweenLandings;
  // Stays 0 up to the last landing but one and grows to 1 at the last. With five landings, the
  // fourth gives 3 + 2 - 5 = 0 and the fifth 1. So just the end of the way swings out to the
  // right, on top of the winding that changes sides with each landing.
  const float toLast = std::clamp(landings + 2 - float(m_landings.size()), 0.0f, 1.0f);
  const float aside = kLastAside * toLast * far - kWinding * std::cos(std::numbers::pi_v<float> * landings);
  node.SetLocalPosition({place.x + aside * far, eye + ahead * part, 0});
  node.SetLocalScale(size * part);
  return size * part;
}

Vec3 UICtrlFlyDog::PlaceOfRank(int rank) const {
  // Rank 0 is the meadow, and ranks beyond the landings on the page share the last one.
  const int last = std::min(rank, int(m_landings.size()));
  return last < 1 ? uiview->Meadow->LocalPosition() : m_landings[size_t(last - 1)];
}

Vec3 UICtrlFlyDog::PlaceOf(float height) const {
  // For a rank of 5 levels that ends at 10, a height of 7.5 is halfway between its two landings,
  // where the bow is widest at 60. The bow is 0 at both ends, so a height right on a landing gives
  // the same place from the rank below and from the one above.
  const FlyDogRankData& rank = Manager().GetTargetRankCfgByLevel(int(height));
  const Vec3 below = PlaceOfRank(rank.rank - 1), above = PlaceOfRank(rank.rank);
  const float way =
      std::clamp((height - float(rank.Start())) / float(std::max(1, rank.levelCount)), 0.0f, 1.0f);
  return below + (above - below) * way + Vec3{kBow * std::sin(std::numbers::pi_v<float> * way), 0, 0};
}

// ---------------------------------------------------------------- what lies on it

void UICtrlFlyDog::ShowSteps() {
  const FlyDogLadder& ladder = Manager().CurRankDataList();
  const int levels = ladder.empty() ? 0 : ladder.back().totalLevel;
  uiview->Steps->CreateCells(levels, [&](int i, Node& step) {
    // The cell at a landing is hidden but not left out, or the index of a cell would no longer
    // tell its level.
    const bool isLanding = std::ranges::count(ladder, i + 1, &FlyDogRankData::totalLevel) > 0;
    step.SetActive(!isLanding);
    engine::TweenFade(&step, i < m_from.height ? 1 : kAhead, 0);
  });
  m_litSteps = m_from.height;
}

// As it passes them.
void UICtrlFlyDog::LightSteps() {
  // A tween may stop a hair short: 4.995 still counts as 5.
  const int lit = int(m_height + 0.01f);
  // Goes through just the steps between the old height and the new. From 3 to 5 cells 3 and 4
  // light up and jump; from 5 to 3 the same two go dim without a jump.
  for (int i = std::min(lit, m_litSteps); i < std::max(lit, m_litSteps); ++i) {
    Node* step = uiview->Steps->GetItem(i);
    if (!step) continue;
    engine::TweenFade(step, i < lit ? 1 : kAhead, 0.2f);
    // The child jumps and not the step, whose own scale LayInDepth sets anew with each move.
    if (i < lit) engine::TweenPunchScale(step->Child(0), {0.5f, 0.5f, 0}, 0.4f, 4);
  }
  m_litSteps = lit;
}

void UICtrlFlyDog::ShowLandings() {
  static constexpr const char* kLooks[] = {"gift_green", "gift_blue", "gift_purple", "silver", "gold"};
  const FlyDogLadder& ladder = Manager().CurRankDataList();
  for (size_t i = 0; i < uiview->Landings.size(); ++i) {
    FlyDogLanding& landing = *uiview->Landings[i];
    const bool isThere = i < ladder.size();
    landing.Root()->SetActive(isThere);
    if (!isThere) continue;
    const int rank = ladder[i].rank;
    const bool isReached = rank <= User::Instance().FlyDogCurLevelRank;
    landing.Reached.SetActive(isReached);
    landing.Height->SetString(engine::FormatText(GetStr(kHeightText), ladder[i].totalLevel));
    // A sixth landing would look like the first again. A claimed prize stays open, whether or not
    // its landing still counts as reached.
    landing.Gift->Set({.bundleId = ladder[i].rewardId,
                       .look = kLooks[i % std::size(kLooks)],
                       .state = Manager().IsClaimed(rank) ? PrizeBoxState::Open
                                : isReached               ? PrizeBoxState::Ready
                                                          : PrizeBoxState::Shut,
                       .onTaken = [this, rank] { Claim(rank); }});
  }
}

void UICtrlFlyDog::Claim(int rank) {
  rewards::RewardList given = Manager().ClaimRank(rank);
  // If nothing was given, the box stays as it is. The index needs ranks that run from 1 on without
  // gaps, in the order of the landings.
  if (!given.empty()) uiview->Landings[size_t(rank - 1)]->Gift->OpenWith(std::move(given), Alive()).Start();
}

// ---------------------------------------------------------------- at home

void UICtrlIconFlyDog::OnInit() {
  AddEvent(event::OnFlyDogActivityEnd, ui::On<&UICtrlIconFlyDog::SpanTick>(this));
  // Starts from what was last shown and not from the current values, so that Refresh can still
  // play the difference.
  uiview->Dog->ShowBalloons(Manager().LastIconLives);
  uiview->IconSliceProgressBar->ShowPercentDirectly(Manager().LastIconPercent);
}

void UICtrlIconFlyDog::Refresh() {
  FlyDogActivityManager& dog = Manager();
  if (dog.CurrentCollectNum() > 0) return;  // it shows once that has landed
  // Each exchange stores the new value and returns the old one. As they are stored before the task
  // starts, the next Refresh finds no difference and doesn't play it twice.
  const float percent = std::exchange(dog.LastIconPercent, dog.GetIconPercent());
  const int lives = std::exchange(dog.LastIconLives, User::Instance().FlyDogCurRankLives.Get());
  const bool hasFallen = std::exchange(dog.IsClearProcess, false);
  if (hasFallen || lives != dog.LastIconLives || percent != dog.LastIconPercent)
    Replay(percent, hasFallen, Alive()).Start();
}

engine::Task<> UICtrlIconFlyDog::Replay(float last, bool hasFallen, engine::CancelToken shown) {
  const float percent = Manager().LastIconPercent;
  const int lives = Manager().LastIconLives;
  // A bar that goes back without a fall has passed a landing: from 0.8 to 0.2 it fills up to 1,
  // starts again at 0 and moves on to 0.2.
  const bool hasLanded = percent < last && !hasFallen;
  // Waits when the bar doesn't grow, as after a fall or when just the lives have changed, so that
  // the burst isn't missed.
  if (percent <= last && !hasLanded) co_await engine::Seconds(kUntilHomeIsSeen);
  co_await uiview->Dog->Burst(hasFallen ? 0 : lives, shown);
  if (hasLanded) {
    co_await MoveBar(1, shown);
    uiview->IconSliceProgressBar->ShowPercentDirectly(0.0f);
  }
  co_await MoveBar(percent, shown);
  co_await uiview->Dog->BlowUp(lives, shown);
}

engine::Task<> UICtrlIconFlyDog::MoveBar(float percent, engine::CancelToken) {
  uiview->IconSliceProgressBar->ShowPercentMove(percent, std::function<void()>());
  // The bar moves by itself, so it is asked until it stands still. Then the exact value is set.
  co_await engine::Until([this] { return !uiview->IconSliceProgressBar->IsChange(); });
  uiview->IconSliceProgressBar->ShowPercentDirectly(percent);
}

}  // namespace events
