#include "events/flydog/FlyDogWindows.h"

#include <algorithm>

#include "app/device/VibrateManager.h"
#include "engine/motion/Tween.h"
#include "player/User.h"
#include "ui/core/UIServices.h"

namespace events {

using engine::Ease;
using engine::Vec3;
using player::User;
using rewards::PrizeBoxState;

namespace {

enum Audio { Flies = 217, Falls = 218, Bursts = 219, NewBalloons = 220 };
constexpr float kFlyTime = 0.75f, kTimePerLevel = 0.25f, kLongest = 3, kBurstInterval = 0.3f;
const Vec3 kBesideBox{150, 60};  // of the dog on a landing, towards the middle

FlyDogActivityManager& Manager() { return FlyDogActivityManager::Instance(); }
void PlaySound(Audio audio) { ui::UIServices::Current().PlaySound(audio); }

}  // namespace

void UICtrlFlyDog::RegisterEvent() {
  EventPage::RegisterEvent();
  AddUIClickEvent(uiview->InfoBtn, [] { UICtrlFlyDogInstruction::OpenUI(); });
}

// As it was seen last; after a fall, from the highest place that it had reached.
void UICtrlFlyDog::OnShow() {
  const User& user = User::Instance();
  EventPage::OnShow();
  ShowLandings();
  ShowBalloons(user.FlyDogLastOpenUILives);
  const int from =
      user.FlyDogIsDownRank ? user.FlyDogHighestReachLevelFromLastOpen : user.FlyDogLastOpenUILevel;
  uiview->Dog->SetLocalPosition(PlaceOf(from));
}

void UICtrlFlyDog::OnOpenAnimationEnd() {
  const User& user = User::Instance();
  const bool hasFallen = user.FlyDogIsDownRank;
  const int from = hasFallen ? user.FlyDogHighestReachLevelFromLastOpen : user.FlyDogLastOpenUILevel;
  Replay(from, user.FlyDogLastOpenUILives, hasFallen, Alive()).Start();
  EventPage::OnOpenAnimationEnd();
}

engine::Task<> UICtrlFlyDog::Replay(int from, int lives, bool hasFallen, engine::CancelToken shown) {
  const int now = User::Instance().FlyDogCurPassLevel, livesNow = User::Instance().FlyDogCurRankLives;
  if (hasFallen) {
    co_await Burst(lives, 0, shown);
    PlaySound(Falls);
    co_await FlyTo(Manager().GetTargetRankCfgByLevel(now).Start(), shown);
    PlaySound(NewBalloons);
    ShowBalloons(FlyDogActivityManager::MAXLIVESCOUNT);
    lives = FlyDogActivityManager::MAXLIVESCOUNT;
  } else if (now > from) {
    PlaySound(Flies);
  }
  co_await FlyTo(now, shown);
  if (livesNow < lives) co_await Burst(lives, livesNow, shown);
  ShowBalloons(livesNow);
}

engine::Task<> UICtrlFlyDog::FlyTo(int level, engine::CancelToken) {
  const Vec3 end = PlaceOf(level), way = end - uiview->Dog->LocalPosition();
  const float distance = std::sqrt(way.x * way.x + way.y * way.y);
  if (distance < 1) co_return;
  const float seconds = std::min(kLongest, kFlyTime + kTimePerLevel * distance / 100);
  co_await engine::TweenMove(uiview->Dog.Get(), end, seconds).SetEase(Ease::InOutSine);
}

engine::Task<> UICtrlFlyDog::Burst(int from, int to, engine::CancelToken) {
  for (int left = from - 1; left >= to; --left) {
    PlaySound(Bursts);
    uiview->Figure->SetAnimation(0, "click", false);  // it shuts its eyes
    uiview->Figure->AddAnimation(0, "animation", true);
    app::VibrateManager::Instance().TriggerVibrate(app::VibrateScene::FlyDogBallBreak);
    ShowBalloons(left);
    engine::TweenPunchMove(uiview->Dog.Get(), {0, -24, 0}, kBurstInterval, 6);
    co_await engine::Seconds(kBurstInterval);
  }
}

// Between two landings it hangs over the straight line that joins them.
Vec3 UICtrlFlyDog::PlaceOf(int level) const {
  const auto placeOfRank = [this](int rank) {
    const int last = std::min(rank, int(uiview->Landings.size()));
    if (last < 1) return uiview->Meadow->LocalPosition();
    const Vec3 box = uiview->Landings[size_t(last - 1)]->GetNode().LocalPosition();
    return box + Vec3{box.x > 0 ? -kBesideBox.x : kBesideBox.x, kBesideBox.y, 0};
  };
  const FlyDogRankData& rank = Manager().GetTargetRankCfgByLevel(level);
  const Vec3 below = placeOfRank(rank.rank - 1), above = placeOfRank(rank.rank);
  return below + (above - below) * (float(level - rank.Start()) / float(std::max(1, rank.levelCount)));
}

void UICtrlFlyDog::ShowBalloons(int count) const {
  for (size_t i = 0; i < uiview->Balloons.size(); ++i) uiview->Balloons[i]->SetActive(int(i) < count);
}

void UICtrlFlyDog::ShowLandings() {
  static constexpr const char* kLooks[] = {"gift_green", "gift_blue", "gift_purple", "silver", "gold"};
  const FlyDogLadder& ladder = Manager().CurRankDataList();
  for (size_t i = 0; i < uiview->Landings.size(); ++i) {
    const bool isThere = i < ladder.size();
    uiview->Landings[i]->GetNode().SetActive(isThere);
    if (!isThere) continue;
    const int rank = ladder[i].rank;
    const PrizeBoxState state = Manager().IsClaimed(rank)                     ? PrizeBoxState::Open
                                : rank <= User::Instance().FlyDogCurLevelRank ? PrizeBoxState::Ready
                                                                              : PrizeBoxState::Shut;
    uiview->Landings[i]->Set({.bundleId = ladder[i].rewardId,
                              .look = kLooks[i % std::size(kLooks)],
                              .state = state,
                              .onTaken = [this, rank] { Claim(rank); }});
  }
}

void UICtrlFlyDog::Claim(int rank) {
  rewards::RewardList given = Manager().ClaimRank(rank);
  if (!given.empty()) uiview->Landings[size_t(rank - 1)]->OpenWith(std::move(given), Alive()).Start();
}

void UICtrlIconFlyDog::Refresh() {
  const EventProgress progress = Manager().Progress();
  uiview->IconSliceProgressBar->ShowPercentDirectly(progress.cur, std::max(1, progress.total));
}

}  // namespace events
