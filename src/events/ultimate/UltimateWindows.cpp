/*
 * Shows the ultimate race between levels: a banner with a plane and a bar, and a page that tells
 * the strikes of the ultimate levels. The banner opens on the level seen last, and moves on to the
 * present one once its parent's opening animation has ended. The manager's last seen level links
 * these two steps, and is refreshed as the move starts.
 */
#include "events/ultimate/UltimateWindows.h"

#include <algorithm>

#include "app/device/AudiosManager.h"
#include "assets/AssetManager.h"
#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "home/GameEntryManager.h"
#include "level/windows/LevelWindowEvents.h"
#include "player/User.h"
#include "ui/guides/CommonGuideHelper.h"

namespace events {

using player::User;
using ui::CommonGuideHelper;

namespace {

constexpr int kMaxRank = UltimateManager::ULTIMATEMAXRANK;
UltimateManager& Race() { return UltimateManager::Instance(); }
std::string Count(int level) { return engine::Format("{}/{}", level, kMaxRank); }

}  // namespace

// ---------------------------------------------------------------- below a card

void UICtrlBuffBannerUltimate::OnShow() {
  home::ActBannerManager::SetBannerTitleBg(uiview->Board.Get(), uiview->Line.Get());
  uiview->UltimateFill->SetValueRange({0, float(kMaxRank)});
  uiview->UltimateFill->SetValue(float(Race().GetLastUltimateLevel()), false);
  OnRenderUltimateUI(Race().GetLastUltimateLevel());
  ChangePlane(Race().GetLastUltimateLevel());
  InitCommonClock(uiview->ClockRoot.Get(), Race().RemainTime(), "CommonActivityClock");
}

void UICtrlBuffBannerUltimate::OnRenderUltimateUI(int level) {
  constexpr int kGoalText = 21285, kTopText = 21488;
  uiview->UltimateProgress_txt->SetString(Count(level));
  uiview->Des_txt->SetString(config::GameTable::GetStr(level == kMaxRank ? kTopText : kGoalText));
}

void UICtrlBuffBannerUltimate::ChangePlane(int level) {
  uiview->Plane->sprite = assets::AssetManager::LoadSprite(UltimateManager::IconName(level));
}

// At the top another win is still celebrated.
void UICtrlBuffBannerUltimate::OnParentOpenAnimationEnd() {
  constexpr float m_UltimatePlaneChangeTime = 0.04f, m_ultimateAnimEndTime = 1;  // seconds
  constexpr int kRiseAudio = 291, kFallAudio = 292;
  const bool isWon = home::GameEntryManager::Instance().LastGameState == home::EnLastGameState::Success;
  const int last = Race().GetLastUltimateLevel(), level = User::Instance().CurrentUltimateLevel;
  if (level == last && !(isWon && Race().CurrentStageIsMaxStage())) return;
  // Equal levels get this far after a win at the top, and count as a rise: the animation and its
  // sound play, but the bar, plane and text stay as they are.
  const bool isUp = level >= last;
  uiview->UltimateAnim->Play(isUp ? "ui_anim_buffbanner_plane_upgrade"
                                  : "ui_anim_buffbanner_plane_fallgrade");
  app::AudiosManager::Instance().PlayOneShot(isUp ? kRiseAudio : kFallAudio);
  if (level == last) return;
  Race().RefreshLastUltimateLevel();  // he may tap on before it has come to rest
  uiview->UltimateFill->SetValueByTween(float(level), false);
  // The level is captured by value, as the timers go off after this call has returned. The plane
  // changes almost at once, while the text waits a second for the animation.
  RegisterTimer(m_UltimatePlaneChangeTime, [this, level] { ChangePlane(level); });
  RegisterTimer(m_ultimateAnimEndTime, [this, level] { OnRenderUltimateUI(level); });
}

// ---------------------------------------------------------------- what it is about

void UICtrlUltimate::OnShow() {
  const int level = User::Instance().CurrentUltimateLevel;
  for (int i = 0; i < kMaxRank; ++i) {
    // Index 0 belongs to level 1, hence i + 1. A player who has dropped to level 0 sees no tick.
    uiview->Strikes[size_t(i)]->SetString(engine::Format("x{}", Race().GetUltimateCount(i + 1)));
    uiview->Ticks[size_t(i)]->SetActive(i + 1 == level);
  }
  InitCommonClock(uiview->ClockRoot.Get(), Race().RemainTime(), "CommonActivityClock");
}

void UICtrlUltimate::OnClickClose() {
  Destroy();
  CommonGuideHelper::TryCloseGuideAndGroupNext();
  core::EventDispatcher::Notify(level::event::OnActivityInfoPageReturn);
}

}  // namespace events
