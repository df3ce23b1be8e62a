#include "activities/race/LostRaces.h"

#include "activities/Activities.h"
#include "activities/race/RaceHost.h"
#include "ui/core/GUIManager.h"
#include "ui/popups/AutoPopUIManager.h"

namespace activities {

LostRaces::LostRaces() {
  core::EventDispatcher::AddListener(ui::event::OnAutoPopSceneCompleted,
                                     engine::On<&LostRaces::OnHomeHasTold>(this));
}

void LostRaces::OnHomeHasTold() {
  if (!m_isBack || ui::GUIManager::Instance().IsWindowOpen()) return;
  for (ActivityManagerBase* event : ActivityList::All().Everything()) {
    auto* race = dynamic_cast<RaceHost*>(event);
    if (race && race->Progress().step == RaceStep::Decided && !race->HasPrize()) race->TakeResult(false);
  }
}

}  // namespace activities
