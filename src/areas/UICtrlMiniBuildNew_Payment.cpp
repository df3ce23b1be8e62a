/*
 * Pays for a tapped marker and then plays out what was bought: diamonds, the marker's leaving, the
 * building, a star, the bar. PayTask settles the payment at once, and the coroutines after it show
 * it step by step. Several buildings may be shown at a time; they share m_playing, m_hands, m_gift
 * and m_isHurried. The one that ends with no marker left runs EndBatch, which opens a waiting gift
 * and brings either new markers or the celebration.
 */
#include <algorithm>

#include "analytics/Report.h"
#include "app/device/AudiosManager.h"
#include "app/device/VibrateManager.h"
#include "areas/AreaCelebration.h"
#include "areas/AreaEvents.h"
#include "areas/AreaScene.h"
#include "areas/MiniBuildLightFlyAnim.h"
#include "areas/UICtrlMiniBuildNew.h"
#include "core/names/CommonSourceAlias.h"
#include "home/HomepageManager.h"
#include "player/User.h"
#include "rewards/DelayRewardManager.h"
#include "rewards/flight/RewardMoveManager.h"
#include "rewards/ui/RewardWindows.h"
#include "ui/guides/CommonGuideHelper.h"

namespace areas {
using app::PlaySound;

namespace {

namespace Source = core::CommonSourceAlias;
using engine::CancelToken;
using engine::Task;
using Gift = MiniBuildManager::Gift;

constexpr int kMostDiamonds = 7;  // that fly
constexpr float kDiamondScale = 0.35f;
constexpr float kNearSpeed = 0.7f, kNearLook = 0.35f, kStepsBack = 0.4f, kHurries = 0.15f;
constexpr float kCountSwells = 0.35f, kCountTime = 0.3f;
constexpr float kBarSinks = 40, kRoomTime = 0.25f;
constexpr int kLightAudio = 158, kBarAudio = 162, kDiamondsAudio = 163;
constexpr int kHalfWayText = 20658;

}  // namespace

void UICtrlMiniBuildNew::OnBuildClicked(int buildId) {
  const auto task = Build().GetConfigByBuildId(buildId);
  // A marker stays in m_hands while its building is shown, so a second tap on it has to be turned
  // away here.
  if (!task || task->IsFinished() || !home::HomepageManager::Instance().IsHomePage()) return;
  // Counted before the payment, so that IsPresenting is already true for whoever asks while
  // PayTask runs. A refused payment takes it back.
  ++m_playing;
  const std::optional<Gift> gift = Build().PayTask(buildId);
  if (gift) {
    // Two payments may be on their way at once, and the greater gift is the one that waits. This
    // counts on None being the lowest in Gift's order.
    m_gift = std::max(m_gift, *gift);
    PresentBuilding(*task, Alive()).Start();
  } else {
    --m_playing;
    OfferLevels(task->BuildPrice, Alive()).Start();
  }
  // The guide goes on after the tap whether or not it paid.
  if (ui::CommonGuideHelper::IsType(ui::EnGuideType::enBuildTask))
    ui::CommonGuideHelper::TryCloseGuideAndGroupNext();
}

// False as well when there is no window.
bool UICtrlMiniBuildNew::IsPresenting() { return UICtrl() && UICtrl()->m_playing > 0; }

// From here on all is paid and stored; this only shows it.
Task<> UICtrlMiniBuildNew::PresentBuilding(MiniBuildTaskConfigData task, CancelToken shown) {
  const int buildId = task.Cfg->BuildId;
  SlideBottom(false);
  co_await FlyDiamonds(buildId, task.BuildPrice, shown);
  // Shared with the callback, which could otherwise write into the frame of a coroutine that has
  // ended.
  const auto hasLeft = std::make_shared<bool>(false);
  if (const auto& hand = m_hands[buildId]) {
    hand->HandClickedAnimationAction([hasLeft] { *hasLeft = true; });
    auto isGone = [hasLeft] { return *hasLeft; };
    co_await engine::Until(isGone);
  }
  AreaScene& scene = AreaScene::Instance();
  // Kept for the whole showing, so that the room made here is given back below even if another
  // payment raises m_playing meanwhile.
  const bool isNear = m_playing == 1;  // who builds two things at once wants to see both
  if (isNear) {
    MakeRoom(true);
    co_await scene.ComeNear(*task.Cfg);
  }
  co_await Watch(scene.PlaySpineBuildAnim(*task.Cfg, isNear ? kNearSpeed : 1), shown);
  scene.PlaySendBackAnima();
  co_await Watch(FlyLight(*task.Cfg, shown), shown);
  PlaySound(kBarAudio);
  app::VibrateManager::Instance().TriggerVibrate(app::VibrateScene::MiniBuildExpGetDownNew);
  // One more than the bar shows, not what is stored: other buildings may be paid and still
  // growing.
  ShowProgress(m_shownCount + 1, true);
  engine::TweenPunchScale(&uiview->ProgressText->GetNode(), {kCountSwells, kCountSwells, 0}, kCountTime, 1);
  if (isNear) {
    if (!m_isHurried) co_await engine::Seconds(kNearLook);
    co_await scene.StepBack(m_isHurried ? kHurries : kStepsBack);
    MakeRoom(false);
  }
  // Erased here and not at the tap, so that an empty map means the last building has been seen.
  // With two markers tapped, the first to end finds one left and m_playing at 1, and leaves the
  // rest to the second.
  m_hands.erase(buildId);
  m_news.push_back(buildId);
  --m_playing;
  if (m_playing == 0) {
    co_await TalkOfNews(shown);
    core::EventDispatcher::Notify(event::MiniBuildAllSeen);
  }
  // The markers and m_playing are read after the talk, as a tap may have paid for another building
  // during it.
  if (m_hands.empty()) {
    co_await EndBatch(shown);
  } else if (m_playing == 0) {
    // He may not have the diamonds for the markers that are left.
    if (const Gift gift = std::exchange(m_gift, Gift::None); gift != Gift::None)
      co_await OpenGift(gift, shown);
    SlideBottom(true);
  }
}

void UICtrlMiniBuildNew::MakeRoom(bool isNear) {
  // Cleared on coming near and again on going back, so a tap hurries one building and not the
  // next.
  m_isHurried = false;
  uiview->HurryBtn.SetActive(isNear);
  engine::TweenFade(&uiview->Content->GetNode(), isNear ? 0 : 1, kRoomTime);
  engine::TweenFade(&uiview->Head->GetNode(), isNear ? 0 : 1, kRoomTime);
  engine::TweenAnchored(&uiview->Bar->GetNode(), {0, isNear ? -kBarSinks : 0}, kRoomTime);
}

Task<> UICtrlMiniBuildNew::Watch(Task<> scene, CancelToken) {
  // Points into this coroutine's own frame, which lasts as long as the wait does.
  const Task<>* seen = &scene;
  auto isOver = [this, seen] { return m_isHurried || seen->IsDone(); };
  co_await engine::Until(isOver);
}

Task<> UICtrlMiniBuildNew::FlyDiamonds(int buildId, int price, CancelToken) {
  // A Ref, so that a diamond landing after the marker has gone finds it empty.
  const engine::Ref<UICtrlMiniBuildNewHand> hand = m_hands[buildId];
  if (!hand) co_return;
  const auto haveLanded = std::make_shared<bool>(false);
  PlaySound(kDiamondsAudio);
  // A price of 3 sends 3 diamonds, a price of 50 sends 7.
  rewards::RewardMoveManager::Instance().StartMove({.ItemId = rewards::BoostProductId::Diamond,
                                                    .OriPos = uiview->MiniBuild_Pos->Position(),
                                                    .TarPos = hand->CurrencyPosition(),
                                                    .ItemScale = kDiamondScale,
                                                    .MoveType = rewards::RewardMoveType::BezierBase,
                                                    .FlyItemCount = std::min(price, kMostDiamonds),
                                                    .SingleItemEndAction =
                                                        [hand](int) {
                                                          if (hand) hand->Collect();
                                                        },
                                                    .EndAction = [haveLanded] { *haveLanded = true; }});
  auto areThere = [haveLanded] { return *haveLanded; };
  co_await engine::Until(areThere);
}

Task<> UICtrlMiniBuildNew::FlyLight(MiniBuildData task, CancelToken) {
  PlaySound(kLightAudio);
  // Corners 2 and 3 are the right ones, and their mean is the tip of the filled part: (300, 40)
  // and (300, 20) give (300, 30). PresentBuilding lengthens the bar after the flight, so the star
  // aims at the old tip.
  const auto corners = uiview->Fill->WorldCorners();  // from the lower left, clockwise
  std::vector<engine::Vec3> starts;
  for (const engine::Vec3& start : task.EffectStartPoint)
    starts.push_back(AreaScene::Instance().ToWorld(start));
  co_await PlaySpineFinishEffect(std::move(starts), (corners[2] + corners[3]) / 2, task.EffectTime,
                                 uiview->Lights.Get());
}

// The last marker has gone: gifts, and then the next markers or the end of the area.
Task<> UICtrlMiniBuildNew::EndBatch(CancelToken shown) {
  Build().ResetUserBuildFinishTask();
  // Taken out, so that the same gift isn't opened again after the next batch.
  const Gift gift = std::exchange(m_gift, Gift::None);
  if (gift != Gift::None) co_await OpenGift(gift, shown);
  if (gift == Gift::End) {
    m_isAreaFinished = true;
    Answer([] { CelebrateArea().Start(); });
    co_return;
  }
  RefreshRewardBoxes();
  SlideBottom(true);
  co_await ShowHands(shown);
}

// It was given with the payment. The counters have made room for the building, so nothing flies there.
Task<> UICtrlMiniBuildNew::OpenGift(Gift gift, CancelToken) {
  const int area = player::User::Instance().MiniBuildCurAreasId;
  const bool isEnd = gift == Gift::End;
  const auto& chest = isEnd ? uiview->RewardBtn : uiview->HalfRewardBtn_btn;
  const auto isTaken = std::make_shared<bool>(false);
  if (isEnd) {
    core::EventDispatcher::Notify(event::MiniBuildAreasSendReward);
    analytics::Report("Build_Area_Complete",
                      {{"game_current_level", std::to_string(player::User::Instance().MaxLevel)}});
  }
  const auto& parked = rewards::DelayRewardManager::Instance();
  rewards::UICtrlCommonGiftBoxReward::OpenUI(
      {.RewardDataList =
           isEnd ? parked.WaitingFrom(Source::MiniBuildAreaFinish, Build().GetAreasEndReward(area))
                 : parked.WaitingFrom(Source::MiniBuildAreaHalf, Build().GetAreasHalfReward(area)),
       .ContentStrId = isEnd ? kAreaFinishedText : kHalfWayText,
       .BoxPos = chest->GetNode().Position(),
       .IsPlayRewardMoveEffect = false},
      [isTaken] { *isTaken = true; });
  // Hidden once BoxPos has been read from it.
  chest.SetActive(false);
  PlayIconMoveAni(false);  // "Collect" stands where the sheet did
  auto hasGone = [isTaken] { return *isTaken; };
  co_await engine::Until(hasGone);
  // After the end gift the celebration follows, so the top isn't brought back.
  if (!isEnd) PlayIconMoveAni(true);
}

}  // namespace areas
