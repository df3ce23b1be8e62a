/*
 * Shows the running ladder event in a strip at home, on a page with its stages and in a window for
 * the timed task. The mask takes the gain from the event, lets the strip play it through Collect,
 * and gives back what is left of it when it ends. While that goes on, m_isCollecting keeps the
 * strip from redrawing itself; EndCollect lifts this and brings it up to date. The windows ask
 * Current() afresh, since the event may end while they are open, but the page draws its tiers from
 * a ladder copied when it was shown.
 */
#include "events/breakthrough/BreakThroughWindows.h"

#include <algorithm>

#include "activities/LeavesWithItsEvent.h"
#include "app/device/AudiosManager.h"
#include "app/device/VibrateManager.h"
#include "assets/AssetManager.h"
#include "assets/ResourcePool.h"
#include "boosters/buffs/GainFactor.h"
#include "config/GameTable.h"
#include "core/utils/Objects.h"
#include "engine/base/Format.h"
#include "engine/motion/Tween.h"
#include "home/HomepageManager.h"
#include "home/icons/UIIconCollectGroup.h"
#include "player/User.h"
#include "player/UserEvents.h"
#include "rewards/RewardManager.h"
#include "rewards/ui/RareRewardWindows.h"
#include "rewards/ui/RewardWindows.h"
#include "ui/popups/BetweenLevels.h"

namespace events {

using config::GameTable::GetStr;
using engine::On;
using rewards::PrizeBoxData;
using rewards::PrizeBoxState;

namespace {

constexpr int kAppearAudio = 178, kLastAudio = 179, kLandAudio = 221;
constexpr std::string_view kClock = "Clock_New_Red", kTaskClock = "Clock_New_Yellow";
constexpr int kTiers = 5;  // of a cake; the next one begins on its box

BreakThroughActivityBase* Current() { return BreakThroughActivityManager::CurActivity(); }

// The clamp keeps the index inside the list whatever the table holds: 7 is drawn like 5, and -1
// like 0.
PrizeBoxData BoxOf(const BreakThroughStageData& stage, PrizeBoxState state = PrizeBoxState::Shut) {
  constexpr const char* kLooks[] = {"", "wood", "green", "silver", "gold", "gold"};
  return {.bundleId = stage.RewardId, .look = kLooks[std::clamp(stage.GiftBoxIndex, 0, 5)], .state = state};
}

// The event must have a current stage, as it is dereferenced here without a check; the page's
// OnShow makes sure of that first.
BreakThroughLadder LadderOf(BreakThroughActivityBase& event) {
  BreakThroughLadder ladder;
  for (const BreakThroughStageData& stage : event.StageDatas()) {
    // Negative for a stage not yet begun and more than its length for a finished one; the clamp
    // turns these into 0 and 1. With 40 pieces, a stage that starts at 30 and takes 20 is 10/20,
    // so 0.5 done.
    const int pieces = event.GetAccumulateCount() - stage.StartAccumulateCount;
    ladder.push_back({.stage = stage,
                      .done = std::clamp(float(pieces) / float(std::max(1, stage.Length())), 0.0f, 1.0f),
                      .isNow = stage.ID == event.GetCurStageData()->ID,
                      .more = event.LimitedTask().StageFor(stage.ID)});
  }
  // The last stage gets index 0, so going down the cake means going up in index. LowestInSight
  // counts on this.
  std::ranges::reverse(ladder);
  return ladder;
}

}  // namespace

// The next event may begin while the page of the last one is still open.
static engine::Ref<UICtrlCakeAndMissileReward> s_page;
// Index into BreakThroughLooks::Looks, kept from the moment the page was shown.
static size_t s_lookOfPage = 0;

// An open page decides before the current event does, so that cells made later, while scrolling,
// still match the page around them. With no page and no event it is 0.
size_t BreakThroughLook() {
  if (s_page && s_page->IsActive()) return s_lookOfPage;
  const BreakThroughActivityBase* event = Current();
  return event && event->Kind.type == BreakThroughActivityType::MissileRace ? 1 : 0;
}

// ---------------------------------------------------------------- the strip

void UICtrlHomepageBreakThroughBanner::RegisterEvent() {
  // The event is looked up at the tap and not captured, because the strip may outlive the one it
  // was shown with.
  AddUIClickEvent(uiview->MainBtn, [] {
    if (BreakThroughActivityBase* event = Current()) {
      event->AddUIOpenES("bar");
      event->OpenPageOnTap();
    }
  });
  AddEvent(event::OnCheckBreakThroughBannerState, On<&UICtrlHomepageBreakThroughBanner::SetState>(this));
  AddEvent(player::event::OnAppTimeUpdateSuccess, On<&UICtrlHomepageBreakThroughBanner::SetState>(this));
  // While the bar moves, the text is rewritten from its value, so the digits climb along with it.
  uiview->ProgressBar->onValueChanged.Add(On<&UICtrlHomepageBreakThroughBanner::OnCount>(this));
}

// The mask and the task's window reach the strip through s_atHome.
void UICtrlHomepageBreakThroughBanner::OnShow() {
  s_atHome = this;
  SetState();
}

void UICtrlHomepageBreakThroughBanner::SetState() {
  // A time update in the middle of the show would otherwise set the bar to its final state under
  // the running animation. What is missed here is made up for by EndCollect.
  if (m_isCollecting) return;  // it ends with this
  BreakThroughActivityBase* event = Current();
  const bool isThere = event && event->GetCurStageData();
  uiview->Strip.SetActive(isThere);
  if (!isThere) return ReleaseCommonClock();
  core::Utils::SetSprite(uiview->CollectIcon_img, event->Kind.sprite);
  InitCommonClock(uiview->ClockRect.Get(), event->RemainTime(), kClock);
  if (m_clock) m_clock->TabBg.SetActive(false);  // the bar is its ground
  // The strip goes by ShownCount, whereas the page reads GetAccumulateCount.
  ShowCount(event->ShownCount(), true);
  RefreshLimited();
}

// The count runs over the whole ladder, the bar over one stage: 34 pieces in a stage that starts
// at 30 and takes 20 read 4/20.
void UICtrlHomepageBreakThroughBanner::ShowCount(int count, bool isWithPrize) {
  const BreakThroughStageData* stage = Current() ? Current()->StageAt(count) : nullptr;
  if (!stage) return;
  uiview->ProgressBar->SetValueRange({0, float(std::max(1, stage->Length()))});
  // Past the end of the stage the bar stays full: 55 pieces in that same stage give 20, not 25.
  const auto value = float(std::min(count - stage->StartAccumulateCount, stage->Length()));
  uiview->ProgressBar->SetValue(value, false);
  // Called directly, so that the text is right even when the range has changed and the value
  // hasn't.
  OnCount(value);
  if (isWithPrize) uiview->StagePrize->Set(BoxOf(*stage));
}

void UICtrlHomepageBreakThroughBanner::OnCount(float value) {
  // Adding a half rounds to the nearest piece: on its way the bar passes 3.6, which reads 4, and
  // 3.4, which reads 3.
  uiview->Progress_txt->SetString(
      engine::Format("{}/{}", int(value + 0.5f), int(uiview->ProgressBar->ValueRange().y)));
}

void UICtrlHomepageBreakThroughBanner::Tick() {
  ui::UICtrlBaseClock::Tick();
  // Without a visible task there is nothing to watch, so the event isn't even looked up.
  BreakThroughActivityBase* event = uiview->LimitedRoot->IsActive() ? Current() : nullptr;
  if (event && !event->LimitedTask().IsActive()) RefreshLimited();
}

// The prize of the next stage that still brings one more.
void UICtrlHomepageBreakThroughBanner::RefreshLimited() {
  BreakThroughActivityBase* event = Current();
  const auto next = event ? event->LimitedTask().NextStage() : std::nullopt;
  uiview->LimitedRoot.SetActive(next.has_value());
  if (!next) {
    // The clock goes back to its pool and the reference is cleared, so that the next task pops a
    // new one instead of using one that was given away.
    if (m_limitedClock) m_limitedClock->Recycle();
    m_limitedClock = nullptr;
    return;
  }
  uiview->LimitedPrize->Set({.bundleId = next->RewardId});
  // This runs again with each SetState, so a clock already held is kept and just gets the new
  // time; otherwise they would pile up.
  if (!m_limitedClock) {
    m_limitedClock = assets::ResourceUIPool::Instance().Pop<ui::CommonActivityClock>(kTaskClock);
    if (m_limitedClock) m_limitedClock->InitClock(uiview->LimitedClockRect.Get());
  }
  if (m_limitedClock) m_limitedClock->InitTime(event->LimitedTask().GetRemainingSeconds());
}

void UICtrlHomepageBreakThroughBanner::TakeTaskPrize(engine::Vec3 from) {
  constexpr float kSeconds = 0.6f;
  if (!uiview->LimitedRoot->IsActive()) return;
  engine::Node& prize = uiview->LimitedPrize->GetNode();
  // Read before the prize is moved to its starting point, or the way home would be lost. It is
  // local, so the flight still ends in the right place when the strip itself moves.
  const engine::Vec3 place = prize.LocalPosition();  // the strip may still be sliding in
  prize.SetPosition(from);
  engine::TweenMove(&prize, place, kSeconds).SetEase(engine::Ease::InOutQuad).OnComplete([] {
    app::AudiosManager::Instance().PlayOneShot(kLandAudio);
    app::VibrateManager::Instance().TriggerVibrate(app::VibrateScene::FlyItemArrive);
  });
}

engine::Task<> UICtrlHomepageBreakThroughBanner::Fly(int pieces, engine::CancelToken shown) {
  engine::Node& icon = uiview->CollectIcon_img->GetNode();
  auto* group = ui::GUIManager::Instance().AddUIItem<home::UIIconCollectGroup>(&icon);
  // Without the group nothing flies, but Collect still goes on to the bar and the prizes.
  if (!group) co_return;
  app::AudiosManager::Instance().PlayOneShot(kAppearAudio);
  constexpr float kBelow = -620;  // in the middle of the screen
  // The x of the strip as seen from the icon, because the flight is described in the icon's own
  // space.
  const float toMiddle = icon.ToLocal(uiview->GetNode().Position()).x;
  group->Fly({.count = pieces,
              .sprite = Current()->Kind.sprite,
              .icon = &icon,
              .from = engine::Vec3{toMiddle, kBelow, 0}});
  boosters::TellFactor(*group->CollectCountTxt, pieces, boosters::LastFactor(*Current()));
  // The group may be destroyed during the wait. The reference then turns null, which counts as
  // landed and also keeps Recycle from being called on it.
  const engine::Ref<home::UIIconCollectGroup> flying = group;
  const auto isOver = [flying] { return !flying || flying->HasLanded(); };
  co_await engine::Until(isOver, shown);
  if (flying) flying->Recycle();
  app::AudiosManager::Instance().PlayOneShot(kLandAudio);
}

// Stage by stage; the prize of a finished one opens, and the next one takes its place.
engine::Task<> UICtrlHomepageBreakThroughBanner::MoveProgress(int from, int to, engine::CancelToken shown) {
  constexpr float kBetween = 0.35f;
  // From 45 to 75 with stages ending at 50, 70 and 100, the bar goes 45 to 50, 50 to 70 and 70 to
  // 75, and the first two prizes open. The skip flag is read between stages, so the stage under
  // way still shows its prize.
  for (int count = from; count < to && Current() && !m_goesToPrizes;) {
    const BreakThroughStageData* stage = Current()->StageAt(count);
    // At the end of the ladder there may be no further stage, or still the finished one; without
    // this the loop would never move on from it.
    if (!stage || count >= stage->EndAccumulateCount) co_return;
    // A copy, as the event's own data may change while the coroutine waits below.
    const BreakThroughStageData now = *stage;
    const int reached = std::min(to, now.EndAccumulateCount);
    ShowCount(count, true);
    co_await uiview->ProgressBar->SetValueByTweenAsync(float(reached - now.StartAccumulateCount), true);
    // The strip may have been taken down during the tween.
    if (!uiview) co_return;
    count = reached;
    // The pieces have run out inside this stage, so its prize stays shut.
    if (reached < now.EndAccumulateCount) co_return;
    uiview->StagePrize->Set(BoxOf(now, PrizeBoxState::Ready));
    app::VibrateManager::Instance().TriggerVibrate(app::VibrateScene::FlyItemArrive);
    // Leaves the opened box in sight for a moment before the next round puts another in its place.
    co_await engine::Seconds(kBetween, shown);
  }
}

// A film doubles all but what doubles by itself.
static rewards::RewardList DoubledByFilm(const rewards::RewardList& prizes) {
  rewards::RewardList doubled;
  // Amounts are copied as they are, not multiplied: the list is the second helping, given on top
  // of the first. For 3 of something it holds 3 more.
  for (const rewards::RewardData& prize : prizes) {
    const rewards::ItemType type = prize.GetItemType();
    if (type != rewards::ItemType::DoubleRepayBuff && type != rewards::ItemType::DoubleBoostToken)
      doubled.push_back({prize.rewardId, prize.rewardNum});
  }
  return doubled;
}

static rewards::UICommonRewardData PageOf(rewards::RewardList prizes, int title, const char* way) {
  rewards::UICommonRewardData page{.RewardDataList = std::move(prizes), .ContentStrId = title};
  // Built from the page's list, because prizes has already been moved from.
  const rewards::RewardList more = DoubledByFilm(page.RewardDataList);
  // If nothing can be doubled, the page gets neither the film's source nor its callback.
  if (more.empty()) return page;
  page.RewardVideoFromStr = way;
  // Holds its own copy of the list, since it is called long after this function has returned.
  page.DoubleRewardSucceedCallBack = [more, way] {
    return rewards::RewardManager::Instance().SendReward(
        more, way, {.gainFrom = player::GainFrom::AD, .delay = true, .isDoubled = true});
  };
  return page;
}

static engine::Task<> ShowPrizes(rewards::RewardList prizes, int title, const char* way, bool isLast,
                                 engine::CancelToken shown) {
  // No prizes, no window and no wait; Collect can call this for both lists without looking.
  if (prizes.empty()) co_return;
  ui::BetweenLevels::OnShown();
  if (isLast) app::AudiosManager::Instance().PlayOneShot(kLastAudio);
  // Shared with the window's callback, which may still be called after this coroutine has been
  // cancelled and its locals are gone.
  const auto isSeen = std::make_shared<bool>(false);
  const auto see = [isSeen] { *isSeen = true; };
  // A single prize at the end of the ladder gets a window of its own, without the offer to double.
  // Two prizes there, or one earlier, go to the common page.
  if (isLast && prizes.size() == 1) {
    rewards::UICtrlSingleFinalReward::OpenUI({.RewardDataList = std::move(prizes), .TitleStrId = title}, see);
  } else {
    rewards::UICtrlCommonReward::OpenUI(PageOf(std::move(prizes), title, way), see);
  }
  const auto isOver = [isSeen] { return *isSeen; };
  co_await engine::Until(isOver, shown);
}

// The gain is held by reference across all the waits, so it must outlive the coroutine; it is a
// member of the mask.
engine::Task<> UICtrlHomepageBreakThroughBanner::Collect(BreakThroughGain& gain, engine::CancelToken shown) {
  BreakThroughActivityBase* event = Current();
  if (!event) co_return;
  constexpr float kBeforeStart = 0.15f;  // the icons have come to rest by then
  m_isCollecting = true;
  m_goesToPrizes = false;
  co_await engine::Seconds(kBeforeStart, shown);
  // A tap during the short pause before already skips the flight.
  if (gain.pieces > 0 && !m_goesToPrizes) co_await Fly(gain.pieces, shown);
  co_await MoveProgress(gain.from, gain.from + gain.pieces, shown);
  const BreakThroughKind& kind = event->Kind;
  const bool isLast = event->IsBreakThroughStageComplete();
  // The list leaves the gain before its window opens. If the mask ends while this window is up,
  // the gain still holds taskPrizes but no longer these, and that is what the event gets back.
  co_await ShowPrizes(std::exchange(gain.prizes, {}), kind.title, kind.way, isLast, shown);
  // Passing false keeps the final sound and the single window for the ladder itself, even if the
  // task's prizes come with its last stage.
  co_await ShowPrizes(std::exchange(gain.taskPrizes, {}), kind.title, kind.limitedWay, false, shown);
}

void UICtrlHomepageBreakThroughBanner::GoToPrizes() {
  // Set before the tween is cancelled, so that MoveProgress finds it when it carries on.
  m_goesToPrizes = true;
  uiview->ProgressBar->CancelTween();
}

void UICtrlHomepageBreakThroughBanner::EndCollect() {
  // Cleared first, as SetState returns at once while it is set.
  m_isCollecting = false;
  SetState();
}

void UICtrlBreakThroughCollectAnimMask::RegisterEvent() {
  AddUIClickEvent(uiview->Mask_obj, [this] { Skip(); });
}

void UICtrlBreakThroughCollectAnimMask::OnShow() {
  m_event = Current();
  if (m_event) m_gain = m_event->TakeGain();
  // Noted now, because Collect empties both lists as it shows them. Asked later, Skip could find
  // them empty and destroy the mask while a prize is still on view.
  m_hasPrizes = !m_gain.prizes.empty() || !m_gain.taskPrizes.empty();
  Run(Alive()).Start();
}

engine::Task<> UICtrlBreakThroughCollectAnimMask::Run(engine::CancelToken shown) {
  auto* strip = UICtrlHomepageBreakThroughBanner::AtHome();
  if (m_event && strip) {
    co_await strip->Collect(m_gain, shown);
  } else {
    co_await engine::NextFrame();  // whoever has opened it finds it there
  }
  Destroy();
}

void UICtrlBreakThroughCollectAnimMask::Skip() {
  // With pieces alone the show can simply stop, and the strip jumps to its final count. With
  // prizes just the bar is cut short, and their windows still come.
  if (!m_hasPrizes) return Destroy();
  if (auto* strip = UICtrlHomepageBreakThroughBanner::AtHome()) strip->GoToPrizes();
}

bool UICtrlBreakThroughCollectAnimMask::AndroidBackPressed() { return Skip(), true; }

void UICtrlBreakThroughCollectAnimMask::OnEnd() {
  if (auto* strip = UICtrlHomepageBreakThroughBanner::AtHome()) strip->EndCollect();
  // Goes to the event the gain was taken from, not to Current(), which may be another by now.
  // After a complete show the prize lists in it are empty.
  if (m_event) m_event->OnGainShown(std::exchange(m_gain, {}));
}

// ---------------------------------------------------------------- the page

static int SecondsOfTask() { return Current() ? Current()->LimitedTask().GetRemainingSeconds() : 0; }

void UIItemLimitedPrize::OnCreated() {
  UIItemBase::OnCreated();
  AddEvent(player::event::OnAppTimeUpdateSuccess, On<&UIItemLimitedPrize::ShowTime>(this));
}

void UIItemLimitedPrize::Set(const std::optional<LimitedRewardStageData>& stage) {
  // A stage of a task whose time is up is treated like none at all.
  const bool isThere = stage && SecondsOfTask() > 0;
  GetNode().SetActive(isThere);
  if (!isThere) return;
  LimitedPrize->Set(
      {.bundleId = stage->RewardId, .state = stage->Claimed ? PrizeBoxState::Open : PrizeBoxState::Shut});
  LimitedClock->GetNode().SetActive(!stage->Claimed);
  ShowTime();
}

void UIItemLimitedPrize::ShowTime() { LimitedClock->RefreshTime(SecondsOfTask()); }

void UIItemLimitedPrize::Tick() {
  // Nothing here shows it again; that takes another call of Set.
  if (SecondsOfTask() == 0) GetNode().SetActive(false);
}

void UICtrlCakeAndMissileReward::RegisterEvent() {
  AddUIClickEvent(uiview->PlayBtn,
                  [this] { LeaveFor([] { home::HomepageManager::Instance().ClickLevelBtn(); }); });
}

void UICtrlCakeAndMissileReward::OnShow() {
  BreakThroughActivityBase* event = Current();
  if (!event || !event->GetCurStageData()) return;
  // Both are set before the slider makes its cells, which ask BreakThroughLook for their look. The
  // look comes first, since it counts as soon as the page is known.
  s_lookOfPage = event->Kind.type == BreakThroughActivityType::MissileRace ? 1 : 0;
  s_page = this;
  const BreakThroughStageData& stage = *event->GetCurStageData();
  const int count = std::min(event->GetAccumulateCount() - stage.StartAccumulateCount, stage.Length());
  ShowClock(event->RemainTime());
  uiview->Title->SetString(GetStr(event->Kind.title));
  uiview->Says->SetString(GetStr(event->RemainTime() > 0 ? event->Kind.goalText : activities::kIsOverText));
  core::Utils::SetSprite(uiview->Target, event->Kind.sprite);
  uiview->StagePrize->Set(BoxOf(stage));
  uiview->Limited->Set(event->LimitedTask().NextStage());
  uiview->Progress->SetValueRange({0, float(std::max(1, stage.Length()))});
  uiview->Progress->SetValue(float(count), false);
  uiview->TopProgressTxt->SetString(engine::Format("{}/{}", count, stage.Length()));
  // The cells keep a pointer to this member, so it has to be filled before the slider starts and
  // must stay in place while they live.
  m_ladder = LadderOf(*event);
  const auto cell = [this](engine::Node* root) {
    return UICtrlCakeAndMissileRewardItem::OpenChildUI(root, &m_ladder);
  };
  // Added before InitWithIndex, so that the first cells are put in order too.
  uiview->Slider->onRefreshItem.Add(On<&UICtrlCakeAndMissileReward::OnPlaced>(this));
  uiview->Slider->InitWithIndex(int(m_ladder.size()), 0, cell);
}

// Each tier stands on the one below, and so before it.
void UICtrlCakeAndMissileReward::OnPlaced(int, ui::IInfiniteScrollViewItem* cell) {
  engine::Node& node = cell->Rect()->GetNode();
  const auto isLower = [&node](const engine::Node* other) {
    return other->LocalPosition().y < node.LocalPosition().y;
  };
  // The number of siblings lying lower becomes its index: with cells at -300, -200 and -100, the
  // one at -100 gets 2. The comparison is strict, so the cell doesn't count itself.
  node.SetSiblingIndex(int(std::ranges::count_if(node.Parent()->Children(), isLower)));
}

// It goes from the great prize down to where the player stands.
void UICtrlCakeAndMissileReward::OnOpenAnimationEnd() {
  constexpr float kTime = 1.3f;
  if (const auto lowest = LowestInSight())
    uiview->Slider->ScrollToIndex(*lowest, {}, kTime, ui::ScrollFocusPosition::Bottom);
}

void UICtrlCakeAndMissileReward::OnNewScreen() {
  // A jump and not a scroll: the player has already seen the way down.
  if (const auto lowest = LowestInSight())
    uiview->Slider->JumpToIndex(*lowest, ui::ScrollFocusPosition::Bottom);
}

// That of the whole cake that he is at; the rocket flies in the middle.
std::optional<int> UICtrlCakeAndMissileReward::LowestInSight() const {
  const auto now = std::ranges::find(m_ladder, true, &BreakThroughRow::isNow);
  if (now == m_ladder.end()) return {};
  constexpr int kBelowRocket = 2;
  const BreakThroughActivityBase* event = Current();
  const bool isRocket = event && event->Kind.type == BreakThroughActivityType::MissileRace;
  // Rows from the current stage to the lowest tier of its cake. Stage 8 is the third tier, so 2
  // rows: in a ladder of 20 it has index 12, and 14 is stage 6.
  const int below = isRocket ? kBelowRocket : (now->stage.ID - 1) % kTiers;
  // Near the foot of the ladder there are fewer rows below: for the rocket at stage 1 of 20, index
  // 19 plus 2 is held at 19.
  return std::min(int(now - m_ladder.begin()) + below, int(m_ladder.size()) - 1);
}

bool UICtrlCakeAndMissileRewardItem::StandsOnPlate(int index) const {
  // True for stages 1, 6, 11 and so on. A look may lack the Stand, and then no cell is made higher
  // for it.
  return uiview->Stand && size_t(index) < m_data->size() && (*m_data)[size_t(index)].stage.ID % kTiers == 1;
}

void UICtrlCakeAndMissileRewardItem::RefreshSize(int index) {
  constexpr float kPlate = 80;
  const engine::Vec2 size = Rect()->Size();
  // The height is remembered once, before a plate is added. Measured anew each time, a reused cell
  // would grow: 200, 280, 360.
  if (m_tier == 0) m_tier = size.y;
  Rect()->SetSize({size.x, m_tier + (StandsOnPlate(index) ? kPlate : 0)});
}

void UICtrlCakeAndMissileRewardItem::OnRefresh() {
  if (size_t(Index) >= m_data->size()) return;
  const auto& [stage, done, isNow, more] = (*m_data)[size_t(Index)];
  // The stage under way counts as built, though its topping is filled just as far as it has come.
  const bool isDone = done >= 1, isBuilt = isDone || isNow;
  RefreshSize(Index);
  uiview->Stand.SetActive(StandsOnPlate(Index));
  // Themes count from 1: stage 5 gets 5, and stage 6 begins again with 1.
  uiview->Tier->SetTheme((stage.ID - 1) % kTiers + 1);
  uiview->Planned.SetActive(!isBuilt);
  uiview->Built.SetActive(isBuilt);
  uiview->Topping->fillAmount = isBuilt ? done : 0;
  uiview->TopCount->SetString(std::to_string(stage.ID));
  // Exactly one of Done, Current and Locked is on: finished, under way, or neither.
  uiview->Done.SetActive(isDone);
  uiview->Current.SetActive(!isDone && isNow);
  uiview->Locked.SetActive(!isBuilt);
  uiview->Prize->Set(BoxOf(stage, isDone ? PrizeBoxState::Open : PrizeBoxState::Shut));
  uiview->Limited->Set(more);
  constexpr float kUsual = 0.72f, kCrowded = 0.45f;  // two prizes, and beside them that of a task
  // Set has just decided whether the task's prize is there, so this must come after it.
  const bool isCrowded = uiview->Limited->GetNode().IsActive() &&
                         rewards::RewardManager::Instance().GetRewardBundle(stage.RewardId).size() > 1;
  // Set in both cases, because the cell may have been crowded when it showed another stage.
  uiview->Prize->GetNode().SetLocalScale(isCrowded ? kCrowded : kUsual);
}

// ---------------------------------------------------------------- the task

void UICtrlBreakThroughLimitedRewardOpen::RegisterEvent() {
  AddUIClickEvent(uiview->PlayBtn,
                  [this] { LeaveFor([] { home::HomepageManager::Instance().ClickLevelBtn(); }); });
}

void UICtrlBreakThroughLimitedRewardOpen::OnShow() {
  BreakThroughActivityBase* event = Current();
  if (!event) return;
  event->LimitedTask().ReportOpen();
  ShowClock(TimeOnClock());
  core::Utils::SetSprite(uiview->Target, event->Kind.picture);
  const auto stages = event->LimitedTask().GetLimitedRewardStages();
  for (size_t i = 0; i < uiview->Prizes.size(); ++i) {
    // The window has a fixed number of boxes; those beyond the task's stages are hidden.
    uiview->Prizes[i]->GetNode().SetActive(i < stages.size());
    if (i < stages.size()) uiview->Prizes[i]->Set({.bundleId = stages[i].RewardId});
  }
}

double UICtrlBreakThroughLimitedRewardOpen::TimeOnClock() const {
  BreakThroughActivityBase* event = Current();
  return event ? event->LimitedTask().GetRemainingSeconds() : 0;
}

// The first of its prizes is what the strip shows next.
void UICtrlBreakThroughLimitedRewardOpen::OnEnd() {
  // Must come before TakeTaskPrize, which does nothing unless the strip already shows the task.
  // The SetState this sets off is what turns it on.
  core::EventDispatcher::Notify(event::OnCheckBreakThroughBannerState);
  auto* strip = UICtrlHomepageBreakThroughBanner::AtHome();
  if (strip && uiview) strip->TakeTaskPrize(uiview->Prizes[0]->GetNode().Position());
}

}  // namespace events
