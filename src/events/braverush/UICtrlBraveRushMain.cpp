/*
 * Shows who stands on which ring, and plays the entry of a match and the end of a round. The scene
 * decides what may happen: OnShow begins with Opening or, for a new match, Entry, and both lead to
 * InProgress, where Refresh seats the racers by rank. A decided round leads to Settle, in which
 * Strike sweeps the ring, and then back to InProgress for a survivor with rounds to go, or else to
 * Result. Avatars, seats and heads share one index: 0 is the player, and a robot has its own index
 * plus one.
 */
#include "events/braverush/UICtrlBraveRushMain.h"

#include <cmath>

#include "app/device/AudiosManager.h"
#include "config/GameTable.h"
#include "core/utils/Objects.h"
#include "engine/motion/Tween.h"
#include "events/braverush/BraveRushWindows.h"
#include "home/profile/BareHead.h"
#include "rewards/ui/RewardTips.h"

namespace events {

using app::PlaySound;
using engine::Ease;
using engine::RectTransform;
using engine::Seconds;
using Manager = BraveRushManager;

namespace {

enum Audio { Appear = 300, Hit = 895, Sink = 896, Water = 897, Win = 898 };
enum Text {
  Fell = 916707,
  Safe = 916708,
  Won = 916709,
  InDanger = 916711,
  SafeSoFar = 916712,
  NobodyScored = 916714
};

std::string GetText(Text text) { return config::GameTable::GetStr(text); }

void ShowPrize(int bundle, const ui::Part<ui::GUIButton>& button) {
  rewards::ShowBundleTips(bundle, button->GetNode(), ui::EArrowDirection::Down);
}

}  // namespace

void UIBraveRushRing::Play(const char* animation, bool isLooping) const {
  // Standings are shown again and again with the same animation, which would start from its
  // beginning each time if it were set anew.
  const engine::Track now = spineGraphic->Current();
  if (!now || now->Name() != animation) spineGraphic->SetAnimation(0, animation, isLooping);
}

void UICtrlBraveRushMain::RegisterEvent() {
  RacePage::RegisterEvent();
  AddUIClickEvent(uiview->InfoButton, [] { UICtrlBraveRushInstruction::OpenUI(); });
  AddUIClickEvent(uiview->BoxRewardBtn,
                  [this] { ShowPrize(Manager::GRAND_REWARD_ID, uiview->BoxRewardBtn); });
  AddUIClickEvent(uiview->BoostRewardBtn,
                  [this] { ShowPrize(Manager::SMALL_REWARD_ID, uiview->BoostRewardBtn); });
}

void UICtrlBraveRushMain::OnShow() {
  // Emptied seats have ring 0, so TakeSeat puts everyone in place without a jump. The heads are
  // only resized, so those made at an earlier showing stay.
  m_seats.assign(uiview->Avatars.size(), {});
  m_heads.resize(uiview->Avatars.size());
  m_scene = Scene::Opening;
  uiview->ResultBoard.SetActive(false);
  uiview->fistGraphic.SetActive(false);
  LookFrom(float(Race().Progress().stage));
  RacePage::OnShow();
  // The flag is cleared as it is read, so the entry plays once for a match and a page opened again
  // goes straight to the standings.
  if (!std::exchange(Manager::Instance().PendingMatchEntryFromStart, false)) return;
  m_scene = Scene::Entry;
  LookFrom(Manager::MAX_ROUND);
  uiview->PlayBtn.SetActive(false);
  uiview->HintText.SetActive(false);
  for (size_t i = 0; i < m_seats.size(); ++i) Avatar(i).SetLocalScale(0);
}

void UICtrlBraveRushMain::OnOpenAnimationEnd() {
  RacePage::OnOpenAnimationEnd();
  if (m_scene == Scene::Entry) return PlayMatchEntryFromStart(Alive()).Start();
  m_scene = Scene::InProgress;
  Refresh(Race().Progress());
}

// A result is seen before it is left.
void UICtrlBraveRushMain::OnClickClose() {
  if (m_scene != Scene::Settle) RacePage::OnClickClose();
}

// ---------------------------------------------------------------- who stands where

void UICtrlBraveRushMain::Refresh(const RaceProgress& progress) {
  RacePage::Refresh(progress);
  const bool isRunning = progress.step == RaceStep::Running;
  // In the other scenes the entry or the strike moves the avatars itself, and seating them here
  // would pull them out of it.
  const bool isStanding = m_scene == Scene::Opening || m_scene == Scene::InProgress;
  uiview->PlayBtn.SetActive((isRunning && isStanding) || m_scene == Scene::Result);
  uiview->HintText.SetActive(isRunning && isStanding);
  if (!isStanding || progress.step == RaceStep::Waiting) return;
  ShowStandings(progress);
  const bool isSeen = IsActive() && m_scene == Scene::InProgress;  // a page that was closed hears of it, too
  // The seats must be up to date first, because Strike picks its victims by them. While the page
  // still opens, nothing is played; OnOpenAnimationEnd refreshes once more in the right scene.
  if (!isRunning && isSeen) PlayRoundSettleResult(progress.stage, Alive()).Start();
}

void UICtrlBraveRushMain::ShowStandings(const RaceProgress& progress) {
  const Manager& rush = Manager::Instance();
  const bool isDecided = progress.step == RaceStep::Decided;
  const bool isInDanger = isDecided ? !rush.HasSurvived() : rush.IsPlayerInDangerZone();
  const int round = progress.stage;
  for (int ring = round; ring <= int(uiview->Rings.size()); ++ring)
    Ring(ring).Play(ring == round && isInDanger ? "ring3_idle1" : "ring2_idle1", true);
  const auto rankings = isDecided ? rush.RankingsOfResult() : rush.GetSortedRankings();
  // Eight leave four, four leave two and two leave one; a single one stays as well.
  const size_t staying = std::max<size_t>(1, rankings.size() / 2);
  for (const auto& avatar : uiview->Avatars) avatar->Root()->SetActive(false);
  for (size_t i = 0; i < rankings.size(); ++i) {
    ShowAvatar(rankings[i]);
    ShowMedal(*uiview->Avatars[size_t(rankings[i].robotIndex + 1)], rankings[i].score > 0 ? i + 1 : 0);
  }
  // Whoever falls back leaves his seat before another jumps there.
  for (const int ring : {round, round + 1}) {
    for (size_t i = 0; i < rankings.size(); ++i) {
      // While the round runs, a place in the better half needs a point, too: if three of eight
      // have scored, three stand on the next ring and five on this one. Once it is decided, the
      // place alone counts.
      const bool isSafe = i < staying && (isDecided || rankings[i].score > 0);
      if (ring == (isSafe ? round + 1 : round)) TakeSeat(size_t(rankings[i].robotIndex + 1), ring);
    }
  }
  const bool isOnNextRing = m_seats[0].ring > round;
  uiview->HintText->SetString(GetText(isInDanger ? InDanger : isOnNextRing ? SafeSoFar : NobodyScored));
}

// The first three wear one, as soon as they have a point.
void UICtrlBraveRushMain::ShowMedal(const UIItemBraveRush& avatar, size_t place) {
  const bool hasOne = place >= 1 && place <= 3;
  avatar.Medal.SetActive(hasOne);
  if (hasOne) core::Utils::SetSprite(avatar.Medal, "ui_rush_place_" + std::to_string(place));
}

void UICtrlBraveRushMain::ShowAvatar(const Manager::RankEntry& entry) {
  const size_t number = size_t(entry.robotIndex + 1);
  const UIItemBraveRush& avatar = *uiview->Avatars[number];
  const auto who = entry.isPlayer ? LooksOfPlayer() : Manager::Instance().LooksOf(int(number));
  avatar.Root()->SetActive(true);
  avatar.SelfBoard.SetActive(entry.isPlayer);
  avatar.ScoreText->SetString(std::to_string(entry.score));
  // Name and head are made once; later refreshes change only the score and what is shown or
  // hidden.
  if (m_heads[number]) return;
  ShowRacer({who, entry.score, entry.isPlayer}, *avatar.HeadRoot, *avatar.NameRoot, m_heads[number]);
  if (m_heads[number]) ShowFace(avatar, *m_heads[number]);
}

void UICtrlBraveRushMain::ShowFace(const UIItemBraveRush& avatar, home::UIItemCommonHead& head) {
  // The handler is called again whenever the picture changes, perhaps when the avatar is gone, so
  // it checks both nodes. Face and card take turns: the card shows only if there is no bare head
  // for the picture.
  head.OnHeadChange = [face = engine::Ref(avatar.Face.Get()),
                       card = engine::Ref(avatar.HeadRoot.Get())](const engine::Sprite& picture) {
    if (!face || !card) return;
    const auto bare = home::BareHead(picture.Name());
    if (bare) face->sprite = bare;
    face->GetNode().SetActive(bool(bare));
    card->SetActive(!bare);
  };
  if (const auto& picture = *head.Head_img->sprite) head.OnHeadChange(*picture);
}

// It keeps its seat as long as it stays on its ring, and jumps to a free one of another, in front if it can.
void UICtrlBraveRushMain::TakeSeat(size_t avatar, int ring) {
  constexpr float kJump = 0.5f;
  Seat& seat = m_seats[avatar];
  if (seat.ring == ring) return;
  const bool isFirst = seat.ring == 0;
  // The new seat is already in the list and counts itself, so more than one means that somebody
  // else has it. With 0 and 1 taken, this ends at 2.
  for (seat = {ring, 0}; std::ranges::count(m_seats, seat) > 1;) ++seat.number;
  const auto& seats = Ring(ring).StartLstPos;
  // Numbers run from the last node to the first: of four nodes, seat 0 gets the fourth and seat 3
  // the first. Higher numbers share the first one.
  engine::Node& place = *seats[seats.size() - 1 - std::min(size_t(seat.number), seats.size() - 1)];
  Fly(avatar, place, isFirst ? 0 : kJump, "ui_rush_jump");
}

void UICtrlBraveRushMain::Fly(size_t avatar, engine::Node& to, float seconds, const char* clip) {
  engine::Node& node = Avatar(avatar);
  // As a child of its goal, the avatar only has to move to the origin, wherever the ring is at
  // that moment.
  node.SetParent(&to);
  if (seconds <= 0) {
    RectTransform::Ensure(node).SetAnchoredPosition({});
    return node.SetLocalScale(1);
  }
  uiview->Avatars[avatar]->Body->Play(clip);
  engine::TweenAnchored(&node, {}, seconds).SetEase(Ease::Linear);
  engine::TweenScale(&node, 1, seconds);
}

// ---------------------------------------------------------------- from where one looks

void UICtrlBraveRushMain::LookFrom(float front) {
  m_front = front;
  struct Place {
    float y, scale;
  };
  // Of a ring behind the viewer, the one in front of him, and those beyond it.
  constexpr Place kPlaces[] = {{-1300, 1.6f}, {-320, 1}, {74, 0.82f}, {302, 0.42f}, {432, 0.3f}};
  for (int number = 1; number <= int(uiview->Rings.size()); ++number) {
    engine::Node& ring = *Ring(number).Root();
    // The ring in front has 1, the one just passed 0 and is hidden. Halfway from ring 1 to ring 2,
    // front is 1.5 and ring 1 has 0.5: midway between the first two places, at -810 and with a
    // scale of 1.3.
    const float at = float(number) - front + 1;
    ring.SetActive(at > 0);
    if (at <= 0) continue;
    const size_t next = std::min(size_t(at) + 1, std::size(kPlaces) - 1);
    const Place &from = kPlaces[next - 1], &to = kPlaces[next];
    const float part = at - float(next - 1);
    RectTransform::Ensure(ring).SetAnchoredPosition({0, std::lerp(from.y, to.y, part)});
    ring.SetLocalScale(std::lerp(from.scale, to.scale, part));
  }
}

engine::Tween UICtrlBraveRushMain::MoveTo(int front, float seconds) {
  return engine::TweenFloat(m_front, float(front), seconds, [this](float at) { LookFrom(at); })
      .SetEase(Ease::InOutQuad)
      .SetTarget(&uiview->GetNode());
}

// From the red gift back to the first ring, onto which they pop one by one, the player first.
engine::Task<> UICtrlBraveRushMain::PlayMatchEntryFromStart(engine::CancelToken) {
  constexpr float kPause = 0.5f, kWay = 1.5f, kOwn = 0.42f, kOwnLead = 0.22f, kOther = 0.18f;
  constexpr float kFirstInterval = 0.08f, kShortestInterval = 0.035f, kFaster = 0.97f;
  co_await Seconds(kPause);
  co_await MoveTo(1, kWay);
  PlaySound(Appear);
  engine::TweenScale(&Avatar(0), 1, kOwn).SetEase(Ease::OutBack);
  float delay = kOwnLead, interval = kFirstInterval;
  for (size_t i = 1; i < m_seats.size(); ++i) {
    engine::TweenScale(&Avatar(i), 1, kOther).SetDelay(delay);
    delay += interval;
    interval = std::max(interval * kFaster, kShortestInterval);
  }
  // The delay already includes one interval more than the last avatar waited, so all have popped
  // up by then. Only after that may Refresh move them.
  co_await Seconds(delay + kOther);
  m_scene = Scene::InProgress;
  Refresh(Race().Progress());
}

// ---------------------------------------------------------------- a round is over

engine::Task<> UICtrlBraveRushMain::PlayRoundSettleResult(int round, engine::CancelToken shown) {
  constexpr float kRead = 1.4f, kWay = 1;
  const bool hasSurvived = Manager::Instance().HasSurvived(), isLast = round == Manager::MAX_ROUND;
  // From here on Refresh starts no second strike, and OnClickClose does nothing.
  m_scene = Scene::Settle;
  co_await Strike(round, shown);

  if (hasSurvived) PlaySound(Win);
  uiview->ResultText->SetString(GetText(!hasSurvived ? Fell : isLast ? Won : Safe));
  uiview->ResultBoard.SetActive(true);
  if (hasSurvived) co_await MoveTo(round + 1, kWay);
  if (hasSurvived && !isLast) {
    co_await Seconds(kRead);
    uiview->ResultBoard.SetActive(false);
    // Set before the result is taken, so that a refresh that follows can seat the survivors for
    // the next round.
    m_scene = Scene::InProgress;
    Race().TakeResult(false);  // the next round runs already
    Manager::Instance().ReportPage("popup");
    co_return;
  }
  m_scene = Scene::Result;
  uiview->PlayBtn.SetActive(true);
}

// The glove looks round the corner, draws back and sweeps the ring: whom it reaches first flies first.
engine::Task<> UICtrlBraveRushMain::Strike(int round, engine::CancelToken) {
  constexpr float kSeen = 0.35f, kReaches = 1.2f, kEach = 0.035f, kFlight = 0.8f, kSinks = 1.1f;
  std::vector<size_t> falling;
  for (size_t i = 0; i < m_seats.size(); ++i) {
    // Whoever is safe was seated on the next ring by ShowStandings, so this ring holds just those
    // who fall.
    if (m_seats[i].ring == round) falling.push_back(i);
  }
  std::ranges::sort(falling, {}, [this](size_t i) { return Avatar(i).Position().x; });

  engine::Node& fist = uiview->fistGraphic->GetNode();
  fist.SetParent(Ring(round).Root().Get());
  fist.SetSiblingIndex(1);  // over the ring, and behind those who fly
  fist.SetActive(true);
  uiview->fistGraphic->SetAnimation(0, "boxing", false);
  co_await Seconds(kSeen);
  for (size_t avatar : falling) uiview->Avatars[avatar]->Body->Play("ui_rush_fear");
  // Both waits count from the start of the punch: 0.35 seconds until the fear and 0.85 more until
  // the hit at 1.2.
  co_await Seconds(kReaches - kSeen);

  PlaySound(Hit);
  Ring(round).Play("ring3_after", false);
  engine::TweenShakeMove(Ring(round).Root()->Parent(), {0.3f, 0.2f, 0}, 0.4f);
  const auto& water = Ring(round).HitFlyLstPos;
  for (size_t i = 0; i < falling.size(); ++i) {
    Fly(falling[i], *water[i % water.size()], kFlight, "ui_rush_fall");
    uiview->Avatars[falling[i]]->Body->PlayQueued("ui_rush_swim");
    co_await Seconds(kEach);
  }
  // The loop has used up part of the first flight: with four falling, 0.14 of 0.8 seconds are gone
  // and 0.66 remain, so the splash sounds as the first one lands.
  co_await Seconds(kFlight - kEach * float(falling.size()));
  PlaySound(Water);
  PlaySound(Sink);
  co_await Seconds(kSinks);
  fist.SetActive(false);
}

}  // namespace events
