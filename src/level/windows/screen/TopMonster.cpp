/*
 * Plays the figure's moods on track 0 of a skeleton, as a small state machine. m_lastAnim is the
 * present mood, and m_endNervousNext the one that follows when the calming clip has ended. Calls
 * from outside change the mood, while OnCompleted repeats the idle clips and takes the steps that
 * must wait for a clip's end. Without a rig nothing is played, so Reset comes first.
 */
#include "level/windows/screen/TopMonster.h"

#include "config/level/LevelScriptableData.h"
#include "level/LevelManager.h"

namespace level {
namespace {

using enum TopMonsterRigType;

constexpr int kNervousMoves = 3;
constexpr char kLastIdle[] = "monster_idle_loop_3", kNervousEnd[] = "monster_idle_nervous_end",
               kHoldsOn[] = "monster_holds_on";

const char* FaceOf(TopMonsterRigType type) {
  switch (type) {
    case enSuccess:
      return "glad";
    case enDefeat:
      return "sad";
    case enNervous:
      return "worried";
    case enNormal:
    case enEndNervous:
      break;
  }
  return "calm";
}

}  // namespace

void TopMonster::Reset(engine::Ref<engine::Skeleton> rig) {
  // Takes the handler off the old rig first; the same rig given again would otherwise call it
  // twice.
  Forget();
  m_rig = rig;
  m_lastAnim = enNormal;
  m_endNervousNext = enSuccess;
  if (!m_rig) return;
  m_rig->ClearTracks();
  m_rig->SetToSetupPose();
  m_rig->SetSkin(FaceOf(m_lastAnim));
  m_rig->Completed.Add(engine::On<&TopMonster::OnCompleted>(this));
}

void TopMonster::Forget() {
  if (m_rig) m_rig->Completed.Remove(engine::On<&TopMonster::OnCompleted>(this));
  m_rig = nullptr;
}

void TopMonster::PlayTopMonsterAnima(TopMonsterRigType type) {
  if (!m_rig) return;
  if (type == enSuccess && m_lastAnim == enSuccess) return;  // pieces that arrive late tell it again
  if (type == enSuccess && m_lastAnim == enEndNervous && m_endNervousNext == enSuccess) {
    // Joy already waits behind the calming clip, so it isn't cut short. When OnCompleted asks, the
    // clip is complete and the call gets through.
    if (m_rig->Current() && !m_rig->Current()->IsComplete()) return;
  } else if (type == enSuccess && m_lastAnim == enNervous) {
    // A trembling figure calms down first: enSuccess becomes enEndNervous here, and OnCompleted
    // asks for enSuccess again afterwards.
    m_endNervousNext = enSuccess;
    type = enEndNervous;
  }
  m_lastAnim = type;
  m_rig->SetSkin(FaceOf(type));
  switch (type) {
    case enNormal:
      // None of these five loops; OnCompleted starts the row anew after the last.
      m_rig->SetAnimation(0, "monster_idle_lookfront", false);
      for (const char* next :
           {"monster_idle_lookdown", "monster_idle_loop_1", "monster_idle_loop_2", kLastIdle}) {
        m_rig->AddAnimation(0, next, false);
      }
      break;
    case enSuccess:
      m_rig->SetAnimation(0, "monster_success", false);
      m_rig->AddAnimation(0, "monster_levelcomplete", false);
      m_rig->AddAnimation(0, "monster_levelcomplete_loop", true);
      break;
    case enDefeat:
      m_rig->SetAnimation(0, "monster_defeat", true);
      break;
    case enNervous:
      m_rig->SetAnimation(0, "monster_idle_nervous_start", false);
      m_rig->AddAnimation(0, "monster_idle_nervous_loop", true);
      break;
    case enEndNervous:
      m_rig->SetAnimation(0, kNervousEnd, false);
      break;
  }
}

void TopMonster::HoldOn() {
  // m_lastAnim stays untouched, so that OnCompleted finds the mood to return to.
  if (!m_rig || (m_lastAnim != enNormal && m_lastAnim != enNervous)) return;
  m_rig->SetSkin(FaceOf(enNervous));
  m_rig->SetAnimation(0, kHoldsOn, false);
}

void TopMonster::OnCompleted(engine::Track track) {
  // A clip that has been replaced may still report its end; it mustn't change the mood.
  if (track != m_rig->Current()) return;
  if (track->Name() == kHoldsOn) return PlayTopMonsterAnima(m_lastAnim);
  if (m_lastAnim == enNormal && track->Name() == kLastIdle) PlayTopMonsterAnima(enNormal);
  if (m_lastAnim == enEndNervous && track->Name() == kNervousEnd) PlayTopMonsterAnima(m_endNervousNext);
}

void TopMonster::RefreshTopMonsterByStepCount(int moves) {
  const bool isNervous =
      moves <= kNervousMoves && LevelManager::Instance().LevelType() != config::MainLevelType::CoinLevel;
  const TopMonsterRigType wanted = isNervous ? enNervous : enNormal;
  if (m_lastAnim == enEndNervous) {
    // The calming clip runs on; only what follows it changes.
    m_endNervousNext = wanted;
  } else if (m_lastAnim == enNervous && !isNervous) {
    m_endNervousNext = enNormal;
    PlayTopMonsterAnima(enEndNervous);
  } else {
    PlayTopMonsterAnima(wanted);
  }
}

}  // namespace level
