/*
 * Decides how a level ends. In the fixed step the counters are asked first; if none of them ends
 * the game, a level at rest with no pin left is lost after a while. The result is announced as
 * soon as it is known and reported later, when the player has had time to look. The list of
 * things, filled by the entities themselves, serves both the check for motion and the lesson.
 */
#include "minigames/pins/PullPinsGame.h"

#include <algorithm>

#include "engine/loop/Time.h"
#include "engine/scene/Node.h"
#include "minigames/pins/DefaultPin.h"
#include "minigames/pins/PullPinsEntities.h"

namespace minigames {

using engine::Time;

void PullPinsGame::OnCreated() {
  constexpr float kGravity = -9.81f;
  m_space = GetNode().Get<engine::Space2D>();
  // Gravity follows the level's scale: at 0.5 things fall with about 4.9, so a drop over the same
  // number of the level's own units takes the same time.
  m_space->SetGravity({0, kGravity * GetNode().WorldScale().x});
}

void PullPinsGame::LetSettle() {
  constexpr int kSteps = 60;
  // Only the space is stepped here, 60 times within one call; this component's own OnFixed does
  // not run, so its timers stay where they are.
  for (int i = 0; i < kSteps; ++i) m_space->OnFixed();
}

bool PullPinsGame::DoThingsMeet() const {
  constexpr float kAfterWin = 1;
  // A loss, unlike a win, doesn't stop the changes.
  return m_state != MiniGameState::Succeed || m_ResultTime < kAfterWin;
}

void PullPinsGame::SetGameState(MiniGameState state) {
  // The new state is stored before anyone is told, so listeners already read it from GameState(),
  // and setting the same state twice tells them once.
  if (std::exchange(m_state, state) == state) return;
  GameStateChanged.Notify("GameStateChanged", state);
  core::EventDispatcher::Notify(event::OnMiniGameDecided, state == MiniGameState::Succeed);
}

void PullPinsGame::ShowPins() {
  m_stillTime = 0;
  for (DefaultPin* pin : GetNode().AllInChildren<DefaultPin>()) pin->ShowGuide();
}

void PullPinsGame::OnFixed() {
  constexpr float kHesitates = 5;  // seconds
  for (const GameStateModel& model : gameStateModels) {
    // Asked anew for each model, because an earlier one may have ended the game in this same step.
    if (m_state == MiniGameState::Ongoing && model.boolResultProvider->GetBoolResult())
      SetGameState(model.gameState);
  }
  if (m_state == MiniGameState::Ongoing) {
    const bool isMoving = IsAnythingMoving();
    m_overTime = isMoving || IsPinLeft() ? 0 : m_overTime + Time::StepLength();
    if (m_overTime >= VIEWTIME) return SetGameState(MiniGameState::Failed);
    m_stillTime = isMoving ? 0 : m_stillTime + Time::StepLength();
    // ShowPins sets the still time back to 0, so the hint returns after five more seconds of rest.
    if (m_stillTime >= kHesitates) ShowPins();
  } else if ((m_ResultTime += Time::StepLength()) >= VIEWTIME && !std::exchange(m_isReported, true)) {
    core::EventDispatcher::Notify(event::OnMiniGameComplicated, m_state == MiniGameState::Succeed);
  }
}

MiniGameLesson PullPinsGame::Lesson() const {
  struct Fate {
    MiniGameLesson lesson;
    int things = 0;
  };
  Fate lost{{961360}}, silver{{961361, {"pins_coin_silver", "pins_coin_gold", "pins_coin_gold"}}},
      cold{{961362, {"pins_coal", "pins_coal_hot", "pins_coal_hot"}}},
      wet{{961363, {"pins_coal_hot", "pins_ice", "pins_coal_wet"}}};
  for (const BaseEntity* thing : m_things) {
    const auto* coin = dynamic_cast<const Coin*>(thing);
    const auto* coal = dynamic_cast<const Coal*>(thing);
    if (thing->GetEntityType() != wanted) continue;
    // Tested before the state, so a silver coin that is gone counts as lost and not as silver.
    if (!thing->GetNode().IsActive()) {
      ++lost.things;
    } else if (coin && coin->State() == CoinType::Silver) {
      ++silver.things;
    } else if (coal && coal->State() != CoalState::Burning) {
      ++(coal->State() == CoalState::NotBurning ? cold : wet).things;
    }
  }
  // Of equals the first is taken: with 3 lost and 3 cold the lesson is that for lost things.
  const Fate most = std::ranges::max({lost, silver, cold, wet}, {}, &Fate::things);
  return most.things > 0 ? most.lesson : MiniGameLesson();
}

// One can still be pulled, or slides back and holds something.
bool PullPinsGame::IsPinLeft() const {
  return std::ranges::any_of(GetNode().AllInChildren<DefaultPin>(), [](const DefaultPin* pin) {
    if (pin->type == PinType::RemovablePin) return pin->State() == PinState::Close;
    return pin->State() == PinState::Animating || !pin->GetNode().Get<engine::Body>()->Contacts().empty();
  });
}

bool PullPinsGame::IsAnythingMoving() const {
  constexpr float kStill = 0.35f;  // drops never lie quite still
  return std::ranges::any_of(m_things, [](const BaseEntity* thing) { return thing->Speed() > kStill; });
}

}  // namespace minigames
