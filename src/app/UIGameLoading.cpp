/*
 * Plays the closing and opening motions of a curtain over the screen and calls back when each has
 * ended. Show and Hide both go through Play, and a new motion first cancels the one under way
 * through m_motion.
 */
#include "app/UIGameLoading.h"

#include "app/device/GameViewport.h"
#include "config/GameSettings.h"
#include "core/utils/Random.h"
#include "engine/draw/Sheets.h"
#include "engine/loop/Task.h"

namespace app {
namespace {

constexpr float kLongestWait = 10;  // seconds, for what lies behind the curtain

}  // namespace

void UIGameLoading::Show(std::function<void()> closed) {
  GetNode().SetActive(true);
  Adapt();
  ShowTip();
  m_motion.Cancel();
  Play("Close", std::move(closed), true, m_motion.Token()).Start();
}

void UIGameLoading::Hide(std::function<void()> hidden) {
  if (!GetNode().IsActive()) return hidden();
  m_motion.Cancel();
  Play("Open", std::move(hidden), false, m_motion.Token()).Start();
}

engine::Task<> UIGameLoading::Play(std::string state, std::function<void()> then, bool staysShown,
                                   engine::CancelToken) {
  if (!staysShown && engine::DoSheetsComeLater()) {  // the new place is seen whole
    co_await engine::NextFrame();
    co_await engine::NextFrame();
    co_await engine::Until([] { return engine::AreSheetsHere(); }, kLongestWait);
  }
  float length = 0;
  if (Main_ani) {
    Main_ani->Play(state);
    // Brings the animator into the new state now, so that the length read next belongs to that
    // state.
    Main_ani->Update(0);
    length = Main_ani->CurrentState().length;
  }
  co_await engine::Seconds(length);
  co_await engine::NextFrame();  // the last picture is seen, too
  if (!staysShown) GetNode().SetActive(false);
  then();
}

void UIGameLoading::Adapt() {
  if (!Adapter) return;
  const engine::Vec2 screen = GameViewport::PixelRect().Size();
  const config::GameSettings& settings = config::GameSettings::Get();
  const float usualShape = settings.BaseHeight / settings.BaseWidth;
  // Only screens wider than usual shrink it: with a usual shape of 2, a screen of 1000 by 1500
  // gives 1.5 / 2 = 0.75, while a taller one stays at 1.
  Adapter->SetLocalScale(std::min(1.0f, screen.y / screen.x / usualShape));
}

void UIGameLoading::ShowTip() {
  // With no tips nothing is drawn by lot, and -1 matches no index.
  const int chosen = UIInterludeTips.empty() ? -1 : core::Utils::RandomRange(0, int(UIInterludeTips.size()));
  for (size_t i = 0; i < UIInterludeTips.size(); ++i) {
    if (UIInterludeTips[i]) UIInterludeTips[i]->SetActive(int(i) == chosen);
  }
}

}  // namespace app
