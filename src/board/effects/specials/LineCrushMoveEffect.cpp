/*
 * Flies two rockets in opposite ways from one cell and crushes what they pass. ShowEffects sets
 * both up and starts a timer that calls Fly each step; Fly works out the distance from the time,
 * moves the views and has Crush deal with each cell newly reached. Crush asks the caller's check
 * what to hit and destroys it at once. At the end of the way the caller gets the whole list
 * through the arrived callback; Recycle stops the flight without that call.
 */
#include "board/effects/specials/LineCrushMoveEffect.h"

#include <algorithm>
#include <cmath>

#include "board/falling/JuiceFlow.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "engine/loop/Time.h"
#include "engine/scene/Node.h"

namespace board {
namespace {

constexpr float kSpeed = 21, kAcceleration = 22;  // units a second, and a second more each second
constexpr float kTravel = 25;                     // units along rows and columns
constexpr float kSparksTrail = 1.5f;              // seconds until the last sparks are gone
constexpr float kBeam = 3.5f;                     // units of light behind a rocket
constexpr int kVibrateCrushed = 121;

// The next cell of a large obstacle that has just been hit here; null: it doesn't go on there.
const Tiled* NextOfSame(const Tiled& tiled, const Tiled* next) {
  Blocker* part = tiled.MatchBlocker();
  Blocker* other = next ? next->MatchBlocker() : nullptr;
  const bool isSame = part && other && part->IsMultiTiledCom() && &part->Entity() == &other->Entity();
  return isSame ? next : nullptr;
}

}  // namespace

LineCrushMoveEffect::Step LineCrushMoveEffect::StepOf(Direction way) {
  switch (way) {
    case Direction::Down:
      return {1, 0};
    case Direction::Up:
      return {-1, 0};
    case Direction::Left:
      return {0, -1};
    case Direction::Right:
      return {0, 1};
    case Direction::LeftDown:
      return {1, -1};
    case Direction::LeftUp:
      return {-1, -1};
    case Direction::RightDown:
      return {1, 1};
    case Direction::RightUp:
      return {-1, 1};
    default:
      return {0, 0};
  }
}

void LineCrushMoveEffect::ShowEffects(std::string_view viewName, Tiled& origin, Direction way,
                                      bool carriesJuice, CheckMatch check, Arrived arrived) {
  const Step step = StepOf(way);
  m_rockets[0] = {step, carriesJuice};
  m_rockets[1] = {{-step.rows, -step.cols}, carriesJuice};
  m_originRow = origin.Row();
  m_originCol = origin.Col();
  m_time = 0;
  m_checkMatch = std::move(check);
  m_arrived = std::move(arrived);
  m_destroyList.clear();
  m_view.Show(viewName, origin.LocalPosition());
  for (const Rocket& rocket : m_rockets) Place(rocket, 0);
  m_timer.StartEach([this] { return Fly(); });
}

void LineCrushMoveEffect::Recycle() {
  m_timer.Stop();
  m_view.Recycle();
}

bool LineCrushMoveEffect::Fly() {
  const bool isDiagonal = m_rockets[0].step.rows != 0 && m_rockets[0].step.cols != 0;
  const float stretch = isDiagonal ? std::sqrt(2.0f) : 1;
  // Way under steady acceleration: after 0.5 seconds it is 10.5 + 2.75 = 13.25 units, and the 25
  // of a row take about 0.83 seconds.
  const float distance = kSpeed * m_time + kAcceleration * m_time * m_time / 2;
  // The added half makes a cell count once the rocket is at its near edge: at 0.4 widths cells is
  // 0, at 0.5 it is 1, at 1.5 it is 2. On a diagonal, cells lie 1.41 widths apart.
  const int cells = int(distance / (Tiled::WIDTH * stretch) + 0.5f);
  m_time += engine::Time::StepLength();

  for (Rocket& rocket : m_rockets) {
    Place(rocket, distance);
    // A long step can pass several cells; the loop takes each in turn, and next keeps this rocket
    // from crushing one twice.
    for (; rocket.next <= cells; ++rocket.next) {
      Tiled* tiled = Level().Map().GetTiled(m_originRow + rocket.step.rows * rocket.next,
                                            m_originCol + rocket.step.cols * rocket.next);
      if (tiled && tiled->IsValidTiled()) Crush(*tiled, rocket);
    }
  }
  if (distance < kTravel * stretch && Level().GameState() != LevelPlayState::enSkipComplete) return true;
  m_view.Recycle(kSparksTrail);
  m_arrived(m_destroyList);
  return false;
}

void LineCrushMoveEffect::Crush(Tiled& tiled, Rocket& rocket) {
  m_removeList.clear();
  // Juice picked up here pours from the next cell on, as pours is settled before the flag is
  // raised. If an obstacle on cells 3 and 4 gives juice at 3, cell 4 is spared as part of the same
  // one, and 5 is the first to be poured on.
  const bool pours = rocket.carriesJuice && &tiled != rocket.spared;
  if (!m_checkMatch(tiled, m_removeList, pours) || m_removeList.empty()) return;
  rocket.carriesJuice |= JuiceFlow::IsAmong(StillThere(m_removeList));
  // Looked up while the obstacle still stands; DestroyBlockers below may take it away.
  rocket.spared = NextOfSame(
      tiled, Level().Map().GetTiled(tiled.Row() + rocket.step.rows, tiled.Col() + rocket.step.cols));
  if (rocket.step.rows == 0 || rocket.step.cols == 0) PushNeighbors(rocket);
  Level().Stage().Vibrate(kVibrateCrushed);
  m_destroyList.insert(m_destroyList.end(), m_removeList.begin(), m_removeList.end());
  Level().Map().DestroyBlockers(StillThere(m_removeList), EffectType::LineCrush);
}

// Pieces on both sides of the path give way to the rocket.
void LineCrushMoveEffect::PushNeighbors(const Rocket& rocket) {
  using D = Direction;
  struct Push {
    D side, way;
  };
  const bool isRow = rocket.step.rows == 0;
  const bool isForward = isRow ? rocket.step.cols > 0 : rocket.step.rows < 0;
  const Push row[] = {{D::Up, isForward ? D::RightUp : D::LeftUp},
                      {D::Down, isForward ? D::RightDown : D::LeftDown}};
  const Push column[] = {{D::Right, isForward ? D::RightUp : D::RightDown},
                         {D::Left, isForward ? D::LeftUp : D::LeftDown}};
  for (const Blocker* crushed : StillThere(m_removeList)) {
    if (!crushed->SelfTiled) continue;
    for (const Push& push : isRow ? row : column) {
      const Tiled* beside = crushed->SelfTiled->Neighbor(push.side);
      Blocker* piece = beside ? beside->CanMoveBlocker : nullptr;
      if (piece && !piece->Falling && !piece->MarkMatch()) piece->PlayLineRebound(push.way);
    }
  }
}

void LineCrushMoveEffect::Place(const Rocket& rocket, float distance) {
  // Told apart by address, so the rocket passed must be an element of m_rockets, not a copy.
  engine::Node* node =
      m_view.Get() ? m_view.Get()->Find(&rocket == m_rockets ? "RocketOne" : "RocketTwo") : nullptr;
  if (!node) return;
  // Rows grow downwards but y grows upwards, hence the minus sign.
  const engine::Vec3 way = engine::Vec3(float(rocket.step.cols), float(-rocket.step.rows)).Normalized();
  node->SetLocalPosition(way * distance);
  node->SetLocalAngle(std::atan2(way.y, way.x) * 180 / 3.14159265f);
  // Its light reaches back to where it came from, but not for ever.
  const float length = std::min(distance, kBeam);
  // The beam is centred half its length behind the rocket. At distance 2 it is 2 long, with its
  // centre at -1 and a scale of 0.57; from 3.5 on it stays at full length.
  if (engine::Node* beam = node->Find("Beam")) {
    beam->SetLocalPosition({-length / 2, 0});
    beam->SetLocalScale({length / kBeam, 1, 1});
  }
}

}  // namespace board
