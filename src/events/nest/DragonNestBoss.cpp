/*
 * Plays the skeleton of a nest boss according to the stages it has lost. Show sets the skin and
 * the idle loop; hits, taps and lost stages play once and fall back to that loop.
 */
#include "events/nest/DragonNestBoss.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/content/Template.h"

namespace events {

DragonNestBoss* DragonNestBoss::Make(int bossID, engine::Node& place) {
  engine::Node* figure = engine::Instantiate(engine::Format("DragonNestBoss{}", bossID), &place);
  return figure ? figure->Get<DragonNestBoss>() : nullptr;
}

void DragonNestBoss::Show(int lostStages) {
  // Clamped, as the number is also the skin's name, "0" to "3".
  m_lostStages = std::clamp(lostStages, 0, Stages);
  skeleton->SetSkin(std::to_string(m_lostStages));
  skeleton->SetAnimation(0, Idle(), true);
}

void DragonNestBoss::Hit(DragonNestHit hit) {
  // In the order of DragonNestHit, whose value is the index.
  constexpr std::array kHits{"hit", "hit2", "hit3"};
  if (m_lostStages < Stages) Play(kHits[size_t(hit)]);
}

void DragonNestBoss::LoseStage(int lostStages) {
  m_lostStages = std::clamp(lostStages, 0, Stages);
  skeleton->SetSkin(std::to_string(m_lostStages));
  Play(m_lostStages == Stages ? "small" : "rage");
}

void DragonNestBoss::Tap() {
  if (m_lostStages < Stages) Play("click");
}

void DragonNestBoss::Play(std::string_view animation) {
  skeleton->SetAnimation(0, animation, false);
  // Queued behind the single animation, so the figure never freezes on its last frame.
  skeleton->AddAnimation(0, Idle(), true);
}

const char* DragonNestBoss::Idle() const { return m_lostStages == Stages ? "cry" : "idle"; }

}  // namespace events
