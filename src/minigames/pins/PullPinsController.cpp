/*
 * Passes the stages of the mini game on to the level's PullPinsGame and to the touch handler: the
 * physics run ahead before play, then touches are connected and the pins show their guides.
 * Automatic play goes through the level's own order as a task, one letter after the other.
 */
#include "minigames/pins/PullPinsController.h"

#include <algorithm>

#include "core/GameServices.h"
#include "minigames/pins/PullPinsGame.h"

namespace minigames {

void PullPinsController::PreGame() {
  BaseMiniGamesController::PreGame();
  if (!MapGameObject()) return;
  MapGameObject()->Get<PullPinsGame>()->LetSettle();
  OnNewScreen();
}

void PullPinsController::OnNewScreen() {
  constexpr float kHalfHeight = 13.4f, kHalfWidth = 7;  // at least so much is seen
  if (!MapGameObject()) return;
  // The stricter of the two limits wins: at an aspect of 0.5 the width asks for 7 / 0.5 = 14, at
  // 0.6 only for 11.7, so 13.4 stays.
  if (engine::Camera* camera = core::GameServices::Current().Camera2D())
    camera->orthographicSize = std::max(kHalfHeight, kHalfWidth / camera->Aspect());
}

void PullPinsController::StartGame() {
  engine::Camera* camera = core::GameServices::Current().Camera2D();
  if (!MapGameObject() || !camera) return;
  m_touch.OnStart(*MapGameObject(), *camera);
  MapGameObject()->Get<PullPinsGame>()->ShowPins();
}

void PullPinsController::PlayByItself(int moves) {
  if (MapGameObject()) PullInOrder(moves, MapGameObject()->Get<PullPinsGame>()->Alive()).Start();
}

engine::Task<> PullPinsController::PullInOrder(int count, engine::CancelToken) {
  constexpr float kBetween = 1.5f;  // seconds
  const std::string order = MapGameObject()->Get<PullPinsGame>()->order;
  // A `count` beyond the length of the order plays all of it, since substr stops at the end.
  for (const char id : order.substr(0, size_t(count))) {
    for (DefaultPin* pin : MapGameObject()->AllInChildren<DefaultPin>()) {
      if (pin->pinId[0] == id) pin->OnPinClicked();
    }
    co_await engine::Seconds(kBetween);
  }
}

MiniGameLesson PullPinsController::Lesson() const {
  return MapGameObject() ? MapGameObject()->Get<PullPinsGame>()->Lesson() : MiniGameLesson();
}

void PullPinsController::OnQuit() {
  m_touch.OnQuit();
  BaseMiniGamesController::OnQuit();
}

}  // namespace minigames
