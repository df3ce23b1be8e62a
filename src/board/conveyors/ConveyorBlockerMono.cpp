#include "board/conveyors/ConveyorBlockerMono.h"

#include <cmath>

#include "assets/AssetManager.h"
#include "engine/motion/Tween.h"

namespace board {
namespace {

using engine::Ease;
using engine::Node;
using engine::Vec3;

float AngleOf(Vec3 way) { return std::atan2(way.y, way.x) * 57.2957795f; }

engine::SpriteRenderer* AddBeltPicture(Node& parent, const char* sprite, const char* layer, int order) {
  auto* picture = Node::Create(sprite, &parent)->Add<engine::SpriteRenderer>();
  picture->sprite = assets::AssetManager::LoadSprite(sprite);
  picture->sortingLayer = layer;
  picture->sortingOrder = order;
  return picture;
}

}  // namespace

// Both pictures run to the right; the corner then turns down.
void ConveyorBlockerMono::Show(Vec3 in, Vec3 out, Vec3 beyond, Doors doors) {
  m_out = out;
  m_beyond = beyond;
  const float cross = in.x * out.y - in.y * out.x;
  const bool isCorner = std::abs(cross) > 0.1f;
  auto* belt = AddBeltPicture(GetNode(), isCorner ? "belt_corner" : "belt_line", "BlockBottom", -25);
  belt->GetNode().SetLocalAngle(AngleOf(in));
  belt->flipY = cross > 0.1f;
  if (doors.isIn) AddDoor(in * -0.5f);
  if (doors.isOut) return AddDoor(out * 0.5f);
  constexpr int kOverFloors = -5;  // else nobody knows that grass or snow will travel
  m_arrow = AddBeltPicture(GetNode(), "belt_arrow", "BlockBottom", kOverFloors);
  m_arrow->GetNode().SetLocalAngle(AngleOf(out));
  m_arrow->GetNode().SetLocalPosition(out * 0.5f);
}

void ConveyorBlockerMono::AddDoor(Vec3 at) {
  Node& door = AddBeltPicture(GetNode(), "belt_door", "Block", 999)->GetNode();
  door.SetLocalPosition(at);
  door.SetLocalAngle(AngleOf(at));
}

// Between the cells, where pieces don't hide it. It runs by the middle of the next cell to where the next one stood,
// and starts anew from its own place: nobody can tell.
void ConveyorBlockerMono::Run(float wait, float seconds) {
  if (!m_arrow) return;
  Node* arrow = &m_arrow->GetNode();
  engine::KillTweens(arrow, true);
  engine::TweenPath(arrow, {m_out, m_out + m_beyond * 0.5f}, seconds)
      .SetDelay(wait)
      .SetEase(Ease::Linear)
      .OnComplete([arrow, home = m_out * 0.5f] { arrow->SetLocalPosition(home); });
  engine::TweenTurn(arrow, AngleOf(m_beyond), seconds)
      .SetDelay(wait)
      .SetEase(Ease::Linear)
      .OnComplete([arrow, ahead = AngleOf(m_out)] { arrow->SetLocalAngle(ahead); });
}

void ConveyorBlockerMono::LeaveThroughDoor(Node& thing, Vec3 way, float wait, float seconds) {
  engine::TweenMove(&thing, thing.LocalPosition() + way * 0.45f, seconds)
      .SetDelay(wait)
      .SetEase(Ease::Linear);
  engine::TweenScale(&thing, 0, seconds).SetDelay(wait).SetEase(Ease::InQuad);
}

void ConveyorBlockerMono::ComeThroughDoor(Node& thing, float wait, float seconds) {
  const float scale = thing.LocalScale().x;
  thing.SetLocalScale(0);
  engine::TweenScale(&thing, scale, seconds).SetDelay(wait).SetEase(Ease::OutQuad);
}

}  // namespace board
