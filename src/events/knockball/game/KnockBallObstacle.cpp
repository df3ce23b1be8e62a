/*
 * Hangs an obstacle into its space and moves it along with the physics. LoadFrom keeps the data,
 * takes the node's present position as the middle of its way and lays out post and board, so the
 * node must be placed before. While it is enabled, Advance runs ahead of each step of the space:
 * it turns the pivot, shifts the node and fits the post to the height.
 */
#include "events/knockball/game/KnockBallObstacle.h"

#include <algorithm>

#include "engine/loop/Time.h"
#include "engine/scene/Node.h"

namespace events {

using engine::Quat;
using engine::Vec3;

namespace {

constexpr float boardHeadOffset = 0.14f;  // metres that the ends reach into the middle
constexpr float kShortestStick = 0.05f;

}  // namespace

void KnockBallObstacle::OnEnabled() {
  m_space = GetNode().GetInParent<engine::Space>();
  if (m_space) m_space->BeforeStep.Add(engine::On<&KnockBallObstacle::Advance>(this));
}
void KnockBallObstacle::OnDisabled() {
  // The space is remembered from OnEnabled, so the handler leaves the same one it was added to,
  // even if the node hangs elsewhere by now.
  if (m_space) m_space->BeforeStep.Remove(engine::On<&KnockBallObstacle::Advance>(this));
  m_space = nullptr;
}

void KnockBallObstacle::LoadFrom(const KnockBallObstacleData& data) {
  m_data = data;
  m_x = {.offset = data.moveXOffset, .speed = data.moveXSpeed};
  m_y = {.offset = data.moveYOffset, .speed = data.moveYSpeed};
  m_x.Start(0, 0, data.moveXDirection);
  m_y.Start(0, 0, data.moveYDirection);
  m_basePos = GetNode().Position();
  Layout();
}

void KnockBallObstacle::Layout() {
  ApplyStickLength(m_data.stickLength);
  if (!boardPivot) return;
  engine::Node& pivot = boardPivot->GetNode();
  pivot.SetLocalRotation(Quat::Turn(m_data.boardAngle));
  if (m_data.boardLength <= 0) return;
  // The board is shifted against the pivot, which stays at 0. A board of 2 with a shift of 0.5 has
  // its middle at -1, so it turns about its right end.
  const float center = -std::clamp(m_data.pivotShift, -0.5f, 0.5f) * m_data.boardLength;
  KnockBallRow{boardHeadLeft, board, boardHeadRight}.Lay(center, m_data.boardLength, 0, boardHeadOffset);
  // Both ends are pushed inwards by the overlap, so a board of 2 is really 1.72 long, and the body
  // must match that.
  boardPivot->size.x = m_data.boardLength - 2 * boardHeadOffset;
  boardPivot->center = {center, 0, 0};
  boardPivot->Rebuild();
}

// Its upper end stays where it is while the board rises. A length of 0 or less leaves the post as it is.
void KnockBallObstacle::ApplyStickLength(float length) {
  if (stick && length > 0) StretchUpwards(*stick, 0, std::max(length, kShortestStick));
}

void KnockBallObstacle::Advance() {
  const float seconds = engine::Time::StepLength();
  if (m_data.rotateSpeed != 0 && boardPivot) {
    engine::Node& pivot = boardPivot->GetNode();
    // Normalizing keeps rounding errors from growing over many small turns.
    pivot.SetLocalRotation((pivot.LocalRotation() * Quat::Turn(seconds * m_data.rotateSpeed)).Normalized());
  }
  if (m_x.Moves()) m_x.Advance(seconds, -m_x.offset);
  if (m_y.Moves()) {
    m_y.Advance(seconds, -m_y.offset);
    // What the node rises, the post loses: 4 long and 0.5 up leaves 3.5.
    ApplyStickLength(m_data.stickLength - m_y.at);
  }
  if (m_data.moveXOffset > 0 || m_data.moveYOffset > 0)
    GetNode().SetPosition(m_basePos + Vec3(m_x.at, m_y.at, 0));
}

}  // namespace events
