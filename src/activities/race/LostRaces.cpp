/*
 * Keeps lost races from staying unsettled when home had no room to show them. A race still lost
 * after home's pop-ups on a return is noted in m_untold; BeginVisit moves it to m_untoldBefore,
 * and after the next visit's pop-ups it is ended without its page.
 */
#include "activities/race/LostRaces.h"

#include "activities/Activities.h"
#include "activities/race/RaceHost.h"
#include "ui/core/GUIManager.h"
#include "ui/popups/AutoPopUIManager.h"

namespace activities {

static bool IsLost(const RaceHost& race) {
  return race.Progress().step == RaceStep::Decided && !race.HasPrize();
}

LostRaces::LostRaces() {
  core::EventDispatcher::AddListener(ui::event::OnAutoPopSceneCompleted,
                                     engine::On<&LostRaces::OnHomeHasTold>(this));
  core::EventDispatcher::AddListener(event::OnRaceChanged, engine::On<&LostRaces::ForgetTold>(this));
}

// Its next one may be lost, too, before another visit begins.
void LostRaces::ForgetTold() {
  const auto isTold = [](const RaceHost* race) { return !IsLost(*race); };
  std::erase_if(m_untold, isTold);
  std::erase_if(m_untoldBefore, isTold);
}

void LostRaces::BeginVisit(bool isBack) {
  m_isBack = isBack;
  m_untoldBefore = std::exchange(m_untold, {});
  ForgetTold();
}

void LostRaces::OnHomeHasTold() {
  if (ui::GUIManager::Instance().IsWindowOpen()) return;
  // The list is emptied first because TakeResult announces a change, and ForgetTold, which
  // listens, erases from that same member during this loop.
  for (RaceHost* race : std::exchange(m_untoldBefore, {})) {
    if (IsLost(*race)) race->TakeResult(false);
  }
  if (!m_isBack) return;
  m_untold.clear();
  for (ActivityManagerBase* event : ActivityList::All().Everything()) {
    auto* race = dynamic_cast<RaceHost*>(event);
    if (race && IsLost(*race)) m_untold.push_back(race);
  }
}

}  // namespace activities
