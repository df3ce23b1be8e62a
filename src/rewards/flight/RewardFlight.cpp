/*
 * Carries one reward to its target as one or more pooled pictures, and hands the reward over when
 * the last has landed. The constructor settles how they move and how many there are, Start
 * launches each through StartItem, and the chosen way of moving builds a tween whose kill calls
 * OnItemLanded. That counts the picture, refreshes the counters, and calls End after the last one.
 * The flight must be held by a shared_ptr before Start, as it shares itself with its tweens.
 */
#include "rewards/flight/RewardFlight.h"

#include <algorithm>

#include "app/device/AudiosManager.h"
#include "assets/AssetManager.h"
#include "assets/ResourcePool.h"
#include "engine/motion/Animation.h"
#include "engine/motion/Sequence.h"
#include "player/User.h"
#include "rewards/BackpackManager.h"
#include "rewards/DelayRewardManager.h"
#include "rewards/ui/GUIItemNum.h"
#include "rewards/ui/RewardTarget.h"

namespace rewards {

using app::PlaySound;
using engine::Ease;
using engine::Node;
using engine::Vec3;

namespace {

constexpr int kSpinning = 10;  // coins or diamonds, however many they stand for
constexpr float kFlyTime = 0.3f, kWindUp = 100, kShowTime = 0.3f, kBurstTime = 0.8f;
constexpr float kAppearInterval = 0.04f, kLeaveInterval = 0.08f, kSpinTime = 0.63f;
constexpr float kReleaseTimes[] = {0, 0.083f, 0.167f, 0.283f, 0.417f, 0.583f};  // of several pictures
constexpr float kReleaseInterval = 0.2f;                                        // of those after them
constexpr int kShowAudio = 659, kCoinAppearAudio = 413, kCoinCollectAudio = 414;
constexpr int kDiamondAppearAudio = 22, kDiamondCollectAudio = 212;

// Where each of them springs up, from where they all start; and how much wider.
constexpr float kSpread = 1.6f;
constexpr float kCoinPlaces[kSpinning][2] = {{-70, 31}, {19, -34}, {20, 31}, {-4, -52}, {74, -21},
                                             {-23, -6}, {55, 30},  {25, 15}, {3, -13},  {125, -34}};
constexpr float kDiamondPlaces[kSpinning][2] = {{-53, -80}, {-94, -20}, {-42, -11}, {-33, 11}, {41, 10},
                                                {-94, 26},  {-10, 61},  {-89, 47},  {23, -33}, {90, -15}};

bool Spins(ItemType type) { return type == ItemType::Coin || type == ItemType::Diamond; }

float ReleaseTime(int index) {
  const int known = int(std::size(kReleaseTimes));
  return index < known ? kReleaseTimes[index]
                       : kReleaseTimes[known - 1] + kReleaseInterval * float(index - known + 1);
}

}  // namespace

// Leaves no None behind in MoveType, which isn't changed later, so StartItem and OnItemLanded
// agree on the pooled template. m_type is read from m_data, which therefore has to be declared
// before it.
RewardFlight::RewardFlight(OneRewardMoveData data)
    : m_data(std::move(data)), m_type(RewardData{m_data.ItemId}.GetItemType()) {
  if (m_data.MoveType == RewardMoveType::None) {
    m_data.MoveType = Spins(m_type)              ? RewardMoveType::Rotate
                      : m_type == ItemType::Buff ? RewardMoveType::CustomBezier
                                                 : RewardMoveType::Normal;
  }
  // From here on the count is at least 1, which the division in LandedOf needs.
  if (m_data.FlyItemCount < 1) m_data.FlyItemCount = Spins(m_type) ? kSpinning : 1;
  const RewardTarget* target = RewardTarget::Find(m_type);
  // Read once: a target that moves during the flight isn't followed. Without TarPos or a
  // RewardTarget it is a default Vec3.
  m_target = m_data.TarPos.value_or(target ? target->GetNode().Position() : Vec3());
  m_hasLanded.resize(size_t(m_data.FlyItemCount));
  m_items.resize(m_hasLanded.size());
}

void RewardFlight::Start() {
  const auto self = shared_from_this();  // what can't fly lands at once, and may be the last
  if (m_type == ItemType::none) return End();
  core::EventDispatcher::Notify(event::OnRewardItemStartMove, m_type);
  for (int i = 0; i < m_data.FlyItemCount; ++i) StartItem(i);
}

void RewardFlight::ShowItem(Node& place, bool hasNumber) {
  GUIItemNum* widget = GUIItemNum::Create(&place, {m_data.ItemId, m_data.ItemNum});
  if (!widget) return;
  widget->SetNumVisible(hasNumber);
  if (m_data.IconSprite.empty() || !widget->Icon_img) return;
  widget->Icon_img->sprite = assets::AssetManager::LoadSprite(m_data.IconSprite, true);
}

void RewardFlight::StartItem(int index) {
  const bool isSpinning = m_data.MoveType == RewardMoveType::Rotate;
  Node* canvas = RewardMoveManager::MoveCanvas();
  auto& pool = assets::ResourceUIPool::Instance();
  Node* item =
      canvas ? pool.Pop(isSpinning ? "RewardMoveRotateItem" : "RewardMoveNormalItem", canvas) : nullptr;
  // A picture that can't be made still counts, or m_landed would stay short of FlyItemCount and
  // the reward would not be handed over.
  if (!item) return OnItemLanded(index);
  m_items[size_t(index)] = item;
  item->SetPosition(m_data.OriPos);
  item->SetLocalScale(m_data.ItemScale);
  item->SetActive(true);
  if (Node* icon = item->Find("SelfIcon")) {
    // Spinning coins and diamonds show the Coin or Diamond node of the template, so the icon is
    // hidden; anything else that spins needs its icon.
    const bool hasLookOfItsOwn = isSpinning && Spins(m_type);
    icon->SetActive(!hasLookOfItsOwn);
    const bool hasNumber = m_data.MoveType == RewardMoveType::Normal;
    if (!hasLookOfItsOwn) ShowItem(*icon, hasNumber);
  }
  if (isSpinning) return StartRotate(*item, index);
  if (m_data.MoveType != RewardMoveType::Normal) return StartCurve(*item, index);
  m_type == ItemType::UnlimitedLives ? StartLives(*item, index) : StartNormal(*item, index);
}

// ---------------------------------------------------------------- the ways they move

// In the units of the interface, a hundred of which are one of the world.
static Vec3 LocalTarget(const Node& item, Vec3 world) { return item.Parent()->ToLocal(world); }

static engine::Sequence PopIn(Node& item, float scale, float delay) {
  item.SetLocalScale(0);
  return engine::MakeSequence().AppendInterval(delay).Append(
      engine::TweenScale(&item, scale, kShowTime).SetEase(Ease::OutBack));
}

void RewardFlight::StartNormal(Node& item, int index) {
  const Vec3 start = item.LocalPosition(), target = LocalTarget(item, m_target);
  // From (0, 0) to (300, 400) the direction is (0.6, 0.8), so it first draws back to (-60, -80).
  const Vec3 back = start - (target - start).Normalized() * kWindUp;
  const float delay = m_data.Delay + ReleaseTime(index);
  if (m_data.IsShowAnimation) PlaySound(kShowAudio);
  const auto moves = m_data.IsShowAnimation ? PopIn(item, m_data.ItemScale, delay)
                                            : engine::MakeSequence().AppendInterval(delay);
  moves.Append(engine::TweenMove(&item, back, kFlyTime).SetEase(Ease::OutSine))
      .Append(engine::TweenMove(&item, target, kFlyTime).SetEase(Ease::InQuint));
  FlyLast(item, index, moves);
}

// They swell, and settle in the heart.
void RewardFlight::StartLives(Node& item, int index) {
  const float swollen = m_data.ItemScale * 1.2f, settled = 0.75f;
  const Vec3 target = LocalTarget(item, m_target);
  // The settling waits 0.32 s and takes 0.18 s, so it ends together with the move of 0.5 s.
  // ReleaseTime isn't used here: several pictures would move as one.
  const auto moves = engine::MakeSequence()
                         .AppendInterval(m_data.Delay)
                         .Append(engine::TweenScale(&item, swollen, kFlyTime))
                         .Append(engine::TweenMove(&item, target, 0.5f).SetEase(Ease::InQuint))
                         .Join(engine::TweenScale(&item, settled, 0.18f).SetDelay(0.32f));
  FlyLast(item, index, moves);
}

void RewardFlight::StartCurve(Node& item, int index) {
  const Vec3 start = item.LocalPosition(), target = LocalTarget(item, m_target);
  // From (0, 0) to (1000, 0) ahead is (1, 0) and aside (0, -100), which puts the handles at (200,
  // -100) and (800, -100): a bow to the right of the way it flies.
  const Vec3 ahead = (target - start).Normalized(), aside = Vec3(ahead.y, -ahead.x) * 100;
  Vec3 first = start + ahead * 200 + aside, last = target - ahead * 200 + aside;
  float time = kFlyTime;
  // Two equal handles, as by default, count as none given, and the curve above with kFlyTime
  // stays.
  if (m_data.MoveType == RewardMoveType::CustomBezier && m_data.OriHandler != m_data.TarHandler) {
    first = LocalTarget(item, m_data.OriHandler), last = LocalTarget(item, m_data.TarHandler);
    time = m_data.CustomBezierTime;
  }
  FlyLast(item, index,
          engine::TweenPath(&item, {target, first, last}, time, engine::PathKind::Bezier)
              .SetEase(Ease::Linear)
              .SetDelay(m_data.Delay + ReleaseTime(index)));
}

// No two of them turn alike.
static void TurnOnFrom(Node& item, float seconds) {
  auto* spin = item.GetInChildren<engine::Animation>();
  if (auto* state = spin ? spin->State(spin->clip) : nullptr) state->time = seconds;
}

// They spring up one by one and leave one by one.
void RewardFlight::StartRotate(Node& item, int index) {
  const bool isCoin = m_type == ItemType::Coin, isDiamond = m_type == ItemType::Diamond;
  if (Node* coin = item.Find("Coin")) coin->SetActive(isCoin);
  if (Node* diamond = item.Find("Diamond")) diamond->SetActive(isDiamond);
  TurnOnFrom(item, float(index) * 0.37f);
  // Pictures beyond the tenth share the tenth place.
  const int known = std::min(index, kSpinning - 1);
  const auto& place = isDiamond ? kDiamondPlaces[known] : kCoinPlaces[known];
  const Vec3 start = item.LocalPosition(), apart = start + Vec3(place[0], place[1]) * kSpread;
  const Vec3 target = LocalTarget(item, m_target);
  const float appears = m_data.Delay + kAppearInterval * float(index);
  // The first leaves only when the last has sprung up. Of ten without delay, the last appears at
  // 0.36 s and is full at 0.51 s; the first leaves at 0.4 + 0.15 = 0.55 s, the last at 1.27 s.
  const float leaves = m_data.Delay + kAppearInterval * float(m_data.FlyItemCount) + kShowTime / 2 +
                       kLeaveInterval * float(index);
  item.SetLocalScale(0);
  if (index == 0 && Spins(m_type)) {
    const int audio = isCoin ? kCoinAppearAudio : kDiamondAppearAudio;
    engine::TweenDelay(appears, [audio] { PlaySound(audio); });
  }
  const auto moves = engine::MakeSequence();
  moves.Insert(appears, engine::TweenScale(&item, m_data.ItemScale, kShowTime / 2).SetEase(Ease::OutBack))
      .Insert(appears, engine::TweenMove(&item, apart, kShowTime / 2).SetEase(Ease::OutCubic))
      .Insert(leaves, engine::TweenMove(&item, target, kSpinTime).SetEase(Ease::InOutSine));
  FlyLast(item, index, moves);
}

// However the last move ends, by a scene that goes as well, the picture has landed.
void RewardFlight::FlyLast(Node&, int index, engine::Tween lastMove) {
  // The callback holds the flight, so it lives as long as a tween may still report to it.
  lastMove.OnKill([self = shared_from_this(), index] { self->OnItemLanded(index); });
}

// ---------------------------------------------------------------- landing

int RewardFlight::LandedOf(ItemType type) const {
  if (type != m_type) return 0;
  const int missing = DelayRewardManager::Instance().CountOf(m_data.parked);
  // With 250 missing and 3 of 10 pictures landed this is 75. It rounds down, and reaches the full
  // amount with the last picture; 64 bits keep the product from overflowing.
  return int(int64_t(missing) * m_landed / m_data.FlyItemCount);
}

static void Burst(const Node& item) {
  auto& pool = assets::ResourceUIPool::Instance();
  Node* burst = pool.Pop("RewardLandEffect", item.Parent());
  if (!burst) return;
  burst->SetLocalPosition(item.LocalPosition());
  burst->SetActive(true);
  pool.Push("RewardLandEffect", burst, kBurstTime);
}

// Can be reached twice for one picture, from Stop and then from the killed tween; the second call
// returns at once. The picture is counted before the counters are told, so their number includes
// it.
void RewardFlight::OnItemLanded(int index) {
  if (m_hasEnded || m_hasLanded[size_t(index)]) return;
  m_hasLanded[size_t(index)] = true;
  ++m_landed;
  if (Node* item = m_items[size_t(index)].Get()) {
    Burst(*item);
    // The widget goes back first, so that the pooled carrier doesn't keep an old reward's icon.
    if (auto* widget = item->GetInChildren<GUIItemNum>(true)) widget->Recycle();
    const bool isSpinning = m_data.MoveType == RewardMoveType::Rotate;
    assets::ResourceUIPool::Instance().Push(isSpinning ? "RewardMoveRotateItem" : "RewardMoveNormalItem",
                                            item);
  }
  const player::User& user = player::User::Instance();
  // Sums the flights of this type, so two at once raise one counter together instead of setting it
  // back.
  const int landed = RewardMoveManager::Instance().LandedOf(m_type);
  if (m_type == ItemType::Coin) {
    PlaySound(kCoinCollectAudio);
    core::EventDispatcher::Notify(event::OnRefreshCoinCount, user.Gems + landed);
  } else if (m_type == ItemType::Diamond) {
    if (m_landed == 1) PlaySound(kDiamondCollectAudio);
    core::EventDispatcher::Notify(event::OnRefreshMiniBuildCount, user.MiniBuildCurrencyCount + landed);
  }
  core::EventDispatcher::Notify(event::OnOneRewardArriveHaveTrail, m_type);
  if (m_data.SingleItemEndAction) m_data.SingleItemEndAction(index);
  if (m_landed == m_data.FlyItemCount) End();
}

// The reward is landed before EndAction is called, and the manager hears of the end last, so
// IsMoving is still true during EndAction. self is needed because OnFlightEnd drops the manager's
// pointer to this flight.
void RewardFlight::End() {
  if (std::exchange(m_hasEnded, true)) return;
  const auto self = shared_from_this();
  DelayRewardManager::Instance().Land(m_data.parked);
  if (m_type == ItemType::UnlimitedLives) DelayRewardManager::Instance().CheckSettleUnLimitedLives();
  if (m_data.EndAction) m_data.EndAction();
  RewardMoveManager::Instance().OnFlightEnd(this);
}

// Landing gives a picture to the pool without stopping its tweens, so they are killed right after,
// or they would go on moving a pooled node. Their OnKill finds the picture landed already.
void RewardFlight::Stop() {
  const auto self = shared_from_this();
  for (size_t i = 0; i < m_hasLanded.size(); ++i) {
    const engine::Ref<Node> item = m_items[i];
    OnItemLanded(int(i));
    if (item) engine::KillTweens(item.Get());
  }
}

}  // namespace rewards
