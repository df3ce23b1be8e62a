/*
 * Shows a flight as a picture with a shadow below it. InitAnimation fills the two renderers and
 * hands the data to Begin; from then on the base class moves the node and calls OnMoved after each
 * step and OnEnd at the end. The renderers stay for the next flight, so whatever one flight
 * changes on them has to be set again by InitAnimation.
 */
#include "board/flights/CollectAnimation.h"

#include <algorithm>
#include <cmath>

#include "board/blockers/core/BlockTable.h"
#include "board/map/LevelContext.h"
#include "config/tables/IconTable.h"
#include "engine/loop/Time.h"

namespace board {

using engine::Node;
using engine::SpriteRenderer;
using engine::Vec3;

namespace {

const Vec3 kShadowOffset(0, -0.75f);
constexpr int kShadowOrder = 80;  // so far behind the picture
constexpr float kCell = 1.17f;

engine::Ref<SpriteRenderer> Part(Node& parent, const char* name) {
  return Node::Create(name, &parent)->Add<SpriteRenderer>();
}

// How much of its way a balloon looks where it flies: all of it, or it has time to turn upright.
float FacingPart(const CollectData& data) {
  const float dx = data.StartPos.x - data.EndPos.x, dy = data.StartPos.y - data.EndPos.y;
  // Measured from the target: more than 4 cells to the right, 3 to the left, 9 below or 2 above
  // count as far, and the last 0.3 of the time is then left for turning. With cells of 1.17, a
  // start 5 to the right is far (over 4.68).
  return dx > 4 * kCell || -dx > 3 * kCell || -dy > 9 * kCell || dy > 2 * kCell ? 0.7f : 1;
}

}  // namespace

void CollectAnimation::InitAnimation(engine::Asset<engine::Sprite> sprite, CollectData data,
                                     engine::Asset<engine::Sprite> shadow, Vec3 shadowOffsetAngle) {
  if (!shadowRenderer) shadowRenderer = Part(GetNode(), "Shadow");
  if (!sprRenderer) sprRenderer = Part(GetNode(), "Picture");
  sprRenderer->sprite = std::move(sprite);
  // Without a sprite the shadow's node is switched off further down.
  shadowRenderer->sprite = Level().Features().IsPhoneWeak() ? nullptr : std::move(shadow);
  sprRenderer->sortingLayer = shadowRenderer->sortingLayer = "UI";
  sprRenderer->sortingOrder = data.SortLayer;
  shadowRenderer->sortingOrder = data.SortLayer - kShadowOrder;
  const Vec3 offset = data.ShadowOffset;
  // An offset of nearly zero on both axes counts as not given.
  if (std::abs(offset.x) < 0.01f && std::abs(offset.y) < 0.01f) data.ShadowOffset = kShadowOffset;
  const engine::Color tint = data.ShadowColor;
  shadowRenderer->color = tint == engine::Color{0, 0, 0, 0} ? engine::Color() : tint;
  // The argument is moved from here, and Path() has no curve before Begin, so all that follows
  // reads Path() and Data().
  Begin(std::move(data), &sprRenderer->GetNode());

  Node& below = shadowRenderer->GetNode();
  // A curve that leaves OffsetTime at 0 has no shadow.
  below.SetActive(shadowRenderer->sprite && Path().OffsetTime != 0);
  below.SetLocalPosition(Data().ShadowStartPos);
  below.SetLocalRotation(engine::Quat::Euler(Data().StartDir + shadowOffsetAngle));
  sprRenderer->GetNode().SetActive(true);
  m_upright = 0;
}

void CollectAnimation::InitAnimation(int blockId, CollectData data) {
  const BlockScriptableData* row = GetBlockData(blockId);
  if (!row) return InitAnimation(nullptr, std::move(data));
  const config::IconTable& icons = config::GameTable::IconTableAsset;
  const int shadow = row->data.TargetShadowId;
  InitAnimation(icons.GetIcon(row->data.CollectIconId ? row->data.CollectIconId : row->data.IconId),
                std::move(data), shadow ? icons.GetIcon(shadow) : nullptr);
}

// The shadow slides out while the picture rises, and back under it as it lands.
void CollectAnimation::OnMoved(float time) {
  if (Data().CurveType == CollectCurveType::enPopCorn) TurnBalloon(time);
  const float turn = Path().OffsetTime;
  if (turn <= 0) return;
  Node& below = shadowRenderer->GetNode();
  const Vec3 out = Data().ShadowOffset;
  // Part of the way back: with the turn at 0.4 and the end at 1, time 0.7 gives 0.5.
  const float back = std::clamp((time - turn) / (Path().CurTime - turn), 0.0f, 1.0f);
  below.SetLocalPosition(time <= turn ? engine::Lerp(Data().ShadowStartPos, out, time / turn)
                                      : engine::Lerp(out, Vec3(), back));
  if (Path().Euler.KeyCount() > 0) below.SetLocalRotation(sprRenderer->GetNode().LocalRotation());
}

// Top first where it flies, then upright, or half upright when it comes from the side.
void CollectAnimation::TurnBalloon(float time) {
  Node& node = GetNode();
  const Vec3 way = node.Position() - std::exchange(m_lastPos, node.Position());
  constexpr float kDegrees = 57.2957795f;
  if (time / Path().CurTime < FacingPart(Data())) {
    // The top of the picture is its front, so flying straight up (90 degrees) must give an angle
    // of 0.
    node.SetLocalAngle(std::atan2(way.y, way.x) * kDegrees - 90);
    m_upright = 0;
    return;
  }
  const engine::Quat turned = node.LocalRotation();
  // Angle of a turn about z, read back from the quaternion; it may be negative, so a full turn is
  // added below.
  const float angle = 2 * std::atan2(turned.z, turned.w) * kDegrees;
  if (m_upright == 0) {
    const float dx = Data().StartPos.x - Data().EndPos.x;
    // The angle is heading for the negative of this number: 360 is upright, 405 and 45 are both a
    // lean of 45 degrees. From 300 with -360 the rest is -60, and taking that away step by step
    // leads up to 360.
    const float whole = std::abs(dx) < 0.7f ? -360.0f : dx > 0 ? -405.0f : -45.0f;
    // Steps that are left, as each one covers StepLength times Speed of the curve. The 1 keeps the
    // divisor above zero at the very end.
    const float steps = (Path().CurTime - time) / engine::Time::StepLength() / Path().Speed + 1;
    m_upright = ((angle < 0 ? angle + 360 : angle) + whole) / steps;
  } else {
    node.SetLocalAngle(angle - m_upright);
  }
}

void CollectAnimation::OnEnd() {
  for (auto* part : {&sprRenderer, &shadowRenderer}) {
    (*part)->sprite = nullptr;
    (*part)->GetNode().SetActive(false);
  }
}

}  // namespace board
