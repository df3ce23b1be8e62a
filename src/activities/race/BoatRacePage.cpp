/*
 * Plays back what a boat race has done since the player last looked. OnShow puts the boats where
 * he saw them, and after the opening animation Sail starts one task for each boat that has moved.
 * m_sailing counts these tasks; the last to finish calls OnArrived, which sails again if more has
 * happened meanwhile, or else closes with the sound of the result. m_stages holds each boat's
 * position in stages, fractions included, and its place, size and drawing order follow from it.
 */
#include "activities/race/BoatRacePage.h"

#include <cmath>
#include <numeric>

#include "app/device/AudiosManager.h"
#include "app/device/VibrateManager.h"
#include "assets/AssetManager.h"
#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "engine/loop/Time.h"
#include "home/profile/BareHead.h"
#include "rewards/ui/RewardTips.h"
#include "ui/popups/UICtrlCommonTips.h"

namespace activities {

using app::VibrateManager;
using app::VibrateScene;
using home::UIItemCommonHead;

namespace {

constexpr int kSeaAudio = 416, kSailAudio = 415, kArriveAudio = 298;
constexpr float kBeyond = 0.04f;  // of the lane, past the line
constexpr float kDrift = 1.6f;    // seconds back to the start

// PlaceBoat looks a racer up here without a check, so no more than five boats may be placed.
constexpr int kLanes[] = {0, -1, 1, -2, 2};  // of the racers; the player's is in the middle

// How large things are on their way from the start, 0, to the line, 1.
constexpr float kSizeAtLine = 0.44f;
float SizeAt(float way) { return 1 / (1 + (1 / kSizeAtLine - 1) * way); }

// Slow to begin and to end with.
const engine::Curve& Glide() {
  static const engine::Curve curve{{0, 0}, {0.2f, 0.05f}, {0.8f, 0.95f}, {1, 1}};
  return curve;
}

}  // namespace

std::vector<float> SailingTimes(const std::vector<BoatWay>& ways, const std::vector<int>& places, int goal) {
  constexpr float kShortest = 0.8f, kLongest = 1.8f, kEarlier = 0.15f;
  constexpr size_t kWinners = 3;
  std::vector<float> times;
  for (const BoatWay& way : ways) {
    const int from = way.isByStart ? 0 : way.from;
    // A way of goal - 1 stages takes 1.8 seconds, others in proportion: with a goal of 5, one
    // stage takes 0.8 + 1/4 = 1.05. The max keeps a goal of 1 from dividing by zero.
    const float part = float(way.to - from) / float(std::max(goal - 1, 1));
    times.push_back(kShortest + part * (kLongest - kShortest));
  }
  std::vector<size_t> arriving;
  for (int racer : places) {
    const BoatWay& way = ways[size_t(racer)];
    // Whoever was at the line before this trip doesn't count; of the others the first three places
    // do.
    if (way.from < goal && way.to >= goal && arriving.size() < kWinners) arriving.push_back(size_t(racer));
  }
  // The lowest of these places keeps its time, and each one ahead of it comes 15% of that time
  // sooner. If the third takes 1.8 seconds, the first two take 1.26 and 1.53, however far each had
  // to go.
  const float last = arriving.empty() ? 0 : times[arriving.back()];
  for (size_t i = 0; i < arriving.size(); ++i)
    times[arriving[i]] = last * (1 - kEarlier * float(arriving.size() - 1 - i));
  return times;
}

// A photograph stands there as it is.
void ShowCaptain(engine::Image& captain, UIItemCommonHead& head) {
  // The callback is kept in the head itself, hence the plain pointer to it. The captain may be
  // gone earlier, so it is held by a Ref and checked.
  head.OnHeadChange = [captain = engine::Ref(&captain), head = &head](const engine::Sprite& picture) {
    const auto bare = home::BareHead(picture.Name());
    if (captain) captain->sprite = bare ? bare : *head->Head_img->sprite;
  };
  // A picture that is there already may bring no further change, so it is passed on by hand.
  if (const auto& picture = *head.Head_img->sprite) head.OnHeadChange(*picture);
}

void ShowSelfAsCaptain(engine::Image& captain, engine::Node& headRoot) {
  UIItemCommonHead* head = UIItemCommonHead::OpenUI(&headRoot);
  if (!head) return;
  head->SetIsSelf(true);
  ShowCaptain(captain, *head);
}

// ---------------------------------------------------------------- the page

void BoatRacePage::RegisterEvent() {
  RacePage::RegisterEvent();
  AddUIClickEvent(Parts().BtnInfo, [this] { OpenRules(); });
  for (size_t i = 0; i < Parts().Boxes.size(); ++i) {
    const auto& button = Parts().Boxes[i]->BoxBtn;
    // Prizes are asked for at the tap, as they belong to the race that runs then.
    AddUIClickEvent(button, [this, i, button = button.Get()] {
      const std::vector<int> prizes = Boats().PrizesOfPlaces();
      if (i < prizes.size()) ShowPrize(prizes[i], button->GetNode());
    });
  }
}

void BoatRacePage::InitCtrl() {
  // Refresh uses one index for plates and heads, so both need the same length.
  m_heads.resize(Parts().Plates.size());
  const size_t prizes = Boats().PrizesOfPlaces().size();
  for (size_t i = 0; i < Parts().Boxes.size(); ++i) {
    Parts().Boxes[i]->Root()->SetActive(i < prizes);
    if (i < prizes) ShowBox(Parts().Boxes[i]->BoxBtn->GetNode(), Race().PrizeOf(int(i) + 1));
  }
}

// A win leads on to what it has brought, however the page is closed.
void BoatRacePage::OnClickClose() {
  Answer([this] { Race().TakeResult(Race().HasPrize()); });
}

void BoatRacePage::OnShow() {
  if (!std::exchange(m_isSeaHeard, true)) app::AudiosManager::Instance().PlayLoopSoundLimit(kSeaAudio);
  const std::vector<BoatWay> ways = Boats().Ways();
  m_stages.resize(std::min(ways.size(), Parts().Boats.size()));
  // These are the old positions. Until m_isReady is set, Refresh starts no trip, so the boats wait
  // here while the page opens.
  for (size_t i = 0; i < m_stages.size(); ++i) m_stages[i] = float(ways[i].from);
  PlaceLanes();
  RacePage::OnShow();
}

void BoatRacePage::OnNewScreen() { PlaceLanes(); }

void BoatRacePage::OnOpenAnimationEnd() {
  m_isReady = true;
  // This comes before the check of the step, since a decided race still has its last trip to show.
  Sail();
  const RaceProgress progress = Race().Progress();
  if (progress.step != RaceStep::Running) return;
  if (Boats().TakeFirstLook()) return ShowPrizes(Alive()).Start();
  const auto own = std::ranges::find(progress.rows, true, &RaceStanding::isSelf);
  if (own != progress.rows.end() && own->score >= progress.goal)
    IsOnlineOrSays();  // until then nothing is decided
}

void BoatRacePage::ShowPrize(int prize, engine::Node& beside) const {
  rewards::ShowRewardTips(Boats().RewardsOf(prize), beside, ui::EArrowDirection::Up);
}

engine::Task<> BoatRacePage::ShowPrizes(engine::CancelToken) {
  const std::vector<int> prizes = Boats().PrizesOfPlaces();
  for (size_t i = 0; i < std::min(prizes.size(), Parts().Boxes.size()); ++i) {
    ShowPrize(prizes[i], Parts().Boxes[i]->BoxBtn->GetNode());
    co_await engine::Seconds(1.2f);
  }
  ui::UICtrlCommonTips::HideImmediately();
}

void BoatRacePage::Refresh(const RaceProgress& progress) {
  RacePage::Refresh(progress);
  Parts().StageName->SetString(Boats().GetStageName());
  Parts().Desc->SetString(Boats().SaysOfRace());
  for (const RaceStanding& racer : progress.rows) {
    // Rows are sorted by place, but plates belong to racers: a change of places must not move
    // anyone to another lane.
    const size_t at = size_t(racer.racer);
    if (at >= Parts().Plates.size()) continue;
    const RacerPlate& plate = *Parts().Plates[at];
    plate.SelfBoard.SetActive(racer.isSelf);
    ShowRacer(racer, *plate.HeadRoot, *plate.NameItem, m_heads[at]);
    if (m_heads[at]) ShowCaptain(*Parts().Boats[at]->Captain, *m_heads[at]);
  }
  // A change during a trip is left to OnArrived; sailing now would have two tasks move the same
  // boat.
  if (m_isReady && m_sailing == 0) Sail();
}

void BoatRacePage::PlaceLanes() {
  for (size_t i = 0; i < Parts().Boats.size(); ++i) {
    const bool isThere = i < m_stages.size();
    Parts().Boats[i]->Root()->SetActive(isThere);
    Parts().Plates[i]->Root()->SetActive(isThere);
    if (isThere) PlaceBoat(i, m_stages[i]);
  }
  const auto& ropes = Parts().Ropes;
  for (size_t i = 0; i < ropes.size(); ++i) {
    const std::vector<engine::Node*>& floats = ropes[i]->Children();
    // Ropes lie around the middle, half a lane off the boats: four of them get -1.5, -0.5, 0.5 and
    // 1.5.
    const float beside = float(i) - float(ropes.size() - 1) / 2;
    for (size_t j = 0; j < floats.size(); ++j)
      PlaceOnWater(*floats[j], beside, float(j) / float(floats.size()));
  }
}

// Lanes run together towards the line, and what is there is smaller.
void BoatRacePage::PlaceOnWater(engine::Node& thing, float lane, float way) const {
  const float size = SizeAt(way);
  const engine::Vec2 water = engine::RectTransform::Ensure(*Parts().Water).Size();
  // Both axes follow the size, so lanes stay straight. Halfway, at size 0.61, a thing is already
  // 0.39 / 0.56, about 69%, of the way up. Lane 2 is two fifths of the width off the middle at the
  // start, and 0.44 of that at the line.
  engine::RectTransform::Ensure(thing).SetAnchoredPosition(
      {lane * size * water.x / float(std::size(kLanes)), water.y * (1 - size) / (1 - kSizeAtLine)});
  thing.SetLocalScale(size);
}

void BoatRacePage::PlaceBoat(size_t racer, float stages) {
  m_stages[racer] = stages;
  const int goal = std::max(Race().Goal(), 1);
  PlaceOnWater(*Parts().Boats[racer]->Root(), float(kLanes[racer]), stages / float(goal));
  SortBoats();
  // Rounding up counts the stage a boat is sailing through: 2.3 shows as 3. The 0.01 keeps a tiny
  // float error above 2 from doing so, and the clamp holds a boat beyond the line at the goal.
  const int made = std::clamp(int(std::ceil(stages - 0.01f)), 0, goal);
  Parts().Plates[racer]->Stages->SetString(engine::Format("{}/{}", made, goal));
}

// What is near hides what is far away; of those side by side, the player is in front.
void BoatRacePage::SortBoats() {
  std::vector<size_t> order(m_stages.size());
  // The order begins reversed, and the stable sort keeps that among equals. Stages 2, 4, 2 give
  // racers 1, 2, 0: the farthest is drawn first, the player last and so on top.
  std::iota(order.rbegin(), order.rend(), size_t(0));
  std::ranges::stable_sort(order, std::greater(), [this](size_t racer) { return m_stages[racer]; });
  for (size_t i = 0; i < order.size(); ++i) Parts().Boats[order[i]]->Root()->SetSiblingIndex(int(i));
}

// ---------------------------------------------------------------- they sail

void BoatRacePage::Sail() {
  const RaceProgress progress = Race().Progress();
  const std::vector<BoatWay> ways = Boats().Ways();
  std::vector<int> places;
  for (const RaceStanding& racer : progress.rows) places.push_back(racer.racer);
  const std::vector<float> times = SailingTimes(ways, places, progress.goal);
  // Ways and times are copied by now, so marking them as seen loses nothing. What happens from
  // here on makes a new way, which OnArrived finds.
  Boats().OnWaysSeen();
  for (size_t i = 0; i < std::min(ways.size(), Parts().Boats.size()); ++i) {
    if (!ways[i].IsMoving()) {
      ShowAward(i, progress);
      continue;
    }
    // Counted before the task starts, as its end counts down again.
    ++m_sailing;
    SailTo(i, ways[i], times[i], Alive()).Start();
  }
  Parts().PlayBtn.SetActive(m_sailing == 0);
  if (m_sailing == 0) return OnArrived();
  app::AudiosManager::Instance().PlayOneShot(kSailAudio);
  VibrateManager::Instance().TriggerVibrate(VibrateScene::WaterRaceYachtMove);
}

engine::Task<> BoatRacePage::SailTo(size_t racer, BoatWay way, float seconds, engine::CancelToken shown) {
  const int goal = Race().Goal();
  if (way.isByStart) {
    Parts().Boats[racer]->Rig->Play("boat_drift");
    co_await Glide(racer, float(way.from), 0, kDrift, shown);
  }
  const bool isArriving = way.to >= goal;
  // A boat that was sent back and has made no stage since only drifts; its trip ends at the start.
  if (way.to > 0 || !way.isByStart) {
    Parts().Boats[racer]->Rig->Play("boat_sail");
    co_await Glide(racer, float(way.isByStart ? 0 : way.from),
                   float(way.to) + (isArriving ? kBeyond * float(goal) : 0), seconds, shown);
  }
  Parts().Boats[racer]->Rig->Play("boat_rest");
  if (isArriving) {
    app::AudiosManager::Instance().PlayOneShot(kArriveAudio);
    VibrateManager::Instance().TriggerVibrate(VibrateScene::WaterRaceFinish);
  }
  // The standings are read anew, as they may have changed during the trip.
  ShowAward(racer, Race().Progress());
  if (--m_sailing == 0) OnArrived();
}

engine::Task<> BoatRacePage::Glide(size_t racer, float from, float to, float seconds, engine::CancelToken) {
  for (float time = 0; time < seconds; time += engine::Time::Delta()) {
    // The member function hides the curve of the same name, hence the namespace.
    PlaceBoat(racer, from + (to - from) * activities::Glide().Evaluate(time / seconds));
    co_await engine::NextFrame();
  }
  // Frames seldom end exactly on time, so the last step sets the target itself.
  PlaceBoat(racer, to);
}

// What has happened meanwhile is shown next.
void BoatRacePage::OnArrived() {
  if (std::ranges::any_of(Boats().Ways(), &BoatWay::IsMoving)) return Sail();
  const RaceProgress progress = Race().Progress();
  Parts().PlayBtn.SetActive(true);
  // The flag is set only once the race is decided, so the result is heard once, and not used up by
  // an earlier arrival.
  if (progress.step != RaceStep::Decided || std::exchange(m_isResultShown, true)) return;
  app::AudiosManager::Instance().PlayOneShot(int(Race().HasPrize() ? Parts().WonAudio : Parts().LostAudio));
}

// At the line, for those who win something: they take it aboard from over the line.
void BoatRacePage::ShowAward(size_t racer, const RaceProgress& progress) {
  const RaceBoat& boat = *Parts().Boats[racer];
  const auto row = std::ranges::find(progress.rows, int(racer), &RaceStanding::racer);
  // Rows are in order of places, so the position in them gives the place.
  const size_t place = size_t(row - progress.rows.begin()) + 1;
  const bool isPrized = place <= std::min(Boats().PrizesOfPlaces().size(), Parts().Boxes.size());
  const bool isAwarded = isPrized && row != progress.rows.end() && row->score >= progress.goal;
  // The prize is either in its box or aboard the winner's boat, never shown in both.
  if (isPrized) Parts().Boxes[place - 1]->Root()->SetActive(!isAwarded);
  if (isAwarded == boat.Award->IsActive()) return;
  boat.Award.SetActive(isAwarded);
  if (!isAwarded) return;
  boat.Medal->sprite = assets::AssetManager::LoadSprite(ui::GUIInfiniteScrollView::GetRankIcon(int(place)));
  ShowBox(boat.Gift->GetNode(), Race().PrizeOf(int(place)));
}

void BoatRacePage::OnEnd() {
  ui::UICtrlCommonTips::HideImmediately();
  if (std::exchange(m_isSeaHeard, false)) app::AudiosManager::Instance().StopLoopSound(kSeaAudio);
}

}  // namespace activities
