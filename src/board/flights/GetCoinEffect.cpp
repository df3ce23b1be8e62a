/*
 * Two effects that OnFixed drives. The first plays a clip while a number climbs to its target;
 * ShowEffect sets up the timers, and the end action runs once clip and count are both done. The
 * second pushes a node along a straight line, at a speed read from a curve, until it reaches its
 * aim.
 */
#include "board/flights/GetCoinEffect.h"

#include <string>

#include "engine/loop/Time.h"

namespace board {

using engine::Vec2;

namespace {

constexpr int kSteps = 6;
constexpr float kPrepare = 0.26666668f, kBetweenSteps = 0.06666667f;  // seconds
constexpr const char* kDouble = "ui_anim_gamecomplete_double_coin";

}  // namespace

void GetCoinEffect::Show() {
  GetNode().SetActive(true);
  MainAni->Play("ui_anim_gamecomplete_coin_show");
}

void GetCoinEffect::SetCount(int count) { CountTxt->text = std::to_string(count); }

void GetCoinEffect::ResetAni() {
  MainAni->Stop();
  MainAni->Play("ui_anim_gamecomplete_coin_reset");
}

void GetCoinEffect::ShowEffect(int oriNum, int targetNum, std::function<void()> endAction) {
  // Comes first, since ResetSwitch drops the end action and zeroes the counters filled below.
  ResetSwitch();
  ResetAni();
  m_endAction = std::move(endAction);
  m_targetNum = targetNum;
  m_curNum = oriNum;
  // Whole coins, rounded toward zero: from 100 to 205 a step is 17, so five steps reach 185 and
  // the sixth sets 205 itself.
  m_step = (targetNum - oriNum) / kSteps;
  m_nextStep = kPrepare;
  SetCount(oriNum);
  m_clipLength = MainAni->Play(kDouble);
  m_showSwitch = true;
}

void GetCoinEffect::Stop() {
  SetCount(0);
  ResetAni();
  ResetSwitch();
}

void GetCoinEffect::ResetSwitch() {
  m_showSwitch = false;
  m_count = m_step = m_curNum = m_targetNum = 0;
  m_totalTimer = 0;
  m_endAction = nullptr;
}

void GetCoinEffect::OnFixed() {
  if (!m_showSwitch) return;
  if (m_totalTimer >= m_nextStep && m_count < kSteps) {
    m_curNum = ++m_count == kSteps ? m_targetNum : m_curNum + m_step;
    SetCount(m_curNum);
    m_nextStep = m_totalTimer + kBetweenSteps;
  }
  // Clip and steps must both be over. Switch and action are cleared before the call, so the action
  // can start the next ShowEffect.
  if (m_totalTimer >= m_clipLength && m_count == kSteps) {
    m_showSwitch = false;
    ResetAni();
    if (auto end = std::exchange(m_endAction, nullptr)) end();
    return;
  }
  m_totalTimer += engine::Time::Delta();
}

void MoveUIEffect::MoveUI(Vec2 oriPos, Vec2 tarPos, std::function<void()> endAction) {
  m_oriPos = m_currentPos = oriPos;
  m_tarPos = tarPos;
  const Vec2 way{tarPos.x - oriPos.x, tarPos.y - oriPos.y};
  const float length = way.Length();
  m_dir = length > 1e-5f ? Vec2{way.x / length, way.y / length} : Vec2{};
  m_timer = 0;
  GetNode().SetLocalPosition({oriPos.x, oriPos.y});
  GetNode().SetActive(true);
  // A running move keeps its first end action; the new one is dropped.
  if (std::exchange(m_isMoving, true)) return;
  m_endAction = std::move(endAction);
}

void MoveUIEffect::OnFixed() {
  if (!m_isMoving) return;
  const float way = SpeedCurve.Evaluate(m_timer) * float(Intervel);
  m_currentPos = {m_currentPos.x + m_dir.x * way, m_currentPos.y + m_dir.y * way};
  GetNode().SetLocalPosition({m_currentPos.x, m_currentPos.y});
  auto squared = [](Vec2 a, Vec2 b) { return (a.x - b.x) * (a.x - b.x) + (a.y - b.y) * (a.y - b.y); };
  // Distances stay squared, so 2 means about 1.41 units from the aim. With start and aim equal the
  // first test fails, and the move ends on its first step.
  if (squared(m_oriPos, m_currentPos) < squared(m_oriPos, m_tarPos) && squared(m_currentPos, m_tarPos) > 2) {
    m_timer += engine::Time::Delta();
    return;
  }
  m_isMoving = false;
  if (auto end = std::exchange(m_endAction, nullptr)) end();
}

}  // namespace board
