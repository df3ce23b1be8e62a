/*
 * Things register with the game above them and then, in the fixed step, look through their own
 * contacts and let each neighbour act on them. So the one that changes does the work itself,
 * except that a burning coal also melts the ice it meets. A change goes three ways: to the state,
 * to the timer that holds back its spreading, and to the event that counters hear.
 */
#include "minigames/pins/PullPinsEntities.h"

#include "engine/loop/Time.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Node.h"
#include "minigames/pins/PullPinsGame.h"

namespace minigames {

using core::EventDispatcher;

void BaseEntity::OnCreated() {
  m_body = GetNode().Get<engine::Body>();
  GetNode().GetInParent<PullPinsGame>()->Add(*this);
}

// A node that is switched off counts as still, so melted ice can't keep the game waiting for
// things to come to rest.
float BaseEntity::Speed() const { return GetNode().IsActive() ? m_body->Velocity().Length() : 0; }

void BaseEntity::MeetOthers() {
  constexpr float kUntilItSpreads = 0.06f;
  // The time runs on for a counted thing too: it no longer reacts to its own contacts, but its
  // neighbours can still be changed by it.
  m_sinceChange += engine::Time::StepLength();
  if (m_isCounted || m_body->Contacts().empty() || !GetNode().GetInParent<PullPinsGame>()->DoThingsMeet())
    return;
  for (const engine::Contact& touch : m_body->Contacts()) {
    if (!touch.other || touch.other->frozen) continue;
    auto* other = touch.other->GetNode().Get<BaseEntity>();
    if (other && other->m_sinceChange >= kUntilItSpreads) OnCollisionWithOtherEntity(*other);
  }
}

// ---------------------------------------------------------------- ice

void Ice::OnCollisionWithOtherEntity(BaseEntity& other) {
  const auto* ice = dynamic_cast<Ice*>(&other);
  if (ice && m_state == IceState::Freeze && ice->m_state == IceState::Vaporizing) Vaporize();
}

// It makes way for what lies on it.
void Ice::Vaporize() {
  constexpr float kMelts = 0.5f;  // seconds
  // Set before the shrinking starts: a second burning coal no longer finds `Freeze`, so a block
  // puts out only one coal directly, and others get wet from that coal.
  m_state = IceState::Vaporizing;
  OnChanged();
  EventDispatcher::Notify(StateChange, m_state);
  engine::TweenScale(&GetNode(), 0, kMelts).SetEase(engine::Ease::InCubic).OnComplete([this] {
    GetNode().SetActive(false);
  });
}

// ---------------------------------------------------------------- coins

void Coin::SetState(CoinType type) {
  m_type = type;
  if (auto* picture = GetNode().GetInChildren<engine::SpriteRenderer>(true))
    picture->sprite = type == CoinType::Gold ? gold : silver;
}

void Coin::OnCollisionWithOtherEntity(BaseEntity& other) {
  const auto* coin = dynamic_cast<Coin*>(&other);
  if (!coin || coin->m_type != CoinType::Gold || m_type != CoinType::Silver) return;
  SetState(CoinType::Gold);
  OnChanged();
  EventDispatcher::Notify(StateChange, m_type);
  if (auto* picture = GetNode().GetInChildren<engine::SpriteRenderer>())
    engine::TweenPunchScale(&picture->GetNode(), {0.35f, 0.35f, 0}, 0.3f, 2);
}

// ---------------------------------------------------------------- coals

void Coal::SetState(CoalState state) {
  m_state = state;
  if (auto* picture = GetNode().GetInChildren<engine::SpriteRenderer>(true))
    picture->sprite = state == CoalState::Burning ? hot : state == CoalState::WateredDown ? wet : cold;
  if (fireParticle) fireParticle->SetActive(state == CoalState::Burning);
}

// SetState alone changes state and pictures silently; the timer and the event are added here, so a
// state given from outside is not counted.
void Coal::Change(CoalState state) {
  SetState(state);
  OnChanged();
  EventDispatcher::Notify(StateChange, state);
}

void Coal::OnCollisionWithOtherEntity(BaseEntity& other) {
  if (const auto* coal = dynamic_cast<Coal*>(&other)) {
    // The other coal has one state, so at most one of these two lines applies. Neither leads out
    // of `WateredDown`, so a wet coal can't be lit by its neighbours.
    if (coal->m_state == CoalState::Burning && m_state == CoalState::NotBurning) Change(CoalState::Burning);
    if (coal->m_state == CoalState::WateredDown && m_state == CoalState::Burning)
      Change(CoalState::WateredDown);
  } else if (auto* ice = dynamic_cast<Ice*>(&other);
             ice && m_state == CoalState::Burning && ice->State() == IceState::Freeze) {
    ice->Vaporize();
    Change(CoalState::WateredDown);
  }
}

void Coal::OnFixed() {
  MeetOthers();
  if (m_state == CoalState::Burning && fireParticle) fireParticle->SetRotation({});
}

}  // namespace minigames
