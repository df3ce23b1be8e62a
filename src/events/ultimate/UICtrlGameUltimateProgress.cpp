/*
 * Draws the energy bar and the figure from the events that UltimateInLevel sends, and gives back
 * two points: where energy flies to and where strikes start. The bar shows the collected energy,
 * which includes what is still flying. m_isReady pairs the glow with its looping sound, so every
 * way out of the glowing state goes through StopReady. m_PreviousProgress chooses the idle pose
 * and has to be set before an animation is queued.
 */
#include "events/ultimate/UICtrlGameUltimateProgress.h"

#include <algorithm>

#include "app/device/AudiosManager.h"
#include "board/map/TiledMap.h"
#include "board/view/TiledMapMono.h"
#include "engine/base/Format.h"
#include "events/ultimate/UltimateWindows.h"
#include "level/windows/screen/BoardPlaces.h"
#include "player/User.h"

namespace events {

using app::AudiosManager;

namespace {

constexpr int kSoundLoop = 10034, kSoundFull = 10035, kSoundLaunch = 74;
constexpr int kLastCollect = 5;  // of the animations collect_01 and on; the last two sound alike

UltimateInLevel& InLevel() { return UltimateInLevel::Instance(); }

// Of the board, in its units.
engine::Vec3 PlaceBehind(const engine::Node& node) {
  // The view of the map may be missing; the point is then the origin. Otherwise the map's own
  // position is taken off, which turns a world position into one on the board.
  const board::TiledMapMono* map = board::Level().Map().Mono();
  return map ? level::WorldBehind(node) - map->GetNode().Position() : engine::Vec3();
}

}  // namespace

void UICtrlGameUltimateProgress::RegisterEvent() {
  AddUIClickEvent(uiview->TipsBtn, [this] { OnClickTipsBtn(); });
  AddEvent(event::OnUltimateProgress, ui::On<&UICtrlGameUltimateProgress::UpdateUltimateProgress>(this));
  AddEvent(event::OnUltimateCharged, ui::On<&UICtrlGameUltimateProgress::OnUltimateCharged>(this));
  AddEvent(event::OnUltimateReleased, ui::On<&UICtrlGameUltimateProgress::OnUltimateReleased>(this));
}

void UICtrlGameUltimateProgress::OnShow() {
  StopReady();
  uiview->Effect_Fly.SetActive(false);
  const UltimateEnergy& energy = InLevel().Energy();
  // At least 1, so that the range isn't empty when no maximum is set.
  uiview->UltimateProgress->SetValueRange({0, float(std::max(energy.MaxCount(), 1))});
  uiview->UltimateProgress->SetValue(energy.Count(), false);
  m_PreviousProgress = uiview->UltimateProgress->NormalizedValue();
  uiview->SpanAnimation->SetSkin(
      engine::Format("level_{}", player::User::Instance().CurrentUltimateLevel.Get()));
  uiview->SpanAnimation->SetAnimation(0, Idle(), true);
}

// Renewed on every tick, because flights and strikes copy the point at the moment they start.
void UICtrlGameUltimateProgress::Tick() {
  InLevel().EnergyPoint = PlaceBehind(*uiview->UltimateEnergyPoint);
  InLevel().LaunchPoint = PlaceBehind(*uiview->UltimateLaunchPoint);
}

// ---------------------------------------------------------------- the bar

const char* UICtrlGameUltimateProgress::Idle() const {
  // With a bar of 8, three units (0.375) give idle_1 and four (0.5) give idle_2.
  return m_PreviousProgress < 0.5f ? "idle_1" : "idle_2";
}

// The idle pose is chosen now, not when the first animation ends, so m_PreviousProgress must
// already hold the new value.
void UICtrlGameUltimateProgress::Play(std::string_view animation) {
  uiview->SpanAnimation->SetAnimation(0, animation, false);
  uiview->SpanAnimation->AddAnimation(0, Idle(), true);
}

void UICtrlGameUltimateProgress::UpdateUltimateProgress() {
  const UltimateEnergy& energy = InLevel().Energy();
  // While a full bar waits to strike, the glow stays as it is. What is left over is shown on
  // release.
  if (energy.IsWaiting) return;
  const float count = std::min(energy.Count(), float(energy.MaxCount()));
  uiview->UltimateProgress->SetValueByTween(count, false);
  m_PreviousProgress = energy.IsFull() ? 1 : uiview->UltimateProgress->NormalizeValue(count);
  if (energy.IsFull()) return PlayReady();
  if (count <= 0) return;
  // Shares can be fractions, and the 0.1 makes up for a sum just below a whole number: 2.95 counts
  // as 3. A count of 0.5 is raised to 1, and 7 is held at 5.
  const int step = std::clamp(int(count + 0.1f), 1, kLastCollect);
  uiview->RootAnim->Play("ultimate_icon_collect");
  Play(engine::Format("collect_0{}", step));
  // Steps 1 to 4 give 10036 to 10039, and step 5 repeats 10039.
  AudiosManager::Instance().PlayOneShot(kSoundFull + std::min(step, kLastCollect - 1));
}

// Called both when the collected energy fills the bar and when the bar is charged. The first call
// wins; the second must not restart the animation or the loop.
void UICtrlGameUltimateProgress::PlayReady() {
  if (std::exchange(m_isReady, true)) return;
  uiview->Effect_Ready.SetActive(true);
  uiview->SpanAnimation->SetAnimation(0, "lighting_start", false);
  uiview->SpanAnimation->AddAnimation(0, "lighting_loop", true);
  AudiosManager::Instance().PlayOneShot(kSoundFull);
  AudiosManager::Instance().PlayLoopSoundLimit(kSoundLoop);
}

void UICtrlGameUltimateProgress::StopReady() {
  if (!std::exchange(m_isReady, false)) return;
  // The view may be gone when the window ends, but the loop still has to be stopped.
  if (uiview) uiview->Effect_Ready.SetActive(false);
  AudiosManager::Instance().StopLoopSound(kSoundLoop);
}

// ---------------------------------------------------------------- strikes

void UICtrlGameUltimateProgress::OnUltimateCharged() { PlayReady(); }

// The glow is ended first, because PlayReady would otherwise do nothing if the energy left over
// fills the bar again. Zero progress is set before Play, so that idle_1 follows. With a bar of 8
// and 9.5 collected, the bar drops to 0 and then climbs to 1.5.
void UICtrlGameUltimateProgress::OnUltimateReleased() {
  StopReady();
  uiview->Effect_Fly.SetActive(false);  // from its start
  uiview->Effect_Fly.SetActive(true);
  AudiosManager::Instance().PlayOneShot(kSoundLaunch);
  m_PreviousProgress = 0;
  uiview->UltimateProgress->SetValue(0, false);
  Play("lighting_end");
  if (InLevel().Energy().Count() > 0) UpdateUltimateProgress();
}

void UICtrlGameUltimateProgress::OnLevelPass() {
  UICtrlUltimate::CloseUI();
  // Asked before StopReady, which clears the flag.
  if (m_isReady) Play("lighting_end");
  StopReady();
}

void UICtrlGameUltimateProgress::OnClickTipsBtn() {
  if (level::LevelManager::Instance().IsReady()) UICtrlUltimate::OpenUI();
}

}  // namespace events
