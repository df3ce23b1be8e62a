// The counter of the moves that are left, and moves that are added to it.
#include "app/device/AudiosManager.h"
#include "app/LevelRecord.h"
#include "assets/ResourcePool.h"
#include "engine/loop/Time.h"
#include "engine/motion/Tween.h"
#include "level/LevelManager.h"
#include "level/windows/LevelWindowEvents.h"
#include "level/windows/RemoteSettings.h"
#include "level/windows/screen/UICtrlGame.h"

namespace level {
namespace {

constexpr char kLimitEffect[] = "GamePlayLimitEff";
constexpr char kShuffleClip[] = "ui_anim_game_remain_step_shuffle",
               kIdleClip[] = "ui_anim_game_remain_step_idle";
constexpr char kCookieClip[] = "cookieshake_Small";
constexpr int kMoveSound = 215, kMoveVibration = 53;
constexpr float kBetweenMoves = 0.1667f, kAheadOfShake = 0.15f;  // seconds
constexpr int kFewMoves = 5;  // the last ones: the number is red, and jumps higher
constexpr engine::Color kFew{1, 0.36f, 0.36f};
constexpr float kJump = 0.18f, kJumpOfFew = 0.34f;
// With 4 moves or fewer all arrive after the first shake; from 5 on they are spread over five
// shakes.
constexpr int kAtOnce = 4, kParts = 5;  // so few moves come at once, more in so many parts

}  // namespace

void UICtrlGame::OnGameLimitChanged() {
  const LevelManager& level = LevelManager::Instance();
  std::string moves = std::to_string(level.CurrentLevelLimit());
  // Compared before the text is replaced, so the counter jumps only when the number really
  // differs.
  const bool isNew = *uiview->Limit_BitmapTxt->text != moves;
  uiview->Limit_BitmapTxt->SetString(std::move(moves));
  const bool isFew = level.CurrentLevelLimit() <= kFewMoves && level.State != board::CurLevelState::Win;
  uiview->Limit_BitmapTxt->color = isFew ? kFew : engine::Color();
  if (engine::Node* counter = uiview->LimitRoot_trans.Get()) {
    // A punch cut off midway would leave the counter at an odd size, and the next one would start
    // from there; hence the scale goes back to 1.
    engine::KillTweens(counter);
    counter->SetLocalScale(1);
    const float jump = isFew ? kJumpOfFew : kJump;
    if (isNew) engine::TweenPunchScale(counter, {jump, jump, 0}, 0.3f, 6, 0.5f);
  }
  if (level.State == board::CurLevelState::Win) {
    if (uiview->LimitTxt_ani) uiview->LimitTxt_ani->Stop();
    return;
  }
  // No reminder starts while TickAddMoves is still raising the number.
  if (IsLastMoves() && !m_addFive.isRunning) RemindOfMoves();
}

bool UICtrlGame::IsLastMoves() const {
  const StepsRemind remind = StepsRemind::Get();
  const LevelManager& level = LevelManager::Instance();
  const int moves = level.CurrentLevelLimit();
  // Zero moves don't count as the last ones, so the reminder needs at least one move to be left.
  return remind.isOn && level.OpenLevel >= remind.minLevel && moves >= 1 && moves <= remind.remainingSteps;
}

void UICtrlGame::RemindOfMoves() {
  // The effect is taken from the pool once and then only switched on and off, until
  // StopLimitAnimation gives it back.
  if (!m_limitEff && uiview->LimitObjTrans) {
    m_limitEff = assets::ResourceUIPool::Instance().Pop(kLimitEffect, uiview->LimitObjTrans.Get());
    if (m_limitEff) {
      m_limitEff->SetLocalPosition({});
      m_limitEff->SetAsFirstSibling();  // behind the number
    }
  }
  if (m_limitEff) m_limitEff->SetActive(true);
  if (!uiview->LimitTxt_ani) return;
  uiview->LimitTxt_ani->Stop();
  // What Play returns is the time that TickRemind counts down before it ends the shuffle.
  m_remindTimer = uiview->LimitTxt_ani->Play(kShuffleClip);
}

void UICtrlGame::TickRemind(float step) {
  // A negative timer means that nothing runs; otherwise this very condition takes the step off it.
  if (m_remindTimer < 0 || (m_remindTimer -= step) > 0) return;
  m_remindTimer = -1;
  if (m_limitEff) m_limitEff->SetActive(false);
  // Moves may have been added or used up during the shuffle, so the idle clip needs a fresh look
  // at the count.
  if (uiview->LimitTxt_ani && IsLastMoves()) uiview->LimitTxt_ani->Play(kIdleClip);
}

void UICtrlGame::StopLimitAnimation() {
  m_remindTimer = -1;
  if (uiview->LimitTxt_ani) {
    uiview->LimitTxt_ani->Stop();
    // A clip stopped midway can leave the number scaled or turned, so both are set back by hand.
    uiview->LimitTxt_ani->GetNode().SetLocalScale(1);
    uiview->LimitTxt_ani->GetNode().SetLocalAngle(0);
  }
  if (m_limitEff) assets::ResourceUIPool::Instance().Push(kLimitEffect, m_limitEff.Get());
  m_limitEff = nullptr;
}

// ---------------------------------------------------------------- more moves

void UICtrlGame::OnGettedAddFiveRevard(int count, bool isInGame) {
  LevelManager& level = LevelManager::Instance();
  level.Log().AddMoves(count);
  app::LevelRecord::SaveRecordData(count);  // paid already, and counted up in a moment
  // The limit itself doesn't hold the new moves yet, so they are added here for the monster.
  m_monster.RefreshTopMonsterByStepCount(level.CurrentLevelLimit() + count);
  StopLimitAnimation();
  // The shake timer starts full, so the first tick shakes at once. The other starts at 0.0167 and
  // needs 0.15 seconds more, so each part of the moves lands 0.15 seconds after its shake and just
  // before the next one.
  m_addFive = {.count = count,
               .isRunning = true,
               .isInGame = isInGame,
               .shakeTimer = kBetweenMoves,
               .addTimer = kBetweenMoves - kAheadOfShake};
}

// The counter shakes, and with each shake a part of the moves arrives.
void UICtrlGame::TickAddMoves(float step) {
  if (!m_addFive.isRunning) return;
  if (m_addFive.shakeTimer >= kBetweenMoves) {
    ++m_addFive.shakes;
    m_addFive.shakeTimer = 0;
    ShakeCounter();
  }
  if (m_addFive.addTimer >= kBetweenMoves) {
    m_addFive.addTimer = 0;
    AddNextMoves();
    // The same test as isLast in AddNextMoves; the two must agree, or the run would end before the
    // remainder is paid out.
    if (m_addFive.count <= kAtOnce || m_addFive.shakes >= kParts) return EndAddMoves();
  }
  m_addFive.shakeTimer += step;
  m_addFive.addTimer += step;
}

void UICtrlGame::AddNextMoves() {
  LevelManager& level = LevelManager::Instance();
  app::AudiosManager::Instance().PlayOneShot(kMoveSound);
  level.Stage().Vibrate(kMoveVibration);
  const bool isLast = m_addFive.count <= kAtOnce || m_addFive.shakes >= kParts;
  // This is the sum due by now, not the part. For 12 moves 12 / 5 gives 2, so the sums are 2, 4,
  // 6, 8 and at last 12: the final part brings 4 and makes up for the rounding.
  const int wanted = isLast ? m_addFive.count : m_addFive.count / kParts * m_addFive.shakes;
  const int more = std::max(0, wanted - m_addFive.added);
  m_addFive.added += more;
  level.AwardMoves += more;
  level.SetCurrentLevelLimit(level.CurrentLevelLimit() + more);
}

void UICtrlGame::EndAddMoves() {
  ShakeCounter();
  // Read before the state is cleared. Clearing comes before the event, so that a listener which
  // grants more moves at once doesn't have its new run wiped.
  const bool isInGame = m_addFive.isInGame;
  m_addFive = {};
  if (isInGame) core::EventDispatcher::Notify(event::OnAddFiveCallback, true);
}

void UICtrlGame::ShakeCounter() {
  if (!uiview->Cookie_ani) return;
  uiview->Cookie_ani->Stop();
  uiview->Cookie_ani->Play(kCookieClip);
}

}  // namespace level
