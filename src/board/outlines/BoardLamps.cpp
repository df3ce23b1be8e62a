#include "board/outlines/BoardLamps.h"

#include "assets/AssetManager.h"
#include "board/map/BoardEvents.h"
#include "board/map/LevelContext.h"
#include "core/EventDispatcher.h"
#include "engine/base/Format.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/motion/Skeleton.h"

namespace board {
namespace {

using core::EventDispatcher;
using engine::Node;
using engine::On;

constexpr int kOrder = -28, kParts = 3, kLastMoves = 5;
constexpr float kNearCorner = 0.65f;  // at the end of its cap
constexpr char kLast[] = "board_lamps_last", kRun[] = "board_lamps_run";

bool IsAtCorner(const BoardEdge& edge, engine::Vec2 at) {
  for (const BoardEdge::Corner& corner : edge.corners) {
    if (!corner.isHole && engine::Vec3(corner.at - at).Length() < kNearCorner) return true;
  }
  return false;
}

}  // namespace

// One in three each has a node, so that a clip can light them in turn.
void BoardLamps::Show(const std::vector<BoardEdge>& edges, bool isEvening) {
  m_isEvening = isEvening;
  Node* corners = Node::Create("Corners", &GetNode());
  Node* parts[kParts];
  for (int i = 0; i < kParts; ++i) parts[i] = Node::Create(engine::Format("Part{}", i), &GetNode());
  const auto sprite = assets::AssetManager::LoadSprite("board_lamp_lit");
  const auto add = [&](Node* group, engine::Vec2 at) {
    Node* lamp = Node::Create("Lamp", group);
    lamp->SetLocalPosition(at);
    auto* picture = lamp->Add<engine::SpriteRenderer>();
    picture->sprite = sprite;
    picture->sortingLayer = "BlockBottom";
    picture->sortingOrder = kOrder;
  };
  for (const BoardEdge& edge : edges) {
    int number = 0;
    for (const auto& [at, outward] : edge.cells) {
      const engine::Vec2 place = at + outward * kAt;
      if (isEvening && IsAtCorner(edge, at)) add(corners, place);
      add(parts[number++ % kParts], place);
    }
  }
  for (Node* part : parts) part->SetActive(false);
  GetNode().Add<engine::Skeleton>();
  OnMovesChanged();
}

void BoardLamps::OnEnabled() {
  EventDispatcher::AddListener(event::GameLimitChanged, On<&BoardLamps::OnMovesChanged>(this));
  EventDispatcher::AddListener(event::LevelPassBeforeBonus, On<&BoardLamps::OnWon>(this));
}
void BoardLamps::OnDisabled() {
  EventDispatcher::RemoveListener(event::GameLimitChanged, On<&BoardLamps::OnMovesChanged>(this));
  EventDispatcher::RemoveListener(event::LevelPassBeforeBonus, On<&BoardLamps::OnWon>(this));
}

void BoardLamps::OnMovesChanged() {
  auto* clips = GetNode().Get<engine::Skeleton>();
  if (!clips || Level().State == CurLevelState::Win) return;
  const bool isLast = m_isEvening && Level().CurrentLevelLimit() <= kLastMoves;
  const engine::Track track = clips->Current();
  if (isLast == (track && track->Name() == kLast)) return;
  if (isLast) {
    clips->SetAnimation(0, kLast, true);
  } else {
    clips->ClearTracks();
    clips->SetToSetupPose();
  }
}

void BoardLamps::OnWon() {
  if (auto* clips = GetNode().Get<engine::Skeleton>()) clips->SetAnimation(0, kRun, true);
}

}  // namespace board
