/*
 * Runs a journey on which a girl walks from board to board. OnCreated builds a board for each map
 * position, SetCameraPos sets the first view, and OnStartGame starts Journey, for which the
 * helpers here walk, pan and play blocks. Conquered waits for a board and moves m_next on, which
 * decides the board that PlaceNextMap sets. The last board announces the decision; the end of
 * Journey announces the completion.
 */
#include "minigames/journey/ConquerGameBase.h"

#include <algorithm>
#include <cmath>

#include "app/device/AudiosManager.h"
#include "core/GameServices.h"
#include "engine/content/Template.h"
#include "engine/draw/SpriteRenderer.h"
#include "minigames/BaseMiniGamesController.h"
#include "minigames/journey/ConquerLevelDataTable.h"
#include "minigames/journey/JourneyEffects.h"
#include "minigames/journey/UICtrlJourneyGoals.h"

namespace minigames {

using engine::Vec3;

namespace {

constexpr float m_BaseTime = 2.06f, m_BaseDis = 6.14f;  // seconds for so many units
constexpr float kNarrowest = 11;  // units that are seen from side to side: a board and its edge

engine::Camera& Eye() { return *core::GameServices::Current().Camera2D(); }

}  // namespace

void ConquerGameBase::OnCreated() {
  for (size_t i = 0; i < MapTrans.size(); ++i) {
    engine::Node* board = engine::Instantiate(ConquerLevelMap::PERFAB_NAME, &GetNode());
    board->SetLocalPosition(MapTrans[i]);
    m_maps.push_back(board->Get<ConquerLevelMap>());
    m_maps.back()->Create(ConquerLevelDataTable::NameOf(Number, int(i) + 1));
  }
  for (const auto& block : Blocks) block->Events.Add(engine::On<&ConquerGameBase::OnStateEvent>(this));
}

void ConquerGameBase::OnDestroyed() {
  // The camera does not belong to this game, so a pan still under way could go on moving it. It
  // may also be gone already, which Eye() does not allow for.
  if (engine::Camera* camera = core::GameServices::Current().Camera2D())
    engine::KillTweens(&camera->GetNode());
  app::AudiosManager::Instance().StopAllLoopSound();
  app::AudiosManager::Instance().StopSound();
}

void ConquerGameBase::FitCamera() const {
  // Half the width seen is size times aspect. At aspect 0.5 the size must be at least 5.5 / 0.5 =
  // 11 to show all 11 units.
  Eye().orthographicSize = std::max(m_CameraOrthographicSize, kNarrowest / 2 / Eye().Aspect());
}

// A wider screen shows more on both sides: what is in the middle stays there.
void ConquerGameBase::OnNewScreen() { FitCamera(); }

void ConquerGameBase::SetCameraPos() {
  FitCamera();
  // CameraBeginPos.x is the left edge of the narrowest view, so its middle lies 5.5 units to the
  // right.
  const float x = CameraBeginPos.x + kNarrowest / 2;
  Eye().GetNode().SetPosition({x, CameraBeginPos.y, Eye().GetNode().Position().z});
  PlaceNextMap(x);
  // Who comes in from the left begins beside wide screens, too.
  const float wider = Eye().orthographicSize * Eye().Aspect() - kNarrowest / 2;
  for (engine::Node* each : GetNode().Children()) {
    if (const Vec3 place = each->LocalPosition(); place.x < CameraBeginPos.x)
      each->SetLocalPosition(place - Vec3(wider, 0));
  }
}

void ConquerGameBase::PlaceNextMap(float x) {
  if (m_next < m_maps.size()) m_maps[m_next]->GetNode().SetLocalPosition({x, MapTrans[m_next].y});
}

void ConquerGameBase::OnStartGame() { Run(Alive()).Start(); }

engine::Task<> ConquerGameBase::Run(engine::CancelToken alive) {
  co_await Journey(alive);
  core::EventDispatcher::Notify(event::OnMiniGameComplicated, true);
}

void ConquerGameBase::FixedUpdate() {
  for (const auto& map : m_maps) map->FixedUpdate();
}

// As its bubble shows them.
std::vector<engine::Asset<engine::Sprite>> ConquerGameBase::WantedThings() const {
  std::vector<engine::Asset<engine::Sprite>> things;
  for (const auto& block : Blocks) {
    const engine::Node* thing = block->GetNode().Find("Wish/Thing");
    const auto* picture = thing ? thing->Get<engine::SpriteRenderer>() : nullptr;
    // A block without a picture adds null, so the index still matches that of Blocks.
    things.push_back(picture ? picture->sprite : nullptr);
  }
  return things;
}

// Particles show beside the obstacle that plays, at its node "Effect".
void ConquerGameBase::OnStateEvent(engine::SkeletonEvent event) {
  for (const auto& block : Blocks) {
    if (block->Current() != event.track || event.name != "ShowEffect") continue;
    if (const engine::Node* place = block->GetNode().Find("Effect"))
      ShowJourneyEffect(event.argument, *place);
  }
}

// ---------------------------------------------------------------- what a journey is told with

float ConquerGameBase::GetGirlMoveTime(Vec3 begin, Vec3 end) {
  // About 0.336 seconds for a unit: 10 units take 10 * 2.06 / 6.14, about 3.36 seconds.
  return (end - begin).Length() * m_BaseTime / m_BaseDis;
}

engine::Tween ConquerGameBase::Walk(int point, float scale) {
  engine::Node& girl = Girl->GetNode();
  // Measured from where she stands now, so ask for a walk only once the last one has ended.
  const float seconds = GetGirlMoveTime(girl.Position(), PathPoints[size_t(point)]);
  if (scale != 1) engine::TweenScale(&girl, scale, seconds);
  return WalkIn(seconds, point);
}

engine::Tween ConquerGameBase::WalkIn(float seconds, int point) {
  return engine::TweenMoveWorld(&Girl->GetNode(), PathPoints[size_t(point)], seconds)
      .SetEase(engine::Ease::Linear);
}

engine::Tween ConquerGameBase::WalkAs(SpineAniState state, int point) {
  // The length of the animation is also the time for the way, so both end together.
  return WalkIn(Girl->Play(state), point);
}

engine::Tween ConquerGameBase::Leap(SpineAniState state, int point, float height) {
  const Vec3 from = Girl->GetNode().Position(), to = PathPoints[size_t(point)];
  // From (0, 0) to (4, 0) with height 3 the path goes through (2, 3).
  const Vec3 top = (from + to) * 0.5f + Vec3(0, height);
  return engine::TweenPathWorld(&Girl->GetNode(), {top, to}, Girl->Play(state));
}

void ConquerGameBase::Carry(const char* thing) { GetNode().Find(thing)->SetParent(&Girl->GetNode()); }
// Looks under the girl, so the thing must have been carried before.
void ConquerGameBase::Leave(const char* thing) { Girl->GetNode().Find(thing)->SetParent(&GetNode()); }

void ConquerGameBase::PlayLoop(int sound) { app::AudiosManager::Instance().PlayLoopSoundLimit(sound); }
void ConquerGameBase::StopLoop(int sound) { app::AudiosManager::Instance().StopLoopSound(sound); }

engine::Wait ConquerGameBase::Play(SpineAniState state) { return engine::Seconds(Girl->Play(state)); }

engine::Wait ConquerGameBase::Block(int block, const char* animation, int sound) {
  if (sound) app::AudiosManager::Instance().PlayLimitSound(sound);
  engine::Skeleton& skeleton = *Blocks[size_t(block)];
  const float length = skeleton.SetAnimation(0, animation, false)->Duration();
  // After "open" comes "open_idle" in a loop, if the skeleton has it; the wait that is returned
  // covers only the first animation.
  const std::string after = std::string(animation) + "_idle";
  if (skeleton.HasAnimation(after)) skeleton.AddAnimation(0, after, true);
  return engine::Seconds(length);
}

engine::Tween ConquerGameBase::PanTo(int target, float seconds) {
  // No pan goes past the point where the narrowest view ends at CameraEndPos: with an end at 40, a
  // target of 36 becomes 34.5.
  return Pan(std::min(MoveCamreaTrans[size_t(target)], LastX()), seconds);
}
engine::Tween ConquerGameBase::PanToEnd(float seconds) {
  // The next board is put at the end before the camera sets off; after the last board there is
  // nothing to place.
  PlaceNextMap(LastX());
  return Pan(LastX(), seconds);
}

float ConquerGameBase::LastX() const { return CameraEndPos - kNarrowest / 2; }

engine::Tween ConquerGameBase::Pan(float x, float seconds) {
  engine::Node& eye = Eye().GetNode();
  const Vec3 from = eye.Position();
  return engine::TweenMoveWorld(&eye, {x, from.y, from.z}, seconds).SetEase(engine::Ease::InOutSine);
}

void ConquerGameBase::ShowHand(int map) {
  constexpr int kFrom = 1;
  m_hand = engine::Instantiate("JourneyHand", &GetNode());
  m_hand->SetPosition(m_maps[size_t(map)]->PositionOf(kFrom));
}

engine::Task<> ConquerGameBase::MoveByItself(ConquerLevelMap& map, engine::CancelToken) {
  constexpr float kToSeeTheBoard = 2;  // seconds
  co_await engine::Seconds(kToSeeTheBoard);
  const auto moves = map.Tileds().FindMoves();
  if (!moves.empty()) map.SwitchBlocker(moves.front().first, moves.front().second);
}

engine::Task<> ConquerGameBase::Conquered(int map) {
  m_IsRoleMove = false;
  m_next = size_t(map) + 1;
  // With one left, this board gets a move by itself and the next does not.
  if (m_movesByItself-- > 0) MoveByItself(*m_maps[size_t(map)], Alive()).Start();
  co_await m_maps[size_t(map)]->Conquered(m_maps[size_t(map)]->Alive());
  m_IsRoleMove = true;
  if (m_hand) m_hand->Destroy();
  if (UICtrlJourneyGoals* goals = UICtrlJourneyGoals::UICtrl()) goals->Give(map);
  // Sent as soon as the last board is won; OnMiniGameComplicated follows only when Journey
  // returns.
  if (m_next == m_maps.size()) core::EventDispatcher::Notify(event::OnMiniGameDecided, true);
}

}  // namespace minigames
